// Two layers of the picture that wander against each other, and a shine where the water is seen flat. The material's
// scrolling is its clock.
varying vec2 v_texCoord;
varying vec3 v_toEye;
varying float v_distance;

#ifndef FOG_MODE
#define FOG_MODE 0
#endif
// 1: even; 2: bent by the power.
uniform float u_fogStart, u_fogEnd, u_fogPower;
uniform vec3 u_fogColor;

vec4 withFog(vec4 color, float distance) {
#if FOG_MODE == 0
    return color;
#else
    float part = u_fogEnd > u_fogStart ? clamp((distance - u_fogStart) / (u_fogEnd - u_fogStart), 0.0, 1.0) : 0.0;
#if FOG_MODE == 2
    part = pow(part, u_fogPower);
#endif
    return vec4(mix(color.rgb, u_fogColor * color.a, part), color.a);
#endif
}

void main() {
    vec4 first = texture2D(u_texture0, v_texCoord + u_uvOffset);
    vec4 second = texture2D(u_texture0, v_texCoord * 1.7 + vec2(0.37, 0.61) - u_uvOffset.yx);
    vec4 color = mix(first, second, 0.5);
    float flatness = 1.0 - abs(normalize(v_toEye).y);
    color.rgb += color.a * 0.25 * pow(flatness, 3.0);
    color *= vec4(u_tint.rgb * u_tint.a, u_tint.a);
    gl_FragColor = withFog(color, v_distance);
}
