// The players that the server makes up when a world begins.
#include "server/economy/items.h"
#include "server/world.h"

namespace server {

using namespace protodata;

void MakePeople(World& world) {
    if (world.players.Count() > 0) return;
    const auto& pieces = world.tables["PieceSkin"];
    const auto anySkin = [&](const char* colour) {
        std::vector<int> skins;
        for (const auto& row : pieces) {
            if (row.at("color") == colour && row.at("unlock_phase") == 1) skins.push_back(row.at("skin_id"));
        }
        return skins[std::uniform_int_distribution<std::size_t>(0, skins.size() - 1)(world.random)];
    };
    for (const auto& row : world.beginnings["People"]) {
        UserData player;
        player.set_nickname(row.at("name"));
        player.set_country(row.at("country"));
        player.set_exp(row.at("exp"));
        player.set_slowelo(row.at("slow_elo"));
        player.set_fastelo(row.at("fast_elo"));
        player.set_totalcollection(row.at("collection"));
        player.set_headicon(100000 + world.tables.League(player.slowelo()));
        player = world.players.Create(player);

        const auto& hands = world.tables["HandsSkin"];
        SkinData skin;
        skin.set_whitepiece(anySkin("W"));
        skin.set_whitepiecephase(1);
        skin.set_blackpiece(anySkin("B"));
        skin.set_blackpiecephase(1);
        skin.set_hand(hands[static_cast<std::size_t>(player.uid()) % hands.size()].at("skin_id"));
        skin.set_handphase(1);
        world.players.Store(player.uid(), skin);
    }
}

}  // namespace server
