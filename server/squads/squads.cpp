// The squads that a player sees before joining one.
#include "protocol/squad.pb.h"
#include "server/world.h"

namespace server {

using namespace protodata;

namespace {

constexpr Uid kGlobalChat = -1;

SquadMemeberData Member(World& world, Uid uid, int hearts) {
    const UserData user = world.players.Get(uid);
    SquadMemeberData member;
    member.set_uid(user.uid());
    member.set_name(user.nickname());
    member.set_level(user.level());
    member.set_totalcollection(user.totalcollection() * 100);
    member.set_country(user.country());
    member.set_heart(hearts);
    member.set_head(user.headicon());
    member.set_totalelo(user.slowelo() + user.fastelo());
    member.set_lastactivetime(world.LastActive(user));
    return member;
}

}  // namespace

void AnswerSquads(World& world) {
    Requests& requests = world.requests;
    requests.On([](const Caller&, const C2S_244_get_squad_list&, S2C_245_get_squad_list& reply) {
        SquadData& chat = *reply.add_squadlist();
        chat.set_uid(kGlobalChat);
        chat.set_name("Global");
        return kOk;
    });
    requests.On([](const Caller&, const C2S_242_get_invite_join_squad_list&,
                   S2C_243_get_invite_join_squad_list&) { return kOk; });
    requests.On([&world](const Caller&, const C2S_252_get_recommend_squad_list&,
                         S2C_253_get_recommend_squad_list& reply) {
        for (const auto& row : world.beginnings["Squads"]) {
            SquadData& squad = *reply.add_squadlist();
            squad.set_uid(reply.squadlist_size());
            squad.set_name(row.at("name"));
            squad.set_motto(row.at("motto"));
            squad.set_open(true);
            squad.set_allhearts(row.at("hearts"));
            const auto& members = row.at("members");
            const int each = squad.allhearts() / static_cast<int>(members.size());
            for (const auto& name : members) {
                const Uid uid = world.players.MadeUp(name);
                if (uid == 0) continue;
                *squad.add_memberlist() = Member(world, uid, each);
                squad.set_allelo(squad.allelo() + squad.memberlist(squad.memberlist_size() - 1).totalelo());
            }
            squad.set_owner(squad.memberlist(0).uid());
        }
        return kOk;
    });
}

}  // namespace server
