#include "server/app/game_world.h"

#include "server/academy/map.h"
#include "server/accounts/profile.h"
#include "server/accounts/public_profile.h"
#include "server/accounts/sign_in.h"
#include "server/accounts/status.h"
#include "server/app/commands.h"
#include "server/chat/chat.h"
#include "server/chat/games.h"
#include "server/chat/hands.h"
#include "server/economy/gifts.h"
#include "server/economy/market.h"
#include "server/economy/quests.h"
#include "server/economy/skins.h"
#include "server/friends/friends.h"
#include "server/friends/invitations.h"
#include "server/friends/links.h"
#include "server/friends/recommendations.h"
#include "server/games/lists.h"
#include "server/games/matchmaking.h"
#include "server/games/opponents.h"
#include "server/games/play.h"
#include "server/games/rewards.h"
#include "server/games/sample_games.h"
#include "server/games/starting.h"
#include "server/puzzles/answers.h"
#include "server/puzzles/ladder.h"
#include "server/simulated/players.h"
#include "server/simulated/schedule.h"
#include "server/squads/first_squads.h"
#include "server/squads/invitations.h"
#include "server/squads/membership.h"
#include "server/squads/squads.h"
#include "server/squads/standings.h"
#include "server/trades/trades.h"
#include "server/world/notices.h"
#include "server/world/upgrade.h"

namespace server {

GameWorld::GameWorld(const Options& options) : World(options) {
    // Whatever happens every second, or at a login or the end of a game, happens in this order.
    for (const auto addFeature : {AnswerStatus,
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
                                  PlaySimulatedPlayers,
                                  GiveFirstGames,
                                  AnswerNotices,
                                  AnswerCommands,
                                  LetSimulatedPlayersAct})
        addFeature(*this);
    everySecond.push_back([this] { players.EraseDue(now()); });
    everySecond.push_back([this] { presence.ForgetLost(); });

    Database::Transaction transaction(database);
    Upgrade(database);
    MakeSimulatedPlayers(*this);
    MakeSquads(*this);
    GivePastGames(*this);
    Resume();
    transaction.Commit();
}

}  // namespace server
