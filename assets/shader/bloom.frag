// What is brighter than the threshold, blurred.
uniform float blurSize, intensity;
uniform vec4 threshold;
varying vec2 v_texCoord;

vec3 bright(vec2 place) {
    return max(texture2D(u_texture0, place).rgb - threshold.rgb, 0.0);
}

void main() {
    vec3 sum = vec3(0.0);
    float weights = 0.0;
    for (int y = -3; y <= 3; ++y) {
        for (int x = -3; x <= 3; ++x) {
            vec2 step = vec2(x, y);
            float weight = exp(-dot(step, step) / 6.0);
            sum += bright(v_texCoord + step * blurSize) * weight;
            weights += weight;
        }
    }
    gl_FragColor = vec4(sum / weights * intensity, 1.0);
}
