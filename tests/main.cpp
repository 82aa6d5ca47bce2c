#define DOCTEST_CONFIG_IMPLEMENT_WITH_MAIN
#include <doctest/doctest.h>

#ifdef __SANITIZE_ADDRESS__
// Memory that graphics drivers keep has no owner once they are unloaded, and would be reported as lost.
extern "C" int dlclose(void*) { return 0; }
#endif
