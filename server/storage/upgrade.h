#pragma once

#include "server/storage/database.h"

namespace server {

// Brings a database that an older server has written to today's form. Its tables must be there, and a
// transaction open. Throws for one of a newer server.
void Upgrade(Database& database);

}  // namespace server
