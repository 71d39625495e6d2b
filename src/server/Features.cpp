#include "server/Call.h"

namespace server {

extern const Feature ACCOUNTS, ACTIONS, FARMS, ITEMS, LEVELS, PETS, REPORTS, VISITS;

std::span<const Feature* const> features() {
    // Farms come before their pets, because they bring both up to date.
    static constexpr const Feature* ALL[] = {&ACCOUNTS, &ACTIONS, &FARMS,   &ITEMS,
                                             &LEVELS,   &PETS,    &REPORTS, &VISITS};
    return ALL;
}

}
