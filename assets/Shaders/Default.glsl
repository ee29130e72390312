vec4 Shade() { return Tint(Texel(vec2(0.0))); }
