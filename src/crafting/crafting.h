#pragma once

void lista_craft();          // the recipes
void crafting_initialize();  // the ways to craft
