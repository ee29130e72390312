#include "ui/panels/panel_mgr.h"

#include <set>
#include <stdexcept>

#include "engine/data/resources.h"
#include "engine/scene/template.h"
#include "engine/ui/event_trigger.h"
#include "engine/ui/layout.h"
#include "engine/ui/pointer_area.h"
#include "framework/boot/app_root.h"
#include "framework/local_player.h"

namespace braxel {

using engine::Object;
using engine::Ref;

namespace {

Object& InstantiateKept(const char* path) {
    Object& root = Object::Instantiate(engine::Resources::Get().Load<engine::Template>(path));
    root.KeepAcrossScenes();
    return root;
}

// Covers a panel, and receives all of its input.
void BlockInput(Object& panel) {
    Object& blocker = Object::Create("InputBlocker", &panel);
    blocker.Add<engine::PointerArea>();
    blocker.Add<engine::EventTrigger>();
    blocker.Add<engine::LayoutElement>().SetIgnored(true);
    blocker.GetRect().SetAnchors({0, 0}, {1, 1});
    blocker.GetRect().SetOffsets({0, 0}, {0, 0});
}

}  // namespace

void PanelMgr::OnInit() {
    m_CanvasRoot = &InstantiateKept("UtilPrefab/Canvas");
    m_PanelLayer = m_CanvasRoot->Find("PanelLayer");
    m_TipLayer = m_CanvasRoot->Find("TipLayer");
    m_UICamera = m_CanvasRoot->Find<engine::Camera>("UICamera");
    // This canvas remains when the manager is released, so it may already exist.
    m_tutorialLayer = Object::FindInScene("/CanvasOverlay");
    if (!m_tutorialLayer) m_tutorialLayer = &InstantiateKept("UtilPrefab/CanvasOverlay");

    if (!AppRoot::Instance) return;
    AppRoot& app = *AppRoot::Instance;
    const auto tell = [this](void (IInterruptiblePanel::*method)()) {
        return [this, method] {
            if (_currentInterruptiblePanel) (_currentInterruptiblePanel.Get()->*method)();
        };
    };
    app.onApplicationPause.Add(this, tell(&IInterruptiblePanel::OnPause));
    app.onApplicationResume.Add(this, tell(&IInterruptiblePanel::OnResume));
    app.onApplicationQuit.Add(this, tell(&IInterruptiblePanel::OnQuit));
}

void PanelMgr::OnRelease() {
    if (m_CanvasRoot) m_CanvasRoot->Destroy();
}

Ref<Object> PanelMgr::Root(PanelLayer layer) const {
    switch (layer) {
        case PanelLayer::Panel:
            return m_PanelLayer;
        case PanelLayer::Tip:
            return m_TipLayer;
        case PanelLayer::Tutorial:
            return m_tutorialLayer;
    }
    return {};
}

Ref<Object> PanelMgr::Find(const std::string& name) const {
    const auto found = m_Panels.find(name);
    return found == m_Panels.end() ? Ref<Object>() : found->second;
}

Object& PanelMgr::OpenPanel(const std::string& name, PanelLayer layer) {
    Ref<Object> panel = Find(name);
    if (!panel || IsLeaving(*panel)) {
        const auto source = engine::Resources::Get().Load<engine::Template>("UIPrefab/" + name);
        if (!source) throw std::runtime_error("there is no panel \"" + name + "\"");
        panel = &Object::Instantiate(*source, Root(layer));
        panel->SetName(name);
        m_Panels[name] = panel;
    }
    panel->SetActive(true);
    panel->MoveLast();
    return *panel;
}

void PanelMgr::SetPanelActive(const std::string& name, bool show) {
    const Ref<Object> panel = Find(name);
    if (!panel) return;
    panel->SetActive(show);
    if (show) panel->MoveLast();
}

void PanelMgr::ClosePanel(const std::string& name) {
    if (!HasPanel(name)) return;
    engine::log::Info("#PanelMgr# Closing panel {}", name);
    const Ref<Object> panel = m_Panels.extract(name).mapped();
    if (panel) panel->Destroy();
}

void PanelMgr::CloseAllPanel() {
    engine::log::Info("#PanelMgr# Closing all panels");
    std::set<std::string> spared{"LoadingPanel", "ProfilePanel", "GameRewardPanel", "GameRewardPanelTutorial",
                                 "TutorialPathPanel"};
    if (LocalPlayer::Get().isTutorialActive) spared.insert("Tutorial/TutorialPanel");
    std::vector<std::string> names;
    for (const auto& [name, panel] : m_Panels) names.push_back(name);
    for (const std::string& name : names) {
        if (!spared.contains(name)) ClosePanel(name);
    }
}

bool PanelMgr::IsLeaving(const Object& panel) const {
    return std::ranges::any_of(leaving_, [&](const auto& other) { return other.Get() == &panel; });
}

bool PanelMgr::BeginLeaving(Object& panel) {
    if (IsLeaving(panel)) return false;
    std::erase(leaving_, nullptr);
    leaving_.push_back(&panel);
    BlockInput(panel);
    return true;
}

void PanelMgr::ClosePanel(Object& panel) {
    if (Find(panel.Name()).Get() == &panel) return ClosePanel(panel.Name());
    panel.Destroy();
}

void PanelMgr::RemoveInterruptiblePanel(IInterruptiblePanel* panel) {
    if (_currentInterruptiblePanel.Get() == panel) _currentInterruptiblePanel = {};
}

}  // namespace braxel
