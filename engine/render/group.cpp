#include "engine/render/group.h"

#include "engine/scene/component_types.h"

namespace engine {

REGISTER_COMPONENT(Group);

void Group::CopyFrom(const Component& source) {
    alpha = static_cast<const Group&>(source).alpha;
}

}  // namespace engine
