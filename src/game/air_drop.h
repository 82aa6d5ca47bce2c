#pragma once

void drop_supplies(int column, int row);           // a container and those who guard it; cells of 16 px
