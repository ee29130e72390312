#include "ui/kit/post_processing.h"

#include "engine/render/camera.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace braxel {

REGISTER_COMPONENT(PostProcessing);

void PostProcessing::OnCreate() {
    GetObject().Get<engine::Camera>()->effect = mat;
}

}  // namespace braxel
