#include "engine/render/shader_program.h"

#include <epoxy/gl.h>

#include "engine/core/log.h"
#include "engine/data/files.h"

namespace engine {
namespace {

constexpr const char* kVertex = R"(#version 300 es
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 texturePlace;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 localPlace;
layout(location = 4) in vec2 maskPlace;
layout(location = 5) in vec2 layers;
uniform vec2 view;
out highp vec3 pictureAt;
out highp vec3 maskAt;
out highp vec2 place;
out mediump vec4 tint;
void main() {
    pictureAt = vec3(texturePlace, layers.x);
    maskAt = vec3(maskPlace, layers.y);
    place = localPlace;
    tint = color;
    gl_Position = vec4(position / view * 2.0 - 1.0, 0.0, 1.0);
}
)";

// The common part of all shaders. Each shader file defines Shade(), which returns a colour with premultiplied
// alpha.
constexpr const char* kCommon = R"(
precision highp float;
uniform highp sampler2DArray pictures;
uniform highp sampler2DArray masks;
in highp vec3 pictureAt;
in highp vec3 maskAt;
in highp vec2 place;  // in the graphic's rectangle, from (0, 0), lower left, to (1, 1)
in mediump vec4 tint;
out vec4 result;

// Returns the picture's colour, or that of a texel at a distance.
vec4 Texel(vec2 away) {
    return texture(pictures, pictureAt + vec3(away / vec2(textureSize(pictures, 0).xy), 0.0));
}
// Applies the graphic's colour. Factors above 1 are clamped afterwards; a negative alpha adds light.
vec4 Tint(vec4 texel) {
    return vec4(min(texel.rgb * tint.rgb, vec3(texel.a)) * abs(tint.a), texel.a * max(tint.a, 0.0));
}
)";

constexpr const char* kDefault = "vec4 Shade() { return Tint(texture(pictures, pictureAt)); }\n";

constexpr const char* kMain = R"(
void main() {
    result = Shade();
#ifdef MASKED
    result *= texture(masks, maskAt).a;
#endif
}
)";

unsigned Compile(unsigned kind, const std::string& source) {
    const unsigned shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (compiled) return shader;
    std::string reason(2000, '\0');
    GLsizei length = 0;
    glGetShaderInfoLog(shader, static_cast<GLsizei>(reason.size()), &length, reason.data());
    reason.resize(static_cast<std::size_t>(length));
    glDeleteShader(shader);
    throw std::runtime_error(reason);
}

unsigned Link(const std::string& body, bool masked) {
    const std::string version = masked ? "#version 300 es\n#define MASKED\n" : "#version 300 es\n";
    const unsigned vertex = Compile(GL_VERTEX_SHADER, kVertex);
    const unsigned fragment = Compile(GL_FRAGMENT_SHADER, version + kCommon + body + kMain);
    const unsigned program = glCreateProgram();
    glAttachShader(program, vertex);
    glAttachShader(program, fragment);
    glLinkProgram(program);
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    GLint linked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    if (!linked) throw std::runtime_error("does not link");
    return program;
}

}  // namespace

ShaderProgram::ShaderProgram(const std::string& shader, bool masked) {
    try {
        name_ = Link(shader.empty() ? kDefault : ReadFile(Material::ShaderFile(shader)), masked);
    } catch (const std::exception& error) {
        log::Error("shader {}: {}", shader, error.what());
        name_ = Link(kDefault, masked);
    }
    view_ = glGetUniformLocation(name_, "view");
    glUseProgram(name_);
    glUniform1i(glGetUniformLocation(name_, "pictures"), 0);
    glUniform1i(glGetUniformLocation(name_, "masks"), 1);

    GLint count = 0;
    glGetProgramiv(name_, GL_ACTIVE_UNIFORMS, &count);
    for (GLint i = 0; i < count; ++i) {
        char name[100];
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(name_, static_cast<unsigned>(i), sizeof(name), nullptr, &size, &type, name);
        if (type != GL_FLOAT && type != GL_FLOAT_VEC4) continue;
        const auto property = static_cast<std::size_t>(Material::PropertyId(name));
        if (property >= properties_.size()) properties_.resize(property + 1);
        properties_[property] = {glGetUniformLocation(name_, name), type == GL_FLOAT};
    }
}

void ShaderProgram::Use(Vec2 view, const Material* material) {
    glUseProgram(name_);
    glUniform2f(view_, view.x, view.y);
    if (!material) return;
    // Also resets properties that this material has never set, since the previous material may have done so.
    for (std::size_t i = 0; i < properties_.size(); ++i) {
        const Uniform& uniform = properties_[i];
        if (uniform.location < 0) continue;
        const auto found = material->Values().find(static_cast<int>(i));
        const Color value = found == material->Values().end() ? Color(0) : found->second;
        if (uniform.isNumber) {
            glUniform1f(uniform.location, value.r);
        } else {
            glUniform4f(uniform.location, value.r, value.g, value.b, value.a);
        }
    }
}

}  // namespace engine
