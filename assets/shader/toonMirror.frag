// Two tones as in toon.frag, and a band of light that wanders over the body as it turns.
uniform float u_Rate[2];
uniform float u_Threshold;
uniform vec3 u_ToonColor[2];
// Light that is added to all of it.
uniform float u_Glare;
varying vec2 v_texCoord;
varying vec3 v_normal;
varying vec3 v_toEye;

void main() {
    vec4 color = texture2D(u_texture0, v_texCoord);
    vec3 normal = normalize(v_normal);
    vec3 light = u_directional * dot(normal, u_lightDirection);
    bool lit = max(light.r, max(light.g, light.b)) > u_Threshold;
    vec3 tone = lit ? mix(vec3(1.0), u_ToonColor[0], u_Rate[0]) : mix(vec3(1.0), u_ToonColor[1], u_Rate[1]);
    float facing = dot(normal, normalize(v_toEye));
    float band = smoothstep(0.35, 0.5, facing) - smoothstep(0.5, 0.7, facing);
    vec3 shown = color.rgb * u_ambient * tone + vec3(0.35 * band + u_Glare) * color.a;
    gl_FragColor = vec4(shown * u_tint.rgb * u_tint.a, color.a * u_tint.a);
}
