uniform float _DarkAmount;
uniform float _EffectAmount;

// `_EffectAmount` fades to its new value. `_DarkAmount` is the upper limit.
vec4 Shade() {
    float dark = clamp(min(_DarkAmount, _EffectAmount), 0.0, 1.0);
    return vec4(0.0, 0.0, 0.0, dark * Tint(Texel(vec2(0.0))).a);
}
