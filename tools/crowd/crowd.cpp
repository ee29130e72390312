#include "tools/crowd/crowd.h"

#include <algorithm>

#include "protocol/chess.pb.h"
#include "protocol/squad.pb.h"
#include "protocol/system.pb.h"

using namespace protodata;

Crowd::Crowd(std::vector<std::string> devices, std::uint16_t port, Activity activity)
    : devices_(std::move(devices)), port_(port), activity_(activity) {
    for (std::uint32_t i = 0; i < devices_.size(); ++i) {
        asio::co_spawn(io_, Play(i), [this](const std::exception_ptr& error) {
            if (error && !isOver_) ++lost_;
        });
    }
    thread_ = std::thread([this] { io_.run(); });
}

Crowd::~Crowd() {
    io_.stop();
    thread_.join();
}

void Crowd::AwaitSignIns() const {
    while (signedIn_ + lost_ < static_cast<int>(devices_.size()))
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
}

std::vector<Crowd::Answer> Crowd::Measure(int seconds) {
    TakeAnswers();
    std::this_thread::sleep_for(std::chrono::seconds(seconds));
    std::vector<Answer> answers = TakeAnswers();
    std::ranges::sort(answers, {}, &Answer::milliseconds);
    return answers;
}

std::vector<Crowd::Answer> Crowd::TakeAnswers() {
    const std::lock_guard lock(mutex_);
    return std::exchange(answers_, {});
}

double Percentile(const std::vector<Crowd::Answer>& answers, double share) {
    if (answers.empty()) return 0;
    return answers[static_cast<std::size_t>(share * static_cast<double>(answers.size() - 1))].milliseconds;
}

asio::awaitable<void> Crowd::Play(std::uint32_t number) {
    std::mt19937 random(number);
    Line line(io_);
    // Avoids that all start at once.
    co_await Wait(std::chrono::milliseconds(number * 15));
    co_await line.Connect(port_);
    co_await line.SignIn(devices_[number]);
    ++signedIn_;
    line.onAnswer = [this](std::int32_t message, double milliseconds) {
        const std::lock_guard lock(mutex_);
        answers_.push_back({message, milliseconds});
    };
    while (!isOver_) co_await activity_(line, random);
}

asio::awaitable<void> AskSomething(Line& line, std::mt19937& random) {
    co_await Wait(std::chrono::milliseconds(500 + random() % 1000));
    const std::uint32_t kind = random() % 8;
    C2S_374_set_tutorial_progress progress;
    progress.set_progress(static_cast<int>(kind));
    C2S_270_GetSquadChatMessageList chat;
    chat.set_squaduid(-1);
    C2S_106_get_profile_data profile;
    profile.set_uid(line.uid);
    switch (kind) {
        case 0:
            co_await line.Ask<S2C_9_get_game_list>(C2S_8_get_game_list());
            break;
        case 1:
            co_await line.Ask<S2C_139_get_friend_list>(C2S_138_get_friend_list());
            break;
        case 2:
            co_await line.Ask<S2C_271_GetSquadChatMessageList>(chat);
            break;
        case 3:
            co_await line.Ask<S2C_107_get_profile_data>(profile);
            break;
        case 4:
        case 5:
            co_await line.Ask<S2C_375_set_tutorial_progress>(progress);
            break;
        default:
            co_await line.Ask<S2C_5_heart>(C2S_4_heart());
    }
}
