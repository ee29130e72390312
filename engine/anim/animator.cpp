#include "engine/anim/animator.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace engine {

REGISTER_COMPONENT(Animator);

namespace {

std::shared_ptr<const AnimationClip> ReadClip(const Json& json) {
    if (!json.is_string()) return std::make_shared<AnimationClip>(json);
    std::shared_ptr<const AnimationClip> clip;
    FromText(json.get<std::string>(), clip);
    return clip;
}

AnimatorStates::State ReadState(const std::string& name, const Json& json) {
    AnimatorStates::State state;
    state.name = name;
    if (json.is_object()) {
        state.speed = json.value("speed", 1.f);
        if (json.contains("blend")) state.blend = Animator::Id(json.at("blend").get<std::string>());
        if (json.contains("offset")) state.offset = Animator::Id(json.at("offset").get<std::string>());
    }
    if (state.blend) {
        for (const auto& [place, clip] : json.at("clips").items()) {
            state.clips.push_back({std::stof(place), ReadClip(clip)});
        }
        std::ranges::sort(state.clips, {}, &BoundClips::Placed::place);
    } else {
        state.clips.push_back(
            {0, ReadClip(json.is_object() && json.contains("clip") ? json.at("clip") : json)});
    }
    if (state.clips.empty()) throw std::runtime_error(fmt::format("the state \"{}\" has no clip", name));
    return state;
}

AnimatorStates::Layer ReadLayer(const Json& json) {
    AnimatorStates::Layer layer;
    for (const auto& [name, state] : json.at("states").items()) {
        layer.states.emplace(Animator::Id(name), ReadState(name, state));
    }
    if (json.contains("start")) {
        layer.start = Animator::Id(json.at("start").get<std::string>());
        if (!layer.states.contains(*layer.start)) throw std::runtime_error("there is no state to start with");
    }
    return layer;
}

}  // namespace

std::shared_ptr<const AnimatorStates> AssetReader<AnimatorStates>::Read(const std::string&,
                                                                        const std::filesystem::path& file) {
    const Json json = ReadJson(file);
    auto states = std::make_shared<AnimatorStates>();
    if (json.contains("states")) states->layers.push_back(ReadLayer(json));
    if (json.contains("layers")) {
        for (const Json& layer : json.at("layers")) states->layers.push_back(ReadLayer(layer));
    }
    return states;
}

void FromText(std::string_view path, std::shared_ptr<const AnimatorStates>& states) {
    states = Resources::Get().Load<AnimatorStates>(path);
    if (!states) throw std::runtime_error(fmt::format("there are no animator states \"{}\"", path));
}

int Animator::Id(std::string_view name) {
    std::uint32_t hash = 2166136261;  // FNV-1a
    for (const char letter : name) hash = (hash ^ static_cast<unsigned char>(letter)) * 16777619;
    return static_cast<int>(hash);
}

void Animator::Play(int state, int layer, float progress) {
    if (!GetObject().IsActiveInHierarchy()) return;
    const std::size_t count = states_ ? states_->layers.size() : 0;
    playing_.resize(count);
    for (std::size_t i = 0; i < count; ++i) {
        if (layer >= 0 && static_cast<std::size_t>(layer) != i) continue;
        const auto& known = states_->layers[i].states;
        const auto found = known.find(state);
        if (found == known.end()) continue;
        Playing& playing = playing_[i];
        if (playing.id != state || !playing.state || playing.clips->IsStale()) {
            playing.clips = std::make_shared<BoundClips>(GetObject(), found->second.clips);
        }
        playing.id = state;
        playing.state = &found->second;
        playing.progress = progress;
        playing.called = progress > 0 ? progress : -1;
        playing.fresh = true;
        playing.serial = ++plays_;
        return;
    }
    if (std::ranges::find(reported_, state) != reported_.end()) return;
    reported_.push_back(state);
    log::Write(log::Level::Warning,
               fmt::format("the animator of \"{}\" has no state with the id {}", GetObject().Path(), state),
               this);
}

int Animator::CurrentState(int layer) const {
    const auto i = static_cast<std::size_t>(layer);
    return i < playing_.size() ? playing_[i].id : 0;
}

float Animator::Progress(int layer) const {
    const auto i = static_cast<std::size_t>(layer);
    return i < playing_.size() ? playing_[i].progress : 0;
}

float Animator::GetFloat(int parameter) const {
    const auto found = parameters_.find(parameter);
    return found == parameters_.end() ? 0 : found->second;
}

void Animator::OnShow() {
    if (!states_) return;
    playing_.resize(states_->layers.size());
    for (std::size_t i = 0; i < playing_.size(); ++i) {
        const auto& start = states_->layers[i].start;
        if (!playing_[i].state && start) Play(*start, static_cast<int>(i));
    }
    BeginAnimating();
}

void Animator::CopyFrom(const Component& source) {
    speed = static_cast<const Animator&>(source).speed;
    parameters_ = static_cast<const Animator&>(source).parameters_;
}

void Animator::Animate(float seconds) {
    if (!IsEnabled()) return;
    const Ref<Animator> self = this;
    for (std::size_t i = 0; self && i < playing_.size(); ++i) {
        if (playing_[i].state) Advance(i, seconds);
    }
}

void Animator::Advance(std::size_t layer, float seconds) {
    Playing& playing = playing_[layer];
    const AnimatorStates::State& state = *playing.state;
    const float blend = state.blend ? GetFloat(*state.blend) : 0;
    // Kept alive until the end, since a clip's changes and calls may start another one.
    const std::shared_ptr<const BoundClips> clips = playing.clips;
    const float length = clips->Length(blend);
    const bool loops = clips->Loops();

    const bool fresh = std::exchange(playing.fresh, false);
    const float pace = speed * state.speed;
    if (!fresh && length > 0) {
        playing.progress += seconds * pace / length;
        if (!loops) playing.progress = std::clamp(playing.progress, 0.f, 1.f);
    }
    float shown = playing.progress + (state.offset ? GetFloat(*state.offset) : 0);
    shown = loops ? shown - std::floor(shown) : std::clamp(shown, 0.f, 1.f);
    const unsigned serial = playing.serial;
    clips->Pose(shown, blend);

    if (pace <= 0) return;
    const Ref<Animator> self = this;
    const auto goesOn = [&] { return self && playing_[layer].serial == serial; };
    if (!goesOn()) return;
    const float before = std::exchange(playing.called, playing.progress), now = playing.progress;
    const float round = loops ? std::floor(now) : 0,
                roundBefore = loops ? std::floor(std::max(before, 0.f)) : 0;
    if (round > roundBefore) {
        clips->Call(before - roundBefore, 1, goesOn);
        if (goesOn()) clips->Call(-1, now - round, goesOn);
    } else {
        clips->Call(before - round, now - round, goesOn);
    }
}

}  // namespace engine
