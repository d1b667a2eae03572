// Moves the surface outwards in the picture's plane. Of this hull only the far side is drawn, so the body hides all but the
// rim. The normals tell the sides apart, not the GL culling, which callers leave off.
uniform float OutlineWidth, OutlineDepthScale, OutlineOffsetY, OutlineOffsetZ;
// The way from the mesh to its parent, to which the transform belongs.
uniform vec4 WorldMatrix[3];

// Above 0 where the surface faces the viewer.
varying float v_facing;

void main() {
    vec4 point = vec4(dot(WorldMatrix[0], a_position), dot(WorldMatrix[1], a_position), dot(WorldMatrix[2], a_position), 1.0);
    vec4 along = vec4(a_normal, 0.0);
    vec3 normal = vec3(dot(WorldMatrix[0], along), dot(WorldMatrix[1], along), dot(WorldMatrix[2], along));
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
