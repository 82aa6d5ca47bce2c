#pragma once

struct paved_view;

// Slabs without a kerb. Where they end, they have burst into pieces, of which some have slid away.
void draw_broken_slabs(const paved_view& seen);
