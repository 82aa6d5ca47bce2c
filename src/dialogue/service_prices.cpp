/*
 * Multiplies fixed base prices by a difficulty factor kept per room and rounds each product.
 */
#include "dialogue/service_prices.h"

#include "core/geometry.h"
#include "core/lifetime.h"
#include "foundation/difficulty.h"

namespace {

struct price_factor {
    double at_entry = difficulty_get(difficulty::pro_service_price);
};
room_state<price_factor> factor;

}

service_prices service_prices_now()
{
    // With a factor of 1.2, the bases 10, 50, 300 and 5 become 12, 60, 360 and 6.
    const auto price = [](double base) { return nearest_whole(base * factor->at_entry); };
    return {price(10), price(50), price(300), price(5), price(5)};
}
