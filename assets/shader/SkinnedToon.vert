uniform vec4 u_matrixPalette[180];

vec3 posed(vec4 point) {
    vec3 sum = vec3(0.0);
    for (int i = 0; i < 4; ++i) {
        int row = int(a_joints[i] + 0.5) * 3;
        sum += a_weights[i] * vec3(dot(u_matrixPalette[row], point), dot(u_matrixPalette[row + 1], point),
                                   dot(u_matrixPalette[row + 2], point));
    }
    return sum;
}

varying vec2 v_texCoord;
varying vec3 v_normal;
varying vec3 v_toEye;

void main() {
    vec4 point = vec4(posed(a_position), 1.0);
    gl_Position = u_mvp * point;
    v_texCoord = a_texCoord + u_uvOffset;
    v_normal = (u_model * vec4(posed(vec4(a_normal, 0.0)), 0.0)).xyz;
    v_toEye = u_cameraPosition - (u_model * point).xyz;
}
