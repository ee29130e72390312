uniform float _Pos1;
uniform float _Pos2;

float Stroke(vec2 from, vec2 to, float grown) {
    vec2 along = to - from;
    float t = clamp(dot(place - from, along) / dot(along, along), 0.0, max(grown, 0.0001));
    float away = distance(place, from + along * t);
    float soft = fwidth(place.x) + 0.001;
    return grown <= 0.0 ? 0.0 : 1.0 - smoothstep(0.07 - soft, 0.07 + soft, away);
}

// The short stroke appears first, then the long one.
vec4 Shade() {
    float shape = max(Stroke(vec2(0.2, 0.5), vec2(0.42, 0.28), clamp(_Pos1, 0.0, 1.0)),
                      Stroke(vec2(0.42, 0.28), vec2(0.82, 0.74), clamp(_Pos2, 0.0, 1.0)));
    return Tint(vec4(shape));
}
