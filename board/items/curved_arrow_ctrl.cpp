#include "board/items/curved_arrow_ctrl.h"

#include <cmath>
#include <glm/trigonometric.hpp>

#include "board/items/square_text.h"
#include "chess/game/board_geometry.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "framework/audio/audio_mgr.h"

namespace braxel {
namespace {

constexpr float kWidth = 0.18f;
constexpr float kGap = 0.3f;  // the length that the corner takes from each leg, and the gap before the target

// The pictures point up.
float Angle(engine::Vec2 direction) {
    return glm::degrees(std::atan2(-direction.x, direction.y));
}

void PlaceLeg(engine::SpriteRenderer& leg, engine::Vec2 from, engine::Vec2 direction, float length) {
    leg.GetTransform().SetLocalPosition({from, 0});
    leg.GetTransform().SetLocalRotation({0, 0, Angle(direction)});
    leg.SetTiledSize({kWidth, length});
}

}  // namespace

void CurvedArrowCtrl::Init(const std::string& pos, bool up) {
    const auto [from, to] = SquarePairFromText(pos);
    GetTransform().SetLocalPosition({0, 0, 0});
    AudioMgr::Instance().PlayEffect("_temp/academy_arrow_line_curved");

    const engine::Vec2 start = Position(from);
    const engine::Vec2 way = engine::Vec2(Position(to)) - start;
    if (way.x == 0 || way.y == 0) return;

    const engine::Vec2 across{glm::sign(way.x), 0}, along{0, glm::sign(way.y)};
    const bool startsAlong = up == (way.y > 0);
    const engine::Vec2 first = startsAlong ? along : across, second = startsAlong ? across : along;
    const float firstLength = glm::dot(way, first) - kGap, secondLength = glm::dot(way, second) - 2 * kGap;
    const engine::Vec2 corner = start + first * firstLength;

    PlaceLeg(*endLineT, start, first, firstLength);
    endLineT->GetObject().SetActive(firstLength > 0);
    cornerT->GetTransform().SetLocalPosition({corner, 0});
    cornerT->GetTransform().SetLocalRotation({0, 0, Angle(first)});
    const bool turnsRight = first.x * second.y < first.y * second.x;
    cornerT->GetTransform().SetLocalScale({turnsRight ? -1 : 1, 1, 1});  // its picture turns left
    PlaceLeg(*arrowLineT, corner + kGap * (first + second), second, secondLength);
    arrowT->GetTransform().SetLocalPosition({0.015f, secondLength, 0});
}

REGISTER_COMPONENT(CurvedArrowCtrl);

}  // namespace braxel
