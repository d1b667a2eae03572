// Which of the two sets of coordinates each picture takes: 0 or 1.
uniform vec3 u_uvSets;
varying vec2 v_texCoord, v_texCoord1, v_texCoord2;
varying vec4 v_color;
varying float v_distance;

void main() {
    gl_Position = u_mvp * a_position;
    v_distance = length((u_modelView * a_position).xyz);
    // Only the lowest picture scrolls; light maps stay.
    v_texCoord = mix(a_texCoord, a_texCoord1, u_uvSets.x) + u_uvOffset;
    v_texCoord1 = mix(a_texCoord, a_texCoord1, u_uvSets.y);
    v_texCoord2 = mix(a_texCoord, a_texCoord1, u_uvSets.z);
    v_color = vec4(1.0);
#ifdef WITH_VCOLOR
    v_color = vec4(a_color.rgb * a_color.a, a_color.a);
#endif
#ifdef WITH_NORMAL
    vec3 normal = normalize((u_model * vec4(a_normal, 0.0)).xyz);
    v_color.rgb *= min(u_ambient + u_directional * max(dot(normal, u_lightDirection), 0.0), 1.0);
#endif
}
