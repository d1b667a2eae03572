// A picture that repeats and wanders inside the sprite.
uniform vec2 uvOffset;
uniform vec2 uvScale;
varying vec4 v_color;
varying vec2 v_texCoord;

void main() {
    gl_FragColor = v_color * texture2D(u_texture0, v_texCoord * uvScale + uvOffset);
}
