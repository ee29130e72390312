#pragma once

#include <string>

#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace braxel {

// A bubble with a text that points at a spot on the screen. It stays until it is tapped.
// No screen uses it yet.
class StuffPopCtrl : public engine::Component {
public:
    void SetText(const std::string& text);
    // Both texts contain a picture of a coin.
    void SpendGold() { ShowSentence("Spend         to get it now!", *m_SpendGold); }
    void GetModeGold() { ShowSentence("Get more         by playing!", *m_GetMoreGold); }

    void SetAnchorOffest(engine::Vec3 position, engine::Vec2 offset);
    void SetLeft() { Turn(0); }
    void SetRight() { Turn(180); }  // mirrored
    void DoAnimation();

    void OnCreate() override;

private:
    void ShowSentence(const char* text, engine::Object& content);
    void ShowOnly(const engine::Object& content);
    void Turn(float degrees);

    engine::Ref<engine::Rect> m_Back = Bind("m_Back");
    engine::Ref<engine::Label> m_Text = Bind("m_Back/m_Text");
    engine::Ref<engine::Object> m_SpendGold = Bind("m_Back/m_SpendGold");
    engine::Ref<engine::Object> m_GetMoreGold = Bind("m_Back/m_GetMoreGold");
};

}  // namespace braxel
