#pragma once

#include <string>
#include <vector>

#include "framework/singleton.h"

namespace braxel {

// Log lines in memory, for developers.
class GMLogSys : public VuvuSingleton<GMLogSys> {
public:
    void AddLog(std::string msg) { m_LogList.push_back(std::move(msg)); }
    std::string GetTotalString() const {
        std::string total;
        for (const std::string& line : m_LogList) total += line + '\n';
        return total;
    }

private:
    std::vector<std::string> m_LogList;
};

}  // namespace braxel
