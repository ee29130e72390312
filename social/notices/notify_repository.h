#pragma once

#include <deque>

#include "framework/singleton.h"
#include "social/notices/notices.h"

namespace braxel {

// The notifications that are waiting, oldest first.
class NotifyRepository : public VuvuSingleton<NotifyRepository> {
public:
    void AddNotify(Notice notice);
    void RemoveFriendNotify(std::int64_t uid);

    std::deque<Notice> m_NotifyList;
};

}  // namespace braxel
