#include "server/world.h"

#include <ctime>

namespace server {

World::World(const Options& options)
    : now(options.now ? options.now : [] { return static_cast<std::int64_t>(std::time(nullptr)); }),
      pack(options.pack),
      developers(options.developers),
      database(options.database),
      tables(options.pack / "JsonData/data.json"),
      beginnings(options.beginnings),
      lines(options.lines),
      knownGames(options.games),
      players(database, tables),
      games(database, tables, players, now),
      outsideAccounts(options.outsideAccounts) {
    database.Do(R"(CREATE TABLE IF NOT EXISTS answers (
        uid INTEGER PRIMARY KEY, client_message_id INTEGER, message_id INTEGER, payload BLOB, reply BLOB))");
    for (const auto area : {AnswerStatus,
                            AnswerSignIn,
                            AnswerProfile,
                            AnswerPublicProfiles,
                            AnswerSkins,
                            AnswerMarket,
                            AnswerQuests,
                            AnswerGifts,
                            AnswerLadder,
                            AnswerPuzzles,
                            AnswerAcademy,
                            AnswerFriends,
                            AnswerRecommendations,
                            AnswerFriendInvitations,
                            KeepLinks,
                            KeepSquads,
                            AnswerSquads,
                            AnswerSquadInvitations,
                            AnswerSquadStandings,
                            AnswerChats,
                            AnswerHands,
                            AnswerChatGames,
                            AnswerTrades,
                            AnswerGameLists,
                            AnswerStarting,
                            AnswerMatchmaking,
                            AnswerPlay,
                            AnswerRewards,
                            PlayMadeUpPlayers,
                            GiveFirstGames,
                            AnswerNotices,
                            AnswerCommands,
                            LetPeopleAct})
        area(*this);
    everySecond.push_back([this] { players.EraseDue(now()); });
    everySecond.push_back([this] { presence.ForgetLost(); });

    Database::Transaction transaction(database);
    MakePeople(*this);
    MakeSquads(*this);
    GivePastGames(*this);
    transaction.Commit();
}

void World::Later(std::int64_t seconds, std::function<void()> act) {
    planned_.emplace(now() + seconds, std::move(act));
}

std::vector<std::function<void()>> World::TakeDue() {
    const auto end = planned_.upper_bound(now());
    std::vector<std::function<void()>> due;
    for (auto act = planned_.begin(); act != end; ++act) due.push_back(std::move(act->second));
    planned_.erase(planned_.begin(), end);
    return due;
}

std::int64_t World::LastActive(const protodata::UserData& player) const {
    if (players.IsReal(player.uid())) return presence.IsOnline(player.uid()) ? 0 : player.lastactivetime();
    constexpr std::int64_t kDay = 24 * 3600, kStays = 10 * 60;
    const std::int64_t away = (now() + player.uid() * 7919) % kDay;
    if (away < kDay / 4 || now() - player.lastactivetime() < kStays) return 0;
    return std::max(player.lastactivetime(), now() - (away - kDay / 4));
}

}  // namespace server
