uniform vec4 _ColorHDR;

vec4 Shade() {
    vec4 color = Tint(Texel(vec2(0.0)));
    return vec4(min(color.rgb * _ColorHDR.rgb, vec3(color.a)), color.a);
}
