#pragma once
// Clouds drift over the land. Through their gaps the sun falls warm on whatever is there, and below them it is cooler and a
// little darker.

void draw_cloud_shadows(double sunshine, double darkness);  // both from 0 to 1

// Over the power plant, it always rains, and the clouds tear open. The sun falls on large areas.
void draw_breaks_in_clouds(double daylight);
