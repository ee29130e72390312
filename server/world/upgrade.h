#pragma once

#include "server/storage/database.h"

namespace server {

// Migrates the database of an older server to the current version. Call it in a transaction, when all tables
// exist. Throws if the database belongs to a newer server.
void Upgrade(Database& database);

}  // namespace server
