#pragma once

void drop_supplies(int column, int row);  // a container and its guards; cells of 16 px
