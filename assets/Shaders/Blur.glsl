uniform float _Blend;

vec4 Shade() {
    vec4 sum = vec4(0.0);
    for (int y = -2; y <= 2; ++y) {
        for (int x = -2; x <= 2; ++x) sum += Texel(vec2(x, y) * 3.0 * _Blend);
    }
    return Tint(sum / 25.0);
}
