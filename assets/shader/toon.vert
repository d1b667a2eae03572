varying vec2 v_texCoord;
varying vec3 v_normal;
varying vec3 v_toEye;

void main() {
    vec4 place = u_model * a_position;
    gl_Position = u_mvp * a_position;
    v_texCoord = a_texCoord + u_uvOffset;
    v_normal = (u_model * vec4(a_normal, 0.0)).xyz;
    v_toEye = u_cameraPosition - place.xyz;
}
