// As OutLine.vert, for meshes with bones.
uniform float OutlineWidth, OutlineDepthScale, OutlineOffsetY, OutlineOffsetZ;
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

// Above 0 where the surface faces the viewer.
varying float v_facing;

void main() {
    vec4 point = vec4(posed(a_position), 1.0);
    vec3 normal = posed(vec4(a_normal, 0.0));
    vec3 outward = (u_modelView * vec4(normal, 0.0)).xyz;
    vec4 place = u_modelView * point;
    v_facing = u_projection[3][3] == 0.0 ? dot(outward, -place.xyz) : outward.z;
    place.y += OutlineOffsetY;
    place.z -= OutlineOffsetZ;
    gl_Position = u_projection * place;
    float size = length(outward.xy);
    // The width is a part of the picture's height, which spans 2.
    vec2 unit = vec2(u_projection[0][0] / u_projection[1][1], 1.0) * 2.0 * gl_Position.w;
    if (size > 0.0001) gl_Position.xy += outward.xy / size * unit * OutlineWidth * OutlineDepthScale;
}
