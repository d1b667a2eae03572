// Moves the surface outwards in the picture's plane only: the mesh is drawn without culling, and a hull that grew towards
// the viewer would cover the body.
uniform float OutlineWidth, OutlineDepthScale, OutlineOffsetY, OutlineOffsetZ;
// The way from the mesh to its parent, to which the transform belongs.
uniform vec4 WorldMatrix[3];

void main() {
    vec4 point = vec4(dot(WorldMatrix[0], a_position), dot(WorldMatrix[1], a_position), dot(WorldMatrix[2], a_position), 1.0);
    vec4 along = vec4(a_normal, 0.0);
    vec3 normal = vec3(dot(WorldMatrix[0], along), dot(WorldMatrix[1], along), dot(WorldMatrix[2], along));
    vec4 place = u_modelView * point;
    place.y += OutlineOffsetY;
    place.z -= OutlineOffsetZ;
    gl_Position = u_projection * place;
    vec2 direction = (u_modelView * vec4(normal, 0.0)).xy;
    float size = length(direction);
    // Half the picture's height is 1; its width counts in proportion.
    vec2 unit = vec2(u_projection[0][0] / u_projection[1][1], 1.0) * gl_Position.w;
    if (size > 0.0001) gl_Position.xy += direction / size * unit * OutlineWidth * OutlineDepthScale;
}
