#pragma once
// Trees of a kind stand together. It only changes how a map looks.

#include "core/geometry.h"

// Takes any living frame of `s_tree`, of which there are `living`, and returns the one that grows at the place. It is mostly of
// the kind of its stand. On wild land and in the forest the place also decides how old it is. Some stands on wild land are golden
// or rust-red.
int tree_of_stand(int frame, int living, point place);

// Does a frame of `s_tree` show a young tree?
bool is_young_tree(int frame);

// Does a fruit tree stand here in place of a wild one? The city has planted them in its parks and streets.
bool is_in_blossom(point place);

// The same fruit tree, or a younger one if it would hide what stops people.
int fruit_tree_at(int frame, point place);

// Does a street of the city lie within a few steps?
bool stands_on_an_avenue(point place);

// Does high grass grow in place of a tree? It does in the open meadows of camp and forest, where only groups of old trees stand,
// and between the groups at the mall.
bool is_lost_in_grass(point place);

// Have crystals grown around the foot of the forest's tree that has drawn a frame? They light the ground by night, and so don't
// depend on how old the trees of a stand are.
bool grows_among_crystals(int frame, point place);

// The tint of a tree with that frame. In the forest it has the light of its stand (wood_light.h). On wild land, young poisoned
// trees stay in the background. The mall's thickets lie in a cool shade, from which few green crowns rise into the light; golden
// and rust-red ones glow before it.
colour light_on_tree(int frame, int living, point place);
