// Takes the colours out of a picture and tints what is left.
precision mediump float;
uniform sampler2D u_texture;
uniform vec4 rgba;
varying vec4 v_color;
varying highp vec2 v_texCoord;

void main() {
    vec4 color = texture2D(u_texture, v_texCoord) * v_color;
    float gray = dot(color.rgb, vec3(0.299, 0.587, 0.114));
    gl_FragColor = vec4(gray * rgba.rgb, color.a) * rgba.a;
}
