#pragma once

#include <vector>

#include "engine/anim/timeline.h"
#include "engine/core/event.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "framework/config/config_rows.h"

namespace braxel {

// Covers everything from the start of the program until the player's data is loaded. Its timeline follows the
// progress. At 1 it plays to its end, and the panel closes.
class LoadingPanel : public engine::Component {
public:
    void Restart();  // also during its last animation
    void SetProgress(float p);
    void SetPlayer(int playing);  // the number of active players

    // Raised in each frame while the loading screen is visible. Used for preloading.
    static inline engine::Event<> onCovering;

    void OnStart() override;
    void OnUpdate() override;
    void OnLateUpdate() override;

private:
    using Pieces = engine::Refs<engine::Object>;

    void InitPanel();
    engine::Routine Dress(const Pieces* pieces, std::string color);

    engine::Ref<engine::Label> m_PlayerText = BindOptional("m_PlayerText");
    engine::Ref<engine::Object> loadingGO = Bind("loadingGO");
    Pieces topPiecesTransforms = BindAll("topPieces");
    Pieces bottomPiecesTransforms = BindAll("bottomPieces");
    engine::Ref<engine::Timeline> playableDirector = Bind("playableDirector");
    float lerpValue = Value("lerpValue", 0.08f);
    engine::RoutineHandle dressingTop_, dressingBottom_;
    float _targetTime = 0;
    float _timelineNormalizedTime = 0;
};

}  // namespace braxel
