#include "net/gate.h"

#include "engine/core/log.h"
#include "engine/data/http.h"
#include "engine/data/json.h"
#include "engine/data/parse_number.h"
#include "engine/data/preferences.h"
#include "framework/config/deployment.h"

namespace braxel {
namespace {

// The names by which the gate knows this client and its development version.
constexpr const char* LIVESERVER = "1.5.0";
constexpr const char* DEVSERVER = "2.20";

}  // namespace

std::optional<GateAnswer> GateAnswer::Parse(std::string_view text) {
    GateAnswer answer;
    std::string gate;
    try {
        const engine::Json content = engine::ParseJson(text, "the gate's answer");
        if (!content.is_object()) return std::nullopt;
        if (content.contains("gate")) gate = engine::ScalarText(content["gate"]);
        if (content.contains("Maintenance")) {
            const auto end = engine::ParseNumber<std::int64_t>(engine::ScalarText(content["Maintenance"]));
            if (!end) return std::nullopt;
            answer.maintenanceEnd = *end;
        }
    } catch (const std::exception& error) {
        engine::log::Warning("{}", error.what());
        return std::nullopt;
    }
    if (gate.empty()) return answer;

    const std::size_t colon = gate.rfind(':');
    if (colon == gate.npos || colon == 0) return std::nullopt;
    answer.host = gate.substr(0, colon);
    answer.port = gate.substr(colon + 1);
    const auto port = engine::ParseNumber<std::uint16_t>(answer.port);
    return port && *port != 0 ? std::optional(answer) : std::nullopt;
}

void AskGate(std::function<void(ConnectError error, const GateAnswer& answer)> done) {
    const Deployment& deployment = Deployment::Get();
    const bool isDevelopment = engine::Preferences::Get().GetInt("connectToDev") != 0;
    engine::SendHttp({.url = deployment.Setting("gate"),
                      .form = {{"token", deployment.Setting("gateToken")},
                               {"version", isDevelopment ? DEVSERVER : LIVESERVER}},
                      .timeout = std::chrono::seconds(5)},
                     [done = std::move(done)](const engine::HttpAnswer& http) {
                         using Result = engine::HttpAnswer::Result;
                         if (http.result == Result::Untrusted) {
                             engine::log::Warning("the gate's certificate is not accepted: {}", http.error);
                             return done(ConnectError::Untrusted, {});
                         }
                         if (http.result != Result::Success) {
                             engine::log::Debug("the gate doesn't answer: {}", http.error);
                             return done(ConnectError::GateError, {});
                         }
                         const auto answer = GateAnswer::Parse(http.body);
                         if (!answer) engine::log::Warning("the gate's answer is invalid");
                         done(answer ? ConnectError::None : ConnectError::GateError,
                              answer.value_or(GateAnswer{}));
                     });
}

}  // namespace braxel
