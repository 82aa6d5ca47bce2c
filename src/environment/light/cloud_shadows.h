#pragma once
// Clouds drift over the land. Through their gaps the sun falls warm on whatever is there, and below them it is cooler and a
// little darker.

void draw_cloud_shadows(double sunshine);  // from 0, under an overcast sky or at night, to 1
