#include "net/login/hot_wake_up_service.h"

#include "engine/app/app.h"
#include "engine/core/clock.h"
#include "framework/boot/app_root.h"
#include "framework/braxel.h"
#include "net/login/account_repository.h"
#include "net/login/login_service.h"
#include "net/login/login_steps.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"
#include "protocol/system.pb.h"

namespace braxel {
namespace {

constexpr double kLongAbsence = 30;

}  // namespace

HotWakeUpService& Braxel::HotWakeUpService() {
    static braxel::HotWakeUpService service;
    return service;
}

void HotWakeUpService::Init() {
    Focuse = true;
    if (listeningTo_) return;
    listeningTo_ = AppRoot::Instance;
    AppRoot::Instance->onApplicationPause.Add(this, &HotWakeUpService::OnPause);
    AppRoot::Instance->onApplicationResume.Add(this, &HotWakeUpService::OnResume);
    AppRoot::Instance->onApplicationQuit.Add([] { LoginSteps::Get().storeGlobalChat(); });
}

void HotWakeUpService::TellServer(bool isOpen) {
    auto request = SignedRequest<protodata::C2S_66_change_client_status>();
    request.set_open(isOpen);
    NetworkMgr::Instance().Send(request);
}

void HotWakeUpService::OnPause() {
    OnKeyBoardVisiable = engine::App::IsKeyboardVisible();
    if (!Focuse) return;
    LoginSteps::Get().storeGlobalChat();
    if (!AccountRepository::Instance().Get().IsLoginOK) return;
    TellServer(false);
    Focuse = false;
    PauseTime = engine::Clock::Get().RealTime();
}

void HotWakeUpService::OnResume() {
    if (Focuse || !AccountRepository::Instance().Get().IsLoginComplete) return;
    TellServer(true);
    NetworkMgr::Instance().SendHeart();
    Focuse = true;
    const bool wasLong = engine::Clock::Get().RealTime() - PauseTime > kLongAbsence;
    // Whoever is signing in at an outside provider, or typing, is not away.
    if (wasLong && !Braxel::LoginService().Authing && !OnKeyBoardVisiable) {
        OnReloggedFromBackgrounding.Raise();
        Braxel::LoginService().Relogin();
    }
    OnKeyBoardVisiable = false;
}

void HotWakeUpService::OnLoginComplete() {
    if (Focuse || engine::App::Get().IsPaused()) return;
    TellServer(true);
    Focuse = true;
}

}  // namespace braxel
