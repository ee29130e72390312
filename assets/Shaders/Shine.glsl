uniform float _Alpha;
uniform float _ShineOffset;

// A slanted band of light crosses the picture while the offset runs from 0 to 1.
vec4 Shade() {
    vec4 color = Tint(Texel(vec2(0.0)));
    float band = place.x + 0.35 * place.y - mix(-0.3, 1.65, _ShineOffset);
    float light = 0.7 * exp(-band * band * 60.0) * color.a;
    return vec4(min(color.rgb + light, vec3(color.a)), color.a) * clamp(_Alpha, 0.0, 1.0);
}
