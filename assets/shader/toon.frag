// Two tones: the first where the light falls, the second in the shade.
uniform float u_Rate[2];
uniform float u_Threshold;
uniform vec3 u_ToonColor[2];
varying vec2 v_texCoord;
varying vec3 v_normal;

void main() {
    vec4 color = texture2D(u_texture0, v_texCoord);
    vec3 light = u_directional * dot(normalize(v_normal), u_lightDirection);
    bool lit = max(light.r, max(light.g, light.b)) > u_Threshold;
    vec3 tone = lit ? mix(vec3(1.0), u_ToonColor[0], u_Rate[0]) : mix(vec3(1.0), u_ToonColor[1], u_Rate[1]);
    gl_FragColor = color * vec4(u_ambient * tone * u_tint.rgb * u_tint.a, u_tint.a);
}
