#include "items/item_definitions.h"

#include "core/log.h"

bool item_exists_in_db(std::string_view)
{
    NOT_BUILT("item definitions");
    return false;
}

sprite_id item_get_sprite_inv(std::string_view)
{
    NOT_BUILT("item definitions");
    return no_sprite;
}
