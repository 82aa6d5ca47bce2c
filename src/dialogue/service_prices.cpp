#include "dialogue/service_prices.h"

#include "core/geometry.h"
#include "foundation/difficulty.h"

service_prices service_prices_now()
{
    const double factor = difficulty_get(difficulty::pro_service_price);
    const auto price = [factor](double base) { return nearest_whole(base * factor); };
    return {price(10), price(50), price(300), price(5), price(5)};
}
