#pragma once

#include "engine/text/label.h"
#include "engine/ui/list_view.h"

namespace braxel {

// A number on a roller. The selected one is large and yellow.
class SquadHeartRollerCell : public engine::Cell<int> {
public:
    void UpdateContent(const int& heart) override { m_Index->SetText(std::to_string(heart)); }
    void UpdatePosition(float position) override;

private:
    engine::Ref<engine::Label> m_Index = Bind("m_Index");
    engine::Color chosenColor_ = Value("chosenColor", engine::kWhite);
    engine::Color otherColor_ = Value("otherColor", engine::kWhite);
    float otherScale_ = Value("otherScale", 0.56f);
};

// A roller for choosing a number of hearts.
class SquadHeartRollerScrollView : public engine::ListView<int> {};

}  // namespace braxel
