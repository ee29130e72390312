#include "tools/siege/ledger.h"

#include <fmt/format.h>

#include "server/storage/database.h"

std::map<std::string, std::string> ReadEstate(const std::filesystem::path& file, const Estate& estate) {
    struct Part {
        const char *table, *owner;
        const std::vector<std::int64_t>& owners;
        const char* condition = "1";
    };
    // Others may leave emotes, for which a red dot shows.
    const Part parts[] = {{"players", "uid", estate.players},
                          {"player_records", "uid", estate.players, "type != 'RedDots'"},
                          {"sign_ins", "uid", estate.players},
                          {"friends", "player", estate.players},
                          {"match_searches", "player", estate.players},
                          {"squads", "uid", estate.squads},
                          {"squad_members", "squad", estate.squads},
                          {"chat_entries", "chat", estate.squads},
                          {"trades", "squad", estate.squads},
                          {"games", "uid", estate.games},
                          {"seats", "game", estate.games}};
    server::Database database(file);
    std::map<std::string, std::string> found;
    for (const Part& part : parts) {
        std::vector<std::string> columns;
        {
            auto rows = database.Ask("SELECT name FROM pragma_table_info(?)", part.table);
            while (rows.Next()) columns.push_back(fmt::format("quote({})", rows.Text(0)));
        }
        const std::string sql = fmt::format("SELECT {0} FROM {1} WHERE {2} IN ({3}) AND {4} ORDER BY 1",
                                            fmt::join(columns, " || ',' || "), part.table, part.owner,
                                            fmt::join(part.owners, ","), part.condition);
        auto rows = database.Ask(sql.c_str());
        for (int number = 0; rows.Next(); ++number)
            found[fmt::format("{} {}", part.table, number)] = rows.Text(0);
    }
    return found;
}
