// Components for the gallery's pages. They start features that need code.
#include "engine/anim/animator.h"
#include "engine/anim/gif_player.h"
#include "engine/anim/tween.h"
#include "engine/anim/ui_animator.h"
#include "engine/data/files.h"
#include "engine/render/group.h"
#include "engine/render/image.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/text/format.h"
#include "engine/text/label.h"
#include "engine/text/typewriter.h"
#include "engine/ui/list_view.h"
#include "engine/ui/recycling_list.h"

namespace engine {
namespace {

class GalleryGif : public Component {
public:
    void OnStart() override {
        GetObject().Add<GifPlayer>().Play(GifPath(Folders::Get().streamingAssets, "", file_));
    }

private:
    std::string file_ = Value("file", "");
};
REGISTER_COMPONENT(GalleryGif);

class GalleryMaterial : public Component {
public:
    void OnStart() override { GetObject().Get<Graphic>()->OwnMaterial()->SetFloat(property_, value_); }

private:
    std::string property_ = Value("property", "");
    float value_ = Value("value", 0.f);
};
REGISTER_COMPONENT(GalleryMaterial);

class GalleryTyping : public Component {
public:
    void OnStart() override { GetObject().Get<Typewriter>()->StartTyping(); }
};
REGISTER_COMPONENT(GalleryTyping);

// Shows a whole movement in one picture: copies of the moving part in every other frame, side by side.
class GalleryExposures : public Component {
public:
    void OnStart() override { StartRoutine(Expose()); }

private:
    Tween Start() {
        constexpr float kSeconds = 0.5f;
        const float height = GetRect().Size().y / 2;
        if (kind_ == "move") return Tween::MoveAnchored(part_, {kKeep, height}, kSeconds);
        if (kind_ == "scale") return Tween::Scale(part_, 2, kSeconds);
        if (kind_ == "rotate") return Tween::Rotate(part_, {0, 0, 180}, kSeconds);
        if (kind_ == "flip") return Tween::Rotate(part_, {0, 180, 0}, kSeconds);
        if (kind_ == "size") return Tween::Resize(part_, {20, height}, kSeconds);
        if (kind_ == "tint") return Tween::Tint(part_->GetObject().Get<Image>(), {1, 0, 0, 1}, kSeconds);
        if (kind_ == "fade") return Tween::Fade(part_->GetObject().Get<Image>(), 0, kSeconds);
        if (kind_ == "shake")
            return Tween::ShakePosition(part_, kSeconds, {.strength = {0, 40, 0}, .vibrato = 16});
        if (kind_ == "turn")
            return Tween::ShakeRotation(part_, kSeconds, {.strength = {0, 0, 60}, .vibrato = 16});
        throw std::invalid_argument("there is no tween " + kind_);
    }
    Routine Expose() {
        Tween tween = Start().SetEase(ease_);
        for (int frame = 0;; ++frame) {
            if (frame % 2 == 0) {
                Object& copy = part_->GetObject().Copy(&GetObject());
                copy.GetRect().SetAnchoredPosition(
                    part_->AnchoredPosition() + Vec2(GetRect().Size().x * static_cast<float>(frame) / 31, 0));
            }
            if (!tween.IsRunning()) break;
            co_await NextFrame();
        }
        part_->GetObject().SetActive(false);
    }

    Ref<Rect> part_ = Bind("Part");
    std::string kind_ = Value("kind", "move");
    Curve ease_ = Value("ease", Curve());
};
REGISTER_COMPONENT(GalleryExposures);

// Freezes its animator, of either kind, at one moment.
class GalleryPose : public Component {
public:
    void OnStart() override {
        if (const auto animator = GetObject().Get<Animator>()) {
            animator->SetFloat("Zoom", zoom_);
            animator->speed = 0;
            animator->Play(state_, -1, progress_);
        } else {
            GetObject().Get<UIAnimator>()->PlayFromTo(progress_, progress_);
        }
    }

private:
    std::string state_ = Value("state", "");
    float progress_ = Value("progress", 0.f);
    float zoom_ = Value("zoom", 0.f);
};
REGISTER_COMPONENT(GalleryPose);

class GalleryRows : public Component, public ListSource {
public:
    int GetNumberOfCells(RecyclingList&) override { return 60; }
    float GetCellViewSize(RecyclingList&, int index) override { return index % 3 == 0 ? 180.f : 120.f; }
    Ref<Object> GetCellView(RecyclingList& list, int index, int) override {
        Object& cell = list.TakeCell(*row_);
        cell.SetActive(true);
        cell.Find<Label>("Text")->SetText(Format("Row {0}", index));
        return &cell;
    }
    void OnStart() override {
        const auto list = GetObject().Get<RecyclingList>();
        list->SetSource(this);
        list->ReloadData();
    }

private:
    Ref<Object> row_ = Bind("Row");
};
REGISTER_COMPONENT(GalleryRows);

class GalleryCell : public Cell<int> {
public:
    void UpdateContent(const int& item) override { text_->SetText(ToText(item)); }

protected:
    Ref<Label> text_ = Bind("Text");
};
REGISTER_COMPONENT(GalleryCell);

// Grows towards the middle of the view.
class GalleryWheelCell : public GalleryCell {
public:
    void UpdatePosition(float position) override {
        GalleryCell::UpdatePosition(position);
        const float aside = std::min(std::abs(position - 0.5f) * 2, 1.f);
        GetRect().SetLocalScale(1.2f - 0.6f * aside);
        GetObject().Get<Group>()->alpha = 1 - 0.7f * aside;
    }
};
REGISTER_COMPONENT(GalleryWheelCell);

template <class List>
class Numbered : public List {
public:
    void OnStart() override {
        std::vector<int> items;
        for (int i = 1; i <= 40; ++i) items.push_back(i);
        List::UpdateContents(items);
    }
};
class GalleryWheel : public Numbered<ListView<int>> {};
class GalleryGrid : public Numbered<GridView<int>> {};
class GalleryColumn : public Numbered<ScrollListView<int>> {};
REGISTER_COMPONENT(GalleryWheel);
REGISTER_COMPONENT(GalleryGrid);
REGISTER_COMPONENT(GalleryColumn);

}  // namespace
}  // namespace engine
