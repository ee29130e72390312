uniform float _DarkAmount;
uniform float _EffectAmount;

// Darkens by the strength that has been reached, but never beyond the one that is aimed at.
vec4 Shade() {
    float dark = clamp(min(_DarkAmount, _EffectAmount), 0.0, 1.0);
    return vec4(0.0, 0.0, 0.0, dark * Tint(Texel(vec2(0.0))).a);
}
