// The picture's shape in the sprite's colour.
varying vec4 v_color;
varying vec2 v_texCoord;

void main() {
    gl_FragColor = v_color * texture2D(u_texture0, v_texCoord).a;
}
