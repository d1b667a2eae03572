varying vec2 v_texCoord;
varying vec3 v_toEye;
varying float v_distance;

void main() {
    gl_Position = u_mvp * a_position;
    v_distance = length((u_modelView * a_position).xyz);
    v_texCoord = a_texCoord;
    v_toEye = u_cameraPosition - (u_model * a_position).xyz;
}
