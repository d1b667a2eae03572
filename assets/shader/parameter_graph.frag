// A slice of a radar chart: the first colour in the middle, the second at the far edge. The corners are window pixels,
// the chart's middle first.
uniform vec2 u_Pos1, u_Pos2, u_Pos3;
uniform vec4 u_InnerColor1, u_InnerColor2;

void main() {
    vec2 edge = u_Pos3 - u_Pos2;
    vec2 across = vec2(-edge.y, edge.x);
    float whole = dot(u_Pos2 - u_Pos1, across);
    float part = whole == 0.0 ? 0.0 : dot(gl_FragCoord.xy - u_Pos1, across) / whole;
    gl_FragColor = mix(u_InnerColor1, u_InnerColor2, clamp(part, 0.0, 1.0));
}
