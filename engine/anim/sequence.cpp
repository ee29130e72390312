#include <algorithm>

#include "engine/anim/tweens.h"

namespace engine {
namespace {

class CallRun final : public TweenRun {
public:
    CallRun() : TweenRun(TweenKind::Value, 0) {}

protected:
    void Show(double, bool) override {}
};

class SequenceRun final : public TweenRun {
public:
    SequenceRun() : TweenRun(TweenKind::Value, 0) {}

    void Insert(double at, std::shared_ptr<TweenRun> run) {
        Tweens::Get().Take(run);
        run->Postpone();
        last_ = at;
        end_ = std::max(end_, at + run->End());
        const auto place = std::ranges::upper_bound(parts_, at, {}, &Part::at);
        parts_.insert(place, {at, std::move(run)});
    }
    void AddPause(double seconds) { end_ += seconds; }

    double Length() const override { return end_; }
    // The start time for tweens added by Join.
    double LastStart() const { return last_; }
    void SetLastStart(double at) { last_ = at; }

    bool IsOrphaned() const override {
        if (HasTarget()) return TweenRun::IsOrphaned();
        const auto hasTarget = [](const Part& part) { return part.run->HasTarget(); };
        return std::ranges::any_of(parts_, hasTarget) && std::ranges::all_of(parts_, [&](const Part& part) {
                   return !hasTarget(part) || part.run->IsOrphaned();
               });
    }
    void Find(const TweenTarget& target, TweenKind kind,
              std::vector<std::shared_ptr<TweenRun>>& found) override {
        if (!IsRunning()) return;
        const std::size_t before = found.size();
        TweenRun::Find(target, kind, found);
        if (found.size() > before) return;  // the whole sequence was found
        for (const Part& part : parts_) part.run->Find(target, kind, found);
    }

protected:
    void Show(double time, bool withCalls) override {
        // Uses an index, since a callback may insert further parts.
        for (std::size_t i = 0; i < parts_.size() && IsRunning(); ++i) {
            const Part part = parts_[i];
            part.run->GoTo(time - part.at, withCalls);
        }
    }
    void OnKilled() override {
        for (const Part& part : parts_) part.run->Kill();
    }

private:
    struct Part {
        double at;
        std::shared_ptr<TweenRun> run;
    };

    std::vector<Part> parts_;
    double end_ = 0, last_ = 0;
};

SequenceRun& Of(const std::shared_ptr<TweenRun>& run) {
    return static_cast<SequenceRun&>(*run);
}

}  // namespace

Sequence::Sequence() : Tween(std::make_shared<SequenceRun>()) {
    Tweens::Get().Start(run_);
}

Sequence::Sequence(TweenTarget owner) : Sequence() {
    run_->SetTarget(owner);
}

Sequence& Sequence::Append(Tween tween) {
    return Insert(Length(), std::move(tween));
}

Sequence& Sequence::Join(Tween tween) {
    return Insert(static_cast<float>(Of(run_).LastStart()), std::move(tween));
}

Sequence& Sequence::Insert(float at, Tween tween) {
    if (tween.run_) Of(run_).Insert(at, std::move(tween.run_));
    return *this;
}

Sequence& Sequence::Pause(float seconds) {
    Of(run_).AddPause(seconds);
    return *this;
}

Sequence& Sequence::AddCall(Delegate<> callback) {
    auto call = std::make_shared<CallRun>();
    call->SetCallback(TweenRun::Moment::Complete, std::make_unique<Delegate<>>(std::move(callback)));
    const double last = Of(run_).LastStart();
    Of(run_).Insert(Of(run_).Length(), std::move(call));
    Of(run_).SetLastStart(last);
    return *this;
}

float Sequence::Length() const {
    return static_cast<float>(Of(run_).Length());
}

}  // namespace engine
