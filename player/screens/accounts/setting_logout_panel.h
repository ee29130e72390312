#pragma once

#include <cstdint>

#include "ui/kit/question.h"

namespace braxel {

// Asks before this device forgets an account, to which nothing else happens.
class SettingLogoutPanel : public engine::Component {
public:
    void SetToken(std::int64_t token);

private:
    engine::Ref<Question> question_ = Bind("m_Back");
};

}  // namespace braxel
