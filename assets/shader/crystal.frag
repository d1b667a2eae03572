// See-through in the middle, bright at the rim, with a band of light that wanders as the stone turns.
varying vec2 v_texCoord;
varying vec3 v_normal;
varying vec3 v_toEye;

void main() {
    vec4 color = texture2D(u_texture0, v_texCoord);
    vec3 normal = normalize(v_normal);
    float facing = abs(dot(normal, normalize(v_toEye)));
    float band = smoothstep(0.4, 0.55, facing) - smoothstep(0.55, 0.75, facing);
    float rim = pow(1.0 - facing, 2.0);
    float opacity = color.a * u_tint.a * mix(0.55, 1.0, max(rim, band));
    vec3 shown = color.rgb * (0.8 + 0.4 * max(dot(normal, u_lightDirection), 0.0)) + vec3(0.7) * band + vec3(0.5) * rim;
    gl_FragColor = vec4(shown * u_tint.rgb * opacity, opacity);
}
