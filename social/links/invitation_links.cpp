#include "social/links/invitation_links.h"

#include "engine/core/log.h"
#include "engine/data/parse_number.h"
#include "engine/platform/platform.h"
#include "framework/config/deployment.h"

namespace braxel {
namespace {

bool TakeStart(std::string_view& text, std::string_view start) {
    if (!text.starts_with(start)) return false;
    text.remove_prefix(start.size());
    return true;
}

}  // namespace

std::optional<InvitationLink> InvitationLink::Parse(std::string_view link) {
    if (!TakeStart(link, Deployment::Get().Setting("linkPrefix"))) return {};
    const Kind kind = TakeStart(link, "friend") ? Kind::Friend : Kind::Squad;
    if (kind == Kind::Squad && !TakeStart(link, "squad")) return {};
    const auto id = engine::ParseNumber<std::int64_t>(link);
    return id && *id > 0 ? std::optional(InvitationLink{kind, *id}) : std::nullopt;
}

void ShareInvitation(const std::string& link) {
    engine::log::Info("sharing an invitation");
    engine::Platform::Get().shareSheet->Share(link, [](auto result, const std::string& target) {
        engine::log::Info("Share result: {}, selected app: {}",
                          result == engine::ShareSheet::Result::Shared ? "shared" : "cancelled", target);
    });
}

}  // namespace braxel
