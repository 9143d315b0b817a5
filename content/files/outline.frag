// Draws a rim around a figure: where the picture is empty but has something in one of the directions nearby. As on a
// sticker, it is white with no more than a touch of the colour.
precision mediump float;
uniform sampler2D u_texture;
uniform vec2 u_texel;
uniform vec4 u_outlineColor;
uniform float u_radius;  // 0.003 is a rim of four points, however large the picture's sheet
uniform int u_knockout;  // 1: the rim alone
uniform int u_quality;   // directions to look in
varying vec4 v_color;
varying highp vec2 v_texCoord;

void main() {
    vec4 color = texture2D(u_texture, v_texCoord) * v_color;
    float near = 0.0;
    for (int i = 0; i < 16; ++i) {
        if (i >= u_quality) break;
        float angle = 6.2831853 * float(i) / float(u_quality);
        vec2 way = vec2(cos(angle), sin(angle)) * u_radius * 1333.0 * u_texel;
        near = max(near, texture2D(u_texture, v_texCoord + way).a);
    }
    vec3 tone = mix(vec3(1.0), u_outlineColor.rgb, 0.1);
    vec4 rim = vec4(tone, 1.0) * u_outlineColor.a * near * v_color.a * (1.0 - color.a);
    gl_FragColor = u_knockout == 1 ? rim : color + rim;
}
