#pragma once

void generate_dailies();  // unless the slot has today's
