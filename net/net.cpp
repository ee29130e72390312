#include "net/net.h"

#include "engine/app/app.h"
#include "framework/boot/app_root.h"
#include "framework/time_mgr.h"
#include "net/msg_hander.h"
#include "net/net_panels.h"
#include "net/network_mgr.h"
#include "net/renewals.h"
#include "protocol/system.pb.h"

namespace braxel {

using namespace protodata;

void StartNet() {
    AppRoot::steps.connect = [](auto onConnected) { NetworkMgr::Instance().Connect(std::move(onConnected)); };
    AppRoot::steps.updateNetwork = [] {
        NetworkMgr::Instance().Update();
        Renewals::FetchDue();
    };
    AppRoot::steps.closeNetwork = [] { NetworkMgr::Instance().Close(); };
    engine::App::Get().goOn = [] { return NetworkMgr::Instance().GoOn(); };

    MsgHander::On([](const S2C_5_heart& heart) { TimeMgr::Instance().SetTime(heart.nowtime()); });
    MsgHander::On([](const S2C_413_server_close_notify& notice) {
        NetPanels::Get().announceMaintenance(notice.maintenancetime());
        NetworkMgr::Instance().ShutOut(notice.maintenancetime());
    });
}

}  // namespace braxel
