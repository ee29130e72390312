#pragma once

#include "engine/render/image.h"

namespace braxel {

// A hand that reaches into the screen from one side. Its picture cuts off the sleeve where the screen of a
// phone ends. Wide windows show more, so the sleeve goes on beyond the picture, and fades out.
class HandImage : public engine::Image {
public:
    enum class Edge { None, Left, Right, Bottom };
    void ContinueSleeve(Edge edge);  // where the picture cuts it off

protected:
    void Draw(engine::Mesh& mesh) override;

private:
    Edge sleeve_ = Edge::None;
};

}  // namespace braxel
