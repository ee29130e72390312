// Stencil values are written only where the picture covers something.
vec4 Shade() {
    vec4 color = Tint(Texel(vec2(0.0)));
    if (color.a < 0.004) discard;
    return color;
}
