#pragma once
// Values are counted, so a list or record that holds itself is never freed. A test that makes such rings to see how the game
// bears them keeps one of these, and the leak sanitizer passes over what is allocated meanwhile.

#ifdef MORVAST_SANITIZE
#include <sanitizer/lsan_interface.h>

using rings_on_purpose = __lsan::ScopedDisabler;
#else
struct [[maybe_unused]] rings_on_purpose {};
#endif
