// A background's mesh: up to three pictures laid on each other, then the fog. BLEND_TEX2 and BLEND_TEX3 name one of the
// functions below. All colours are multiplied by their opacity.
varying vec2 v_texCoord, v_texCoord1, v_texCoord2;
varying vec4 v_color;
varying float v_distance;

vec4 texModulate(vec4 base, vec4 top) {
    return base * top;
}

vec4 texAdditive(vec4 base, vec4 top) {
    return vec4(base.rgb + top.rgb * base.a, base.a);
}

vec4 texSubtract(vec4 base, vec4 top) {
    return vec4(max(base.rgb - top.rgb * base.a, 0.0), base.a);
}

// The base's hue with the brightness of the top.
vec4 texLuminosity(vec4 base, vec4 top) {
    vec3 weights = vec3(0.3, 0.59, 0.11);
    return vec4(clamp(base.rgb + dot(top.rgb * base.a - base.rgb, weights), 0.0, base.a), base.a);
}

vec4 texOver(vec4 base, vec4 top) {
    return top + base * (1.0 - top.a);
}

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
    vec4 color = texture2D(u_texture0, v_texCoord);
#ifdef BLEND_TEX2
    color = BLEND_TEX2(color, texture2D(u_texture1, v_texCoord1));
#endif
#ifdef BLEND_TEX3
    color = BLEND_TEX3(color, texture2D(u_texture2, v_texCoord2));
#endif
    color *= v_color * vec4(u_tint.rgb * u_tint.a, u_tint.a);
    gl_FragColor = withFog(color, v_distance);
}
