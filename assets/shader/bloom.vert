// Upside down: the sprite that shows this picture is not flipped.
varying vec2 v_texCoord;

void main() {
    gl_Position = u_mvp * a_position;
    gl_Position.y = -gl_Position.y;
    v_texCoord = a_texCoord;
}
