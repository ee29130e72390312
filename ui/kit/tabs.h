#pragma once

#include <vector>

#include "engine/ui/toggle.h"

namespace braxel {

// Two to four views side by side. The template contains the TabItems. The first one is selected, unless
// another is "on".
class Tabs : public engine::Component {
public:
    engine::Event<int> onTab;  // raised when another tab was selected, by a tap or by code

    int Chosen() const;
    void Choose(int tab);
    // Sets the pages of the tabs. Only the page of the chosen tab is shown.
    void SetPages(std::vector<engine::Ref<engine::Object>> pages);
    void ShowDot(int tab, bool show);

    void OnCreate() override;

private:
    void ShowPage();

    std::vector<engine::Ref<engine::Toggle>> items_;
    std::vector<engine::Ref<engine::Object>> pages_;
    int shown_ = 0;
};

}  // namespace braxel
