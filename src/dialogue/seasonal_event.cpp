#include "dialogue/seasonal_event.h"

#include "core/lifetime.h"
#include "core/log.h"

namespace {

room_state<bool> given_milk;

}

bool christmas_active()
{
    NOT_BUILT("the seasonal event");
    return false;
}

bool& santa2023_given_milk() { return *given_milk; }
