#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "protocol/constant.pb.h"
#include "server/requests.h"
#include "server/storage/database.h"
#include "server/tables.h"

namespace server {

// The country of players who haven't chosen one.
inline constexpr const char* kNoCountry = "ZZ";
// The ladder leads from here to tier 1.
inline constexpr int kFirstBossTier = 7;

// All accounts: each player's own record, what the areas keep for a player, and the ways to sign in.
// For questions about many of them the database has two views with the columns uid, name and data:
//     people    who may stand in lists: everybody with a name but the bosses
//     made_up   those of them whom the server plays
class Players {
public:
    Players(Database& database, const Tables& tables);

    // Gives the player a user id, a public id and a login token.
    protodata::UserData Create(protodata::UserData player);
    // Throws when there is no such player.
    protodata::UserData Get(Uid uid) const;
    std::optional<protodata::UserData> Find(Uid uid) const;
    // Saves the record, with the level that belongs to its experience.
    void Save(protodata::UserData& player);
    // Removes the accounts whose players have asked for it long enough ago.
    void EraseDue(std::int64_t now);

    // A new login token, which ends all others of the player when it is first used. Not before: if the answer
    // to a sign-in gets lost, the old one still leads in.
    std::int64_t NewToken(Uid uid);
    Uid WithToken(std::int64_t token);
    // Whether a later sign-in has ended this token.
    bool WasToken(std::int64_t token) const;
    Uid WithAccount(const std::string& account) const;
    Uid WithName(const std::string& name) const;
    // For others, also of a player who hasn't chosen one yet. Nothing when there is no such player.
    std::optional<std::string> NameOf(Uid uid) const;
    // A made-up player, or 0; a real one may have taken the name before.
    Uid MadeUp(const std::string& name) const;
    // The account that plays for the boss of a tier.
    Uid Boss(int tier) const;
    void SetBoss(int tier, Uid uid);
    int Count() const;
    // Whether the player is a person, not one that the server has made up.
    bool IsReal(Uid uid) const;

    // One of each kind for each player, at its defaults until it is stored.
    template <class Message>
    Message Load(Uid uid) const {
        auto rows = database_.Ask("SELECT data FROM player_records WHERE uid = ? AND type = ?", uid,
                                  RecordName(*Message::descriptor()));
        return rows.Next() ? rows.template Parse<Message>(0) : Message();
    }
    template <class Message>
    void Store(Uid uid, const Message& message) {
        database_.Do("REPLACE INTO player_records (uid, type, data) VALUES (?, ?, ?)", uid,
                     RecordName(*Message::descriptor()), message);
    }

    // Ways to sign in: a device, an account name or an outside account.
    Uid WithSignIn(protodata::LoginChannel channel, const std::string& id) const;
    // The name of the player's outside account; empty if there is none.
    std::string SignInOf(Uid uid, protodata::LoginChannel channel) const;
    void AddSignIn(Uid uid, protodata::LoginChannel channel, const std::string& id,
                   const std::string& secret = {});
    std::string SecretOf(protodata::LoginChannel channel, const std::string& id) const;

    // Called for each player who signs in for the first time, so that the areas can fill the new account.
    std::vector<std::function<void(const protodata::UserData&)>> onNewPlayer;
    // Tables whose column "player" is the owner: their rows are deleted with the account.
    std::vector<std::string> ownedTables;
    // Called for each account that is removed, so that nothing else leads to it any more.
    std::vector<std::function<void(Uid)>> onErased;

private:
    Database& database_;
    const Tables& tables_;
};

}  // namespace server
