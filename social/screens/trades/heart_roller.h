#pragma once

#include "engine/text/label.h"
#include "engine/ui/list_view.h"

namespace braxel {

// One number of a roller, large and yellow while it is the chosen one.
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

// Numbers of hearts to turn through.
class SquadHeartRollerScrollView : public engine::ListView<int> {};

}  // namespace braxel
