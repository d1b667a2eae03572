uniform vec3 OutLineColor;
uniform float Opacity;
varying float v_facing;

void main() {
    if (v_facing > 0.0) discard;
    gl_FragColor = vec4(OutLineColor, Opacity);
}
