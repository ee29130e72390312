#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "framework/unfilled.h"
#include "protocol/constant.pb.h"
#include "protocol/errorcode.pb.h"

namespace braxel {

// An account of an external provider.
struct OutsideAccount {
    protodata::LoginChannel channel;  // GOOGLE or FIREBASEAPPLE
    std::string token;                // proves the account to the server
    std::string name;
    std::string userId;
    std::string email;
};

// Why the player has to sign in again.
enum class SignOutCause {
    OtherDevice = 1,  // the profile was opened on another device
    NoProfile,        // the profile was deleted
    Unreadable,       // the login stored on this device can't be read
};

// The panels that the connection and the login need. StartUI sets them before the boot scene loads, except
// where another function is named. Opening an open panel, or closing a closed one, does nothing.
struct NetPanels {
    static NetPanels& Get();

    // Opens "DisconnectPanel" on the Tutorial layer. Its button calls LoginService::Relogin.
    std::function<void()> openDisconnect = Unfilled("openDisconnect");
    std::function<void()> closeDisconnect = Unfilled("closeDisconnect");

    // Opens "LoadingPanel" on the Tutorial layer, or restarts it if it is open.
    std::function<void()> startLoading = Unfilled("startLoading");
    // At 1 it completes its animation and closes.
    std::function<void(float)> setLoadingProgress = Unfilled("setLoadingProgress");
    std::function<void()> showPlayerCount = Unfilled("showPlayerCount");  // the number of players online
    std::function<void()> closeLoading = Unfilled("closeLoading");

    // Opens "GameUpdatePanel" with the Unix time at which the maintenance ends. It is on the Tutorial layer
    // while nobody is let in, and on the Panel layer when the server announces the maintenance.
    std::function<void(std::int64_t end)> openMaintenance = Unfilled("openMaintenance");
    std::function<void(std::int64_t end)> announceMaintenance = Unfilled("announceMaintenance");
    // Opens "SingleConfirmPanel" on the Tutorial layer.
    std::function<void(std::string text, std::string button, std::function<void()> confirm)>
        openSingleConfirm = Unfilled("openSingleConfirm");

    // StartAccounts sets these three. The first is called when the player is signed out and has to choose a
    // way to sign in.
    std::function<void(SignOutCause)> openSignIn = Unfilled("openSignIn");
    // Opens "LoadingExistProfilePanel" on the Panel layer, for an account that already belongs to another
    // profile. If the player confirms, it calls LoginService::LoginWith.
    std::function<void(const OutsideAccount& account, const protodata::UserData& profile)>
        openExistingProfile = Unfilled("openExistingProfile");
    // Tells the player why the server has refused to sign in or to link an account.
    std::function<void(protodata::Error error)> showError = Unfilled("showError");
};

}  // namespace braxel
