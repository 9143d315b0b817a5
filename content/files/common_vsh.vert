// Places a picture as usual; what is special is done by the fragment shader beside it.
attribute vec2 a_position;
attribute vec4 a_color;
attribute vec2 a_texCoord;
uniform mat3 u_camera;
varying vec4 v_color;
varying vec2 v_texCoord;

void main() {
    gl_Position = vec4((u_camera * vec3(a_position, 1.0)).xy, 0.0, 1.0);
    v_color = a_color;
    v_texCoord = a_texCoord;
}
