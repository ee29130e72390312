#include "engine/anim/animation_clip.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

namespace engine {
namespace {

Curve ReadCurve(const Json& json) {
    if (json.is_string()) {
        Curve curve;
        FromText(json.get<std::string>(), curve);
        return curve;
    }
    const float value = json.is_boolean() ? (json.get<bool>() ? 1.f : 0.f) : json.get<float>();
    return Curve({{0, value, 0, 0}});
}

}  // namespace

AnimationClip::AnimationClip(const Json& json)
    : length(json.value("length", 0.f)), loops(json.value("loop", false)) {
    if (json.contains("tracks")) {
        for (const auto& [path, properties] : json.at("tracks").items()) {
            for (const auto& [property, curve] : properties.items()) {
                tracks.push_back({path, property, ReadCurve(curve)});
                if (!json.contains("length")) length = std::max(length, tracks.back().curve.Length());
            }
        }
    }
    if (json.contains("calls")) {
        for (const Json& call : json.at("calls")) {
            const auto operation = call.at(1).get<std::string>();
            const std::size_t dot = operation.find('.');
            if (dot == std::string::npos) throw std::runtime_error("a call needs \"Component.Operation\"");
            calls.push_back({call.at(0).get<float>(), operation.substr(0, dot), operation.substr(dot + 1),
                             call.size() > 2 ? call.at(2).get<std::string>() : ""});
        }
        std::ranges::stable_sort(calls, {}, &Call::time);
    }
}

std::shared_ptr<const AnimationClip> AssetReader<AnimationClip>::Read(const std::string&,
                                                                      const std::filesystem::path& file) {
    return std::make_shared<AnimationClip>(ReadJson(file));
}

void FromText(std::string_view path, std::shared_ptr<const AnimationClip>& clip) {
    clip = Resources::Get().Load<AnimationClip>(path);
    if (!clip) throw std::runtime_error(fmt::format("there is no animation clip \"{}\"", path));
}

}  // namespace engine
