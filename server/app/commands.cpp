// Developer commands: one line each, such as "ChangeEXP 360".
#include "server/app/commands.h"

#include <sstream>

#include "protocol/chess.pb.h"
#include "protocol/system.pb.h"
#include "server/economy/items.h"
#include "server/economy/market.h"
#include "server/economy/quests.h"
#include "server/economy/skins.h"
#include "server/games/sample_games.h"
#include "server/simulated/schedule.h"
#include "server/world/world.h"

namespace server {

using namespace protodata;

namespace {

Error AddAmount(World& world, Uid uid, int item, std::istream& words) {
    int amount = 0;
    if (!(words >> amount)) return CODE_1_DATA_NULL;
    AddItem(world, uid, item, amount);
    return kOk;
}

struct Command {
    std::string_view name;
    Error (*run)(World&, Uid player, std::istream& words);
};

constexpr Command kCommands[] = {
    {"ChangeEXP",
     [](World& world, Uid uid, std::istream& words) { return AddAmount(world, uid, kExperience, words); }},
    {"ChangeCoins",
     [](World& world, Uid uid, std::istream& words) { return AddAmount(world, uid, kCoins, words); }},
    {"ChangeGems",
     [](World& world, Uid uid, std::istream& words) { return AddAmount(world, uid, kGems, words); }},
    {"AddShards",
     [](World& world, Uid uid, std::istream& words) {
         int skin = 0;
         words >> skin;
         const auto skins = AllSkins(world);
         return std::ranges::count(skins, skin) > 0 ? AddAmount(world, uid, skin, words) : CODE_1_DATA_NULL;
     }},
    {"RenewMarket",
     [](World& world, Uid uid, std::istream&) {
         RenewMarket(world, uid);
         return kOk;
     }},
    {"CompleteQuests",
     [](World& world, Uid uid, std::istream&) {
         CompleteQuests(world, uid);
         return kOk;
     }},
    {"AddGames",
     [](World& world, Uid uid, std::istream&) {
         AddSampleGames(world, uid);
         world.presence.Notify(uid, S2C_21_refresh_game_list_notify());
         return kOk;
     }},
    {"Maintenance",
     [](World& world, Uid, std::istream& words) {
         int minutes = 0;
         if (!(words >> minutes) || minutes <= 0) return CODE_1_DATA_NULL;
         world.closeUntil(world.now() + minutes * 60);
         return kOk;
     }},
    // Makes simulated players act immediately, such as "Simulate start".
    {"Simulate",
     [](World& world, Uid uid, std::istream& words) {
         std::string act;
         words >> act;
         return RunAct(world, uid, act) ? kOk : CODE_1_DATA_NULL;
     }},
};

}  // namespace

void AnswerCommands(World& world) {
    world.requests.On([&world](const Caller& caller, const C2S_96_gm_command& request, S2C_97_gm_command&) {
        if (!world.IsDeveloper(caller.uid)) return CODE_8_SERVER_ERROR;
        std::istringstream words(request.message());
        std::string name;
        words >> name;
        const auto command = std::ranges::find(kCommands, std::string_view(name), &Command::name);
        return command == std::end(kCommands) ? CODE_1_DATA_NULL : command->run(world, caller.uid, words);
    });
}

}  // namespace server
