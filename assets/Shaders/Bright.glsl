uniform vec4 _ColorHDR;

vec4 Shade() {
    vec4 texel = Texel(vec2(0.0));
    return Tint(vec4(min(texel.rgb * _ColorHDR.rgb, vec3(texel.a)), texel.a));
}
