#include "server/world.h"

#include <ctime>

namespace server {
namespace {

std::filesystem::path OutsideAccountsFile(const Options& options) {
    auto file = options.pack / "Config/accounts.json";
    return std::filesystem::exists(file) ? file : std::filesystem::path();
}

}  // namespace

World::World(const Options& options)
    : database(options.database),
      tables(options.pack / "JsonData/data.json"),
      players(database, tables),
      outsideAccounts(OutsideAccountsFile(options)),
      developers(options.developers),
      now(options.now ? options.now : [] { return static_cast<std::int64_t>(std::time(nullptr)); }) {
    database.Do(R"(CREATE TABLE IF NOT EXISTS answers (
        uid INTEGER PRIMARY KEY, client_message_id INTEGER, message_id INTEGER, payload BLOB, reply BLOB))");
    AnswerConnection(*this);
    AnswerSignIn(*this);
    AnswerProfile(*this);
    everySecond.push_back([this] { players.EraseDue(now()); });
}

}  // namespace server
