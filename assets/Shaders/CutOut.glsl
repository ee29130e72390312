// Invisible; marks the picture's shape in the stencil for what is drawn later.
vec4 Shade() {
    if (Texel(vec2(0.0)).a < 0.5) discard;
    return vec4(0.0);
}
