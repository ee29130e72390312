uniform float _GlowAmount;

vec4 Shade() {
    vec4 color = Tint(Texel(vec2(0.0)));
    float light = _GlowAmount * (0.35 + 0.65 * smoothstep(0.0, 0.5, place.y) * smoothstep(1.0, 0.5, place.y));
    return vec4(min(color.rgb + light * 0.6 * color.a, vec3(color.a)), color.a);
}
