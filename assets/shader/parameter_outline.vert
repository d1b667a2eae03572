varying vec4 v_color;

void main() {
    gl_Position = u_mvp * a_position;
    v_color = a_color;
}
