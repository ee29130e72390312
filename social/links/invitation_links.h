#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace braxel {

struct InvitationLink {
    enum class Kind { Friend, Squad };

    // Returns nothing unless the whole text is an invitation.
    static std::optional<InvitationLink> Parse(std::string_view link);

    Kind kind;
    std::int64_t id;

    bool operator==(const InvitationLink&) const = default;
};

void ShareInvitation(const std::string& link);

}  // namespace braxel
