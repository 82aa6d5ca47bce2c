#pragma once

// For developers: rules that cost the player something are off.
bool& general_debug();
