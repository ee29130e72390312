#pragma once

#include <cstdint>

#include "server/world.h"

namespace server {

// Keeps a notice for a player who is away. `List` is the reply that will bring it, once, with the next login
// data.
template <class List, class Notice>
void KeepNotice(World& world, Uid player, const Notice& notice) {
    constexpr int kMostKept = 10;
    if (!world.players.IsReal(player)) return;
    List kept = world.players.Load<List>(player);
    const auto list = [&kept]() -> auto& {
        if constexpr (requires { kept.mutable_notifylist(); }) {
            return *kept.mutable_notifylist();
        } else {
            return *kept.mutable_addlist();
        }
    };
    *list().Add() = notice;
    if (list().size() > kMostKept) list().DeleteSubrange(0, 1);
    world.players.Store(player, kept);
}

// Marks something new for the player until it is seen: in the lobby's market, collection or squads, or one of
// the saved games.
void ShowRedDot(World& world, Uid player, protodata::RedDotType type, std::int64_t game = 0);

}  // namespace server
