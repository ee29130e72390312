// Friendships, requests for them and recommendations.
#include "protocol/account.pb.h"
#include "server/notices.h"
#include "server/world.h"

namespace server {

using namespace protodata;

namespace {

constexpr int kMostFriends = 100;
constexpr std::size_t kRecommended = 6;

bool Exists(Database::Rows rows) {
    return rows.Next();
}

bool AreFriends(World& world, Uid player, Uid other) {
    return Exists(world.database.Ask("SELECT 1 FROM friends WHERE player = ? AND friend = ?", player, other));
}
bool HasAsked(World& world, Uid asker, Uid asked) {
    return Exists(
        world.database.Ask("SELECT 1 FROM friend_requests WHERE asker = ? AND asked = ?", asker, asked));
}

std::vector<Uid> FriendsOf(World& world, Uid player) {
    std::vector<Uid> friends;
    auto rows = world.database.Ask("SELECT friend FROM friends WHERE player = ? ORDER BY friend", player);
    while (rows.Next()) friends.push_back(rows.Int(0));
    return friends;
}

// The pair's history is kept; everything else is the friend's own record of today.
FriendData Describe(World& world, Uid player, Uid other) {
    FriendData data;
    auto rows = world.database.Ask("SELECT data FROM friends WHERE player = ? AND friend = ?", player, other);
    if (rows.Next()) data = rows.Parse<FriendData>(0);
    data.set_uid(other);
    if (other == kBot) {
        data.set_nickname("Buddy Bot");
        data.set_level(1);
        return data;
    }
    const UserData user = world.players.Get(other);
    data.set_head(user.headicon());
    data.set_nickname(user.nickname());
    data.set_level(user.level());
    data.set_country(user.country());
    data.set_totalcollection(user.totalcollection() * 100);
    data.set_totalelo(user.slowelo() + user.fastelo());
    data.set_isonline(world.presence.IsOnline(other));
    data.set_lastactivetime(data.isonline() ? 0 : world.LastActive(user));
    return data;
}

AddFriendData DescribeAsker(World& world, Uid asker) {
    const UserData user = world.players.Get(asker);
    AddFriendData data;
    data.set_uid(asker);
    data.set_head(user.headicon());
    data.set_nickname(user.nickname());
    data.set_totalcollection(user.totalcollection());
    data.set_level(user.level());
    data.set_country(user.country());
    return data;
}

void Befriend(World& world, Uid player, Uid other, const FriendData& history = {}) {
    world.database.Do("REPLACE INTO friends (player, friend, data) VALUES (?, ?, ?)", player, other, history);
    if (other != kBot)
        world.database.Do("REPLACE INTO friends (player, friend) VALUES (?, ?)", other, player);
    world.database.Do(
        "DELETE FROM friend_requests WHERE (asker = ? AND asked = ?) OR (asker = ? AND asked = ?)", player,
        other, other, player);
}

void TellAnswer(World& world, Uid asker, Uid answerer, bool agree) {
    const UserData user = world.players.Get(answerer);
    S2C_143_confirm_add_friend_notify answer;
    answer.set_uid(answerer);
    answer.set_nickname(user.nickname());
    answer.set_agree(agree);
    answer.set_head(user.headicon());
    answer.set_country(user.country());
    if (agree) *answer.mutable_data() = Describe(world, asker, answerer);
    if (world.presence.IsOnline(asker)) {
        world.presence.Notify(asker, answer);
    } else {
        KeepNotice<S2C_319_get_new_friend_notify_history>(world, asker, answer);
    }
}

Error AskToBeFriends(World& world, Uid asker, Uid asked) {
    if (asker == asked) return CODE_71_CANT_ADD_FRIEND_SELF;
    if (!world.players.Find(asked)) return CODE_64_ACCOUNT_IS_NULL;
    if (AreFriends(world, asker, asked)) return CODE_58_IS_FRIEND;
    if (FriendsOf(world, asker).size() >= kMostFriends) return CODE_66_FRIENDS_IS_MAX;
    if (FriendsOf(world, asked).size() >= kMostFriends) return CODE_67_TARGET_FRIENDS_IS_MAX;
    if (HasAsked(world, asker, asked)) return CODE_60_IS_APPLY_FRIEND;
    // Made-up players, and players who have asked themselves, agree at once.
    if (!world.players.IsReal(asked) || HasAsked(world, asked, asker)) {
        Befriend(world, asker, asked);
        TellAnswer(world, asker, asked, true);
        return kOk;
    }
    world.database.Do("INSERT INTO friend_requests (asker, asked) VALUES (?, ?)", asker, asked);
    const UserData user = world.players.Get(asker);
    S2C_133_add_friend_notify request;
    request.set_uid(asker);
    request.set_head(user.headicon());
    request.set_nickname(user.nickname());
    UserData& data = *request.mutable_data();
    data.set_uid(asker);
    data.set_headicon(user.headicon());
    data.set_nickname(user.nickname());
    data.set_level(user.level());
    data.set_totalcollection(user.totalcollection());
    if (world.presence.IsOnline(asked)) {
        world.presence.Notify(asked, request);
    } else {
        KeepNotice<S2C_401_get_add_friend_request_notify_history>(world, asked, DescribeAsker(world, asker));
    }
    return kOk;
}

template <class Recommended>
void Recommend(World& world, Uid player, const UserData& user, Recommended& data) {
    data.set_uid(user.uid());
    data.set_head(user.headicon());
    data.set_nickname(user.nickname());
    data.set_totalcollection(user.totalcollection());
    data.set_level(user.level());
    data.set_totalelo(user.slowelo() + user.fastelo());
    data.set_lastactivetime(world.LastActive(user));
    data.set_country(user.country());
    data.set_addfriend(HasAsked(world, player, user.uid()));
}

void RecommendFriends(World& world, Uid player, S2C_137_get_recommend_friend_list& reply) {
    std::vector<UserData> candidates;
    auto rows = world.database.Ask(R"(SELECT data FROM people WHERE uid != ? AND uid NOT IN
        (SELECT friend FROM friends WHERE player = ? UNION SELECT asker FROM friend_requests WHERE asked = ?
         UNION SELECT other FROM dismissed WHERE player = ?))",
                                   player, player, player, player);
    while (rows.Next()) candidates.push_back(rows.Parse<UserData>(0));

    const UserData self = world.players.Get(player);
    const auto distance = [&](const UserData& other) {
        return std::abs(other.slowelo() + other.fastelo() - self.slowelo() - self.fastelo());
    };
    std::sort(candidates.begin(), candidates.end(),
              [&](const UserData& a, const UserData& b) { return distance(a) < distance(b); });
    const auto friends = FriendsOf(world, player);
    for (std::size_t i = 0; i < std::min(candidates.size(), kRecommended); ++i) {
        // A third of them through a friend, a third by their rating, a third for the sake of it.
        if (i % 3 == 0 && friends.size() > 1) {
            auto& data = *reply.add_friendwithfriend();
            Recommend(world, player, candidates[i], data);
            data.set_friendname(Describe(world, player, friends[1 + i % (friends.size() - 1)]).nickname());
        } else if (i % 3 == 1) {
            Recommend(world, player, candidates[i], *reply.add_friendwithclosetotalscore());
        } else {
            Recommend(world, player, candidates[i], *reply.add_lookingforfriends());
        }
    }
}

}  // namespace

void AnswerFriends(World& world) {
    world.database.Do(R"(CREATE TABLE IF NOT EXISTS friends (
        player INTEGER, friend INTEGER, data BLOB, PRIMARY KEY (player, friend)) WITHOUT ROWID)");
    world.database.Do(R"(CREATE TABLE IF NOT EXISTS friend_requests (
        asker INTEGER, asked INTEGER, PRIMARY KEY (asked, asker)) WITHOUT ROWID)");
    world.database.Do(R"(CREATE TABLE IF NOT EXISTS dismissed (
        player INTEGER, other INTEGER, PRIMARY KEY (player, other)) WITHOUT ROWID)");

    Requests& requests = world.requests;
    requests.On(
        [&world](const Caller& caller, const C2S_138_get_friend_list&, S2C_139_get_friend_list& reply) {
            for (const Uid other : FriendsOf(world, caller.uid))
                *reply.add_friendlist() = Describe(world, caller.uid, other);
            return kOk;
        });
    requests.On([&world](const Caller& caller, const C2S_134_get_add_friend_request_list&,
                         S2C_135_get_add_friend_request_list& reply) {
        auto rows = world.database.Ask("SELECT asker FROM friend_requests WHERE asked = ?", caller.uid);
        while (rows.Next()) *reply.add_addfriendlist() = DescribeAsker(world, rows.Int(0));
        return kOk;
    });
    requests.On(
        [&world](const Caller& caller, const C2S_208_get_add_friend_log&, S2C_209_get_add_friend_log& reply) {
            auto rows = world.database.Ask("SELECT asked FROM friend_requests WHERE asker = ?", caller.uid);
            while (rows.Next()) reply.add_addlogs(rows.Int(0));
            return kOk;
        });
    requests.On([&world](const Caller& caller, const C2S_136_get_recommend_friend_list&,
                         S2C_137_get_recommend_friend_list& reply) {
        RecommendFriends(world, caller.uid, reply);
        return kOk;
    });
    requests.On([](const Caller&, const C2S_194_judge_recommended_friend_refresh&,
                   S2C_195_judge_recommended_friend_refresh&) { return kOk; });
    requests.On([&world](const Caller& caller, const C2S_192_delete_recommended_friend& request,
                         S2C_193_delete_recommended_friend&) {
        world.database.Do("REPLACE INTO dismissed (player, other) VALUES (?, ?)", caller.uid,
                          request.friendid());
        return kOk;
    });

    requests.On([&world](const Caller& caller, const C2S_128_add_friend& request, S2C_129_add_friend&) {
        return AskToBeFriends(world, caller.uid, request.uid());
    });
    requests.On([&world](const Caller& caller, const C2S_178_add_friend_by_account& request,
                         S2C_179_add_friend_by_account&) {
        return AskToBeFriends(world, caller.uid, world.players.WithAccount(request.account()));
    });
    requests.On([&world](const Caller& caller, const C2S_212_add_friend_by_game_id& request,
                         S2C_213_add_friend_by_game_id&) {
        const auto game = world.games.Find(request.uid());
        if (!game || !Plays(*game, caller.uid)) return CODE_115_NOT_SELF_GAME;
        Games::Seat seat = world.games.GetSeat(game->uid(), caller.uid);
        seat.askedFriend = true;
        world.games.SetSeat(game->uid(), caller.uid, seat);
        return AskToBeFriends(world, caller.uid, OpponentOf(*game, caller.uid));
    });
    requests.On([&world](const Caller& caller, const C2S_130_confirm_add_friend& request,
                         S2C_131_confirm_add_friend& reply) {
        if (!HasAsked(world, request.uid(), caller.uid)) return CODE_1_DATA_NULL;
        if (request.agree() && FriendsOf(world, caller.uid).size() >= kMostFriends)
            return CODE_66_FRIENDS_IS_MAX;
        if (request.agree()) {
            Befriend(world, caller.uid, request.uid());
            *reply.mutable_data() = Describe(world, caller.uid, request.uid());
        } else {
            world.database.Do("DELETE FROM friend_requests WHERE asker = ? AND asked = ?", request.uid(),
                              caller.uid);
        }
        TellAnswer(world, request.uid(), caller.uid, request.agree());
        return kOk;
    });
    requests.On([&world](const Caller& caller, const C2S_140_delete_friend& request, S2C_141_delete_friend&) {
        if (request.uid() == kBot || !AreFriends(world, caller.uid, request.uid()))
            return CODE_92_IS_NOT_FRIEND;
        world.database.Do(
            "DELETE FROM friends WHERE (player = ? AND friend = ?) OR (player = ? AND friend = ?)",
            caller.uid, request.uid(), request.uid(), caller.uid);
        S2C_167_remove_friend_notify removed;
        removed.set_uid(caller.uid);
        world.presence.Notify(request.uid(), removed);
        return kOk;
    });

    world.players.onErased.push_back([&world](Uid uid) {
        world.database.Do("DELETE FROM friends WHERE player = ? OR friend = ?", uid, uid);
        world.database.Do("DELETE FROM friend_requests WHERE asker = ? OR asked = ?", uid, uid);
    });
    world.players.onNewPlayer.push_back([&world](const UserData& player) {
        Befriend(world, player.uid(), kBot);
        for (const auto& row : world.beginnings["Friends"]) {
            const Uid other = world.players.MadeUp(row.at("name"));
            if (other == 0) continue;
            if (row.at("asks")) {
                world.database.Do("INSERT INTO friend_requests (asker, asked) VALUES (?, ?)", other,
                                  player.uid());
                continue;
            }
            FriendData history;
            history.set_dailystreak(row.at("streak"));
            history.set_heighestdailystreak(row.at("streak").get<int>() + 2);
            history.set_selfmonthlyrecord(row.at("own_score"));
            history.set_friendmonthlyrecord(row.at("score"));
            history.set_totalgames(row.at("games"));
            Befriend(world, player.uid(), other, history);
        }
    });
}

}  // namespace server
