#include "board/matchmaking/hand_draw.h"

#include <cmath>
#include <numbers>

#include "engine/anim/tween.h"
#include "engine/app/screen.h"
#include "engine/core/clock.h"
#include "engine/data/resources.h"
#include "engine/render/sprite.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/scene/rect.h"
#include "framework/audio/audio_mgr.h"
#include "framework/audio/handheld_mgr.h"
#include "ui/animation/motion.h"

namespace braxel {
namespace {

using engine::Tween;
using protodata::HandType;

constexpr float kPumps = 2;      // per second
constexpr float kThrow = 2.36f;  // seconds until the hands open
constexpr int kBeats = 3;        // the last one opens them
constexpr float kSideways = 90;

HandGestureType Gesture(HandType type, bool seesPalm) {
    switch (type) {
        case protodata::STONE:
            return seesPalm ? HandGestureType::Rock_Palm : HandGestureType::Rock_Back;
        case protodata::SCISSORS:
            return seesPalm ? HandGestureType::Scissors_Palm : HandGestureType::Scissors_Back;
        default:
            return seesPalm ? HandGestureType::Paper_Palm : HandGestureType::Paper_Back;
    }
}

UILoad::Sprite Picture(const HandDraw::Hand& hand, bool seesPalm) {
    return UILoad::LoadHand(hand.skin, hand.phase, Gesture(hand.gesture, seesPalm));
}

UILoad::Sprite Fist(HandDraw::Hand hand, bool seesPalm) {
    hand.gesture = protodata::STONE;
    return Picture(hand, seesPalm);
}

}  // namespace

REGISTER_COMPONENT(HandDraw);

void HandDraw::Wait(const Hand& self) {
    motion_ = Motion::Waiting;
    rest_ = m_LeftHand->GetRect().AnchoredPosition().y;
    m_LeftHand->SetSprite(Fist(self, false));
    for (const auto& echo : echoes_) echo->SetSprite(m_LeftHand->GetSprite());
    m_RightHand->GetObject().SetActive(false);
    result_->SetActive(false);
    burst_->SetActive(false);
}

void HandDraw::Play(const Hand& self, const Hand& opponent, bool isWhite) {
    for (const auto& echo : echoes_) echo->GetObject().SetActive(false);
    StartRoutine(Throw(self, opponent, isWhite));
}

engine::Routine HandDraw::Throw(Hand self, Hand opponent, bool isWhite) {
    constexpr float kEnter = 0.25f, kFist = 540, kWinner = 640, kEven = 590;
    m_LeftHand->SetSprite(Fist(self, false));
    m_RightHand->SetSprite(Fist(opponent, true));
    m_RightHand->GetObject().SetActive(true);
    motion_ = Motion::Throwing;
    time_ = 0;
    rest_ = 0;
    for (const auto& [hand, side] : {std::pair(m_LeftHand, -1.f), std::pair(m_RightHand, 1.f)}) {
        Reach(*hand, side, kFist);
        const float x = hand->GetRect().AnchoredPosition().x;
        hand->GetRect().SetAnchoredPosition({x + side * kFist, rest_});
        Tween::MoveAnchored(hand, {x, engine::kKeep}, kEnter);
    }
    for (int beat = 1; beat < kBeats; ++beat) {
        co_await engine::Seconds{kThrow / kBeats};
        AudioMgr::Instance().PlayEffect("draw_beat");
        HandheldMgr::VibrateSelection();
    }
    co_await engine::Seconds{kThrow / kBeats};

    motion_ = Motion::None;
    const bool isTie = self.gesture == opponent.gesture;
    m_LeftHand->SetSprite(Picture(self, false));
    m_RightHand->SetSprite(Picture(opponent, true));
    Reach(*m_LeftHand, -1, isTie ? kEven : isWhite ? kWinner : kFist);
    Reach(*m_RightHand, 1, isTie ? kEven : isWhite ? kFist : kWinner);
    AudioMgr::Instance().PlayEffect("draw_open");
    HandheldMgr::VibrateHeavey();
    burst_->SetActive(true);
    burst_->GetTransform().SetLocalScale(0.01f);
    Tween::Scale(burst_, 1, 0.35f).SetEase(kPop);
    co_await engine::Seconds{0.2f};

    const auto& loser = isWhite ? m_RightHand : m_LeftHand;
    loser->SetMaterial(UILoad::GetUIGreyMaterial());
    const float back = isWhite ? 40 : -40;
    Tween::MoveAnchored(loser, {loser->GetRect().AnchoredPosition().x + back, engine::kKeep}, 0.25f);
    ShowResult(isTie, isWhite);
}

void HandDraw::ShowResult(bool isTie, bool isWhite) {
    const std::string sheet = isTie ? "Random" : isWhite ? "Win" : "Lose";
    const auto sprites =
        engine::Resources::Get().LoadAll<engine::Sprite>("Sprites/UISprite/MatchPlayerPanel/" + sheet);
    m_RPSResultSide->SetSprite(sprites.at(0));
    m_RPSResultMove->SetSprite(sprites.at(1));
    result_->SetActive(true);
    result_->GetTransform().SetLocalScale(0.01f);
    Tween::Scale(result_, 1, 0.35f).SetEase(kPop);
    AudioMgr::Instance().PlayEffect(isWhite ? "draw_white" : "draw_black");
}

// Places the hand at the side of the screen. Its sleeve must not leave the edge while the hand moves up and
// down.
void HandDraw::Reach(HandImage& hand, float side, float size) {
    constexpr float kOutside = 30;
    const float edge =
        engine::Screen::kWidth / 2 / GetObject().Parent()->GetTransform().LocalScale().x + kOutside;
    hand.GetRect().SetSize({size, size});
    hand.GetRect().SetAnchoredPosition({side * (edge - size / 2), rest_});
    hand.GetTransform().SetLocalRotation({0, 0, side * kSideways});
    hand.ContinueSleeve(HandImage::Edge::Bottom);
}

void HandDraw::OnUpdate() {
    if (motion_ == Motion::None) return;
    constexpr float kHeight = 40, kTilt = 9;
    time_ += engine::Clock::Get().FrameTime();
    const float beat = std::sin(2 * std::numbers::pi_v<float> * kPumps * time_);
    if (motion_ == Motion::Waiting) {
        Lean(*m_LeftHand, 0, kHeight * beat, kTilt * beat);
        Lean(*echoes_[0], -34, kHeight * beat, kTilt);
        Lean(*echoes_[1], 34, kHeight * beat, -kTilt);
        return;
    }
    const float shake = std::abs(std::sin(kBeats * std::numbers::pi_v<float> * time_ / kThrow));
    for (const auto& [hand, side] : {std::pair(m_LeftHand, -1.f), std::pair(m_RightHand, 1.f)}) {
        Lean(*hand, hand->GetRect().AnchoredPosition().x, 3 * kHeight * shake,
             side * (kSideways - kTilt * shake));
    }
}

void HandDraw::Lean(engine::Image& hand, float x, float pump, float tilt) {
    hand.GetRect().SetAnchoredPosition({x, rest_ + pump});
    hand.GetTransform().SetLocalRotation({0, 0, tilt});
}

}  // namespace braxel
