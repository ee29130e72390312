#pragma once

#include "engine/ui/scroll_view.h"

namespace braxel {

// Lets an item that takes all pointer events still scroll the list it lies in.
class DragEventBindCtrl : public engine::Component {
public:
    void OnStart() override;
    void OnDestroy() override;

private:
    bool m_IsDragIgnoreClick = Value("m_IsDragIgnoreClick", true);
    engine::Ref<engine::ScrollView> m_ScrollRect = BindOptional("m_ScrollRect");  // else the one around it
    engine::Connections drags_;
};

}  // namespace braxel
