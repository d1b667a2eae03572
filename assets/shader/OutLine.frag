uniform vec3 OutLineColor;
uniform float Opacity;

void main() {
    gl_FragColor = vec4(OutLineColor, Opacity);
}
