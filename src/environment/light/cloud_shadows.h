#pragma once
// Clouds drift over the land. Through their gaps the sun falls warm on whatever is there, and below them it is cooler and a
// little darker.

void draw_cloud_shadows(double sunshine, double darkness);  // both from 0 to 1
