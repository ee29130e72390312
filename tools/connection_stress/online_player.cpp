#include "tools/connection_stress/online_player.h"

#include <stdexcept>
#include <thread>

#include "engine/core/main_thread_queue.h"
#include "engine/data/files.h"
#include "framework/braxel.h"
#include "framework/config/deployment.h"
#include "net/login/local_save_service.h"
#include "net/network_mgr.h"
#include "protocol/account.pb.h"
#include "tools/connection_stress/measures.h"
#include "tools/server_process/server_process.h"

using namespace braxel;
using namespace protodata;

namespace {

constexpr double kPatience = 60;

}  // namespace

OnlinePlayer::OnlinePlayer(std::uint16_t gatePort) {
    engine::Folders::Get().persistentData = folder_;
    Deployment::Load(WriteDeployment(folder_, gatePort));
    NetworkMgr::Instance().Connect([] {});
    C2S_2_login_data login;
    login.set_channel(DEVICE);
    login.set_deviceid("stress");
    NetworkMgr::Instance().Send(login, [this](const S2C_3_login_data& reply) {
        token_ = reply.token();
        // The heartbeat at the start of each connection contains it.
        Braxel::LocalSaveService().SaveLogin(token_, DEVICE, "stress", "");
    });
    PlayUntil([this] { return token_ != 0; });
}

OnlinePlayer::~OnlinePlayer() {
    VuvuSingletonMgr::EndAll();
}

void OnlinePlayer::PlayFrame() {
    engine::MainThreadQueue::Get().TakeBatch();
    engine::MainThreadQueue::Get().RunBatch();
    NetworkMgr::Instance().Update();
    std::this_thread::sleep_for(std::chrono::microseconds(200));
}

void OnlinePlayer::PlayUntil(const std::function<bool()>& test) {
    const double start = Now();
    while (!test()) {
        if (Now() - start > kPatience) throw std::runtime_error("the client got no reply");
        PlayFrame();
    }
}
