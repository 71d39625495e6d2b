#pragma once
#include "server/core/Database.h"

namespace server {

// Brings a new or an older database to this program's version, in one transaction. Throws std::runtime_error
// for a newer one, which stays untouched.
void upgrade(Database& database);

}
