#include "engine/draw/Canvas.h"
#include "engine/draw/Renderer.h"
#include "engine/world/Node3D.h"
#include <GLES2/gl2.h>
#include <algorithm>
#include <cstddef>
#include <vector>

namespace engine {

namespace {

constexpr const char* vertexShader = R"(
attribute vec3 a_position;
attribute vec3 a_normal;
attribute vec2 a_texCoord;
uniform mat3 u_axes;
uniform vec3 u_origin;
uniform mat3 u_worldToClip;
uniform vec3 u_eye;
uniform mat3 u_texels;
varying vec3 v_normal;
varying highp vec3 v_place, v_toEye;
varying float v_facing;
varying vec2 v_texCoord, v_ground;
void main() {
    const float near = 0.02, far = 4.0;
    vec3 place = u_axes * a_position + u_origin;
    float distance = 1.0 - place.z / u_eye.z;
    float depth = (distance * (far + near) - 2.0 * far * near) / (far - near);
    gl_Position = vec4((u_worldToClip * vec3(place.xy, 1.0)).xy, depth, distance);
    v_normal = u_axes * a_normal;
    v_place = a_position;
    v_toEye = (u_eye - place) * u_axes;
    v_facing = dot(a_normal, normalize(v_toEye));
    v_texCoord = (u_texels * vec3(a_texCoord, 1.0)).xy;
    v_ground = (u_texels * vec3(0.05, 0.05, 1.0)).xy;
})";

// Soft lighting: it wraps around the edges, and lights that add up to more than white do not clip. The outline fades
// over one pixel.
constexpr const char* fragmentShader = R"(
#ifdef GL_OES_standard_derivatives
#extension GL_OES_standard_derivatives : enable
#endif
precision mediump float;
uniform sampler2D u_texture;
uniform vec3 u_toLight;
uniform vec3 u_light;
uniform vec3 u_ambient;
uniform vec3 u_tint;
uniform float u_opacity;
varying vec3 v_normal;
varying highp vec3 v_place, v_toEye;
varying float v_facing;
varying highp vec2 v_texCoord, v_ground;

// A rounded cube is a smaller one with sharp edges in a thick skin. How far outside the sharp one does the ray to the
// eye pass, on that side?
const highp float skin = 0.13, sharp = 0.5 - skin;
highp float past(highp vec3 side) {
    side /= max(length(side), 0.001);
    return abs(dot(v_place, side)) - sharp * dot(abs(side), vec3(1.0));
}

// How deep the pixel lies inside the rounded outline: that of the sharp cube, its sides and corners, plus the skin.
highp float depthInOutline() {
    highp vec3 ray = normalize(v_toEye), fromCorner = v_place - sharp * sign(v_place);
    highp float x = past(cross(ray, vec3(1.0, 0.0, 0.0)));
    highp float y = past(cross(ray, vec3(0.0, 1.0, 0.0)));
    highp float z = past(cross(ray, vec3(0.0, 0.0, 1.0)));
    return skin - max(max(x, y), max(z, past(fromCorner - ray * dot(fromCorner, ray))));
}

void main() {
    // The dots of a face that is nearly turned away would flicker along its last pixels.
    float seen = clamp(v_facing * 12.0 - 0.25, 0.0, 1.0);
    vec4 paint = mix(texture2D(u_texture, v_ground), texture2D(u_texture, v_texCoord), seen);
    float lit = 0.5 + 0.5 * dot(normalize(v_normal), u_toLight);
    vec3 light = (u_ambient + u_light * lit) / max(u_ambient + u_light, 1.0);
    float opacity = u_opacity;
#ifdef GL_OES_standard_derivatives
    highp float depth = depthInOutline();
    opacity *= clamp(depth / max(fwidth(depth), 0.0001), 0.0, 1.0);
#endif
    gl_FragColor = vec4(paint.rgb * u_tint * light, paint.a) * opacity;
})";

struct Corner {
    Vec3 position, normal;
    Vec2 texel;
};

// The GL mesh that all cubes share, with an edge of 1.
struct Mesh {
    static constexpr float radius = 0.13f;  // of the rounded edges, as the `skin` above
    static constexpr int bends = 7;         // flat strips between a face and the middle of its edge
    static constexpr int side = 2 * (bends + 1);
    static constexpr int indicesPerFace = 6 * (side - 1) * (side - 1);

    GLName program, corners, indices;
    Mesh();

private:
    // The axes of a face: to its right and up it, seen from outside.
    struct Face {
        Vec3 outwards, right, up;
    };
    static constexpr Face faces[] = {
        {{1, 0, 0}, {0, 0, -1}, {0, 1, 0}}, {{-1, 0, 0}, {0, 0, 1}, {0, 1, 0}}, {{0, 1, 0}, {1, 0, 0}, {0, 0, -1}},
        {{0, -1, 0}, {1, 0, 0}, {0, 0, 1}}, {{0, 0, 1}, {1, 0, 0}, {0, 1, 0}},  {{0, 0, -1}, {-1, 0, 0}, {0, 1, 0}},
    };
    static float line(int number);
    static Corner corner(const Face& face, float x, float y);
};

// Where a line of the face's grid runs, from -0.5 to 0.5. The lines are denser along the rounded edges.
float Mesh::line(int number) {
    if (number < side / 2) return -line(side - 1 - number);
    float angle = static_cast<float>((number - side / 2) * M_PI_4 / bends);
    return 0.5f - radius + radius * std::tan(angle);
}

// Maps a point on the sharp cube to the rounded one.
Corner Mesh::corner(const Face& face, float x, float y) {
    auto inner = [](float f) { return std::clamp(f, radius - 0.5f, 0.5f - radius); };
    Vec3 sharp = face.outwards * 0.5f + face.right * x + face.up * y;
    Vec3 centre{inner(sharp.x), inner(sharp.y), inner(sharp.z)};
    Vec3 normal = (sharp - centre) * (1 / (sharp - centre).length());
    return {centre + normal * radius, normal, {x + 0.5f, y + 0.5f}};
}

Mesh::Mesh() {
    program = linkProgram(vertexShader, fragmentShader, "for cubes");
    std::vector<Corner> grid;
    std::vector<std::uint16_t> triangles;
    for (const Face& face : faces)
        for (int y = 0; y < side; ++y)
            for (int x = 0; x < side; ++x) {
                auto here = static_cast<std::uint16_t>(grid.size());
                grid.push_back(corner(face, line(x), line(y)));
                if (x + 1 == side || y + 1 == side) continue;
                for (int other : {0, 1, side + 1, 0, side + 1, side})
                    triangles.push_back(static_cast<std::uint16_t>(here + other));
            }
    auto upload = [](GLenum target, const auto& items) {
        GLName buffer;
        buffer.make(glGenBuffers);
        glBindBuffer(target, buffer);
        glBufferData(target, static_cast<GLsizeiptr>(items.size() * sizeof items[0]), items.data(), GL_STATIC_DRAW);
        return buffer;
    };
    corners = upload(GL_ARRAY_BUFFER, grid);
    indices = upload(GL_ELEMENT_ARRAY_BUFFER, triangles);
}

using Matrix3 = std::array<float, 9>;  // column by column

Matrix3 flat(const Transform& t) { return {t.a, t.b, 0, t.c, t.d, 0, t.tx, t.ty, 1}; }

Matrix3 columns(const Rotation& axes, float scale) {
    Matrix3 matrix;
    for (std::size_t i = 0; i < 3; ++i) {
        Vec3 axis = axes.axes[i] * scale;
        matrix[i * 3] = axis.x;
        matrix[i * 3 + 1] = axis.y;
        matrix[i * 3 + 2] = axis.z;
    }
    return matrix;
}

}  // namespace

void Cube::draw(Canvas& canvas, const Transform&, Color tint) {
    _tint = tint;
    if (tint.a > 0) canvas.solid(this);
}

void Cube::draw3D(const Transform& worldToClip) const {
    static Mesh mesh;
    if (!mesh.corners) mesh = Mesh();
    glUseProgram(mesh.program);
    glBindBuffer(GL_ARRAY_BUFFER, mesh.corners);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, mesh.indices);
    auto attribute = [](const char* name, int size, std::size_t offset) {
        auto index = static_cast<unsigned>(glGetAttribLocation(mesh.program, name));
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, size, GL_FLOAT, false, sizeof(Corner), reinterpret_cast<void*>(offset));
    };
    attribute("a_position", 3, offsetof(Corner, position));
    attribute("a_normal", 3, offsetof(Corner, normal));
    attribute("a_texCoord", 2, offsetof(Corner, texel));

    auto uniform = [](const char* name) { return glGetUniformLocation(mesh.program, name); };
    auto set = [&](const char* name, Vec3 v) { glUniform3f(uniform(name), v.x, v.y, v.z); };
    auto setMatrix = [&](const char* name, const Matrix3& m) { glUniformMatrix3fv(uniform(name), 1, false, m.data()); };
    auto light = [](Color c) { return Vec3{c.r / 255.f, c.g / 255.f, c.b / 255.f}; };
    Lights lights = lightsInWorld();
    // The camera has a vertical field of view of 60 degrees.
    float viewHeight = 2 / std::hypot(worldToClip.c, worldToClip.d);
    Vec2 middle = worldToClip.inverse().apply(Vec2{});
    set("u_eye", {middle.x, middle.y, viewHeight / 2 * std::sqrt(3.f)});
    setMatrix("u_axes", columns(placement().axes, _edge));
    set("u_origin", placement().origin);
    setMatrix("u_worldToClip", flat(worldToClip));
    set("u_toLight", lights.direction * (-1 / lights.direction.length()));
    set("u_light", light(lights.color));
    set("u_ambient", light(lights.ambient));
    set("u_tint", light(_tint));
    glUniform1f(uniform("u_opacity"), _tint.a / 255.f);

    glEnable(GL_CULL_FACE);
    bool isMirrored = worldToClip.a * worldToClip.d < worldToClip.b * worldToClip.c;
    glFrontFace(isMirrored ? GL_CW : GL_CCW);
    for (std::size_t face = 0; face < _faces.size(); ++face) {
        if (!_faces[face]) continue;
        auto corners = _faces[face].texels();
        Vec2 right = corners[1] - corners[0], up = corners[3] - corners[0];
        setMatrix("u_texels", flat({right.x, right.y, up.x, up.y, corners[0].x, corners[0].y}));
        glBindTexture(GL_TEXTURE_2D, _faces[face].texture->glName());
        glDrawElements(GL_TRIANGLES, Mesh::indicesPerFace, GL_UNSIGNED_SHORT,
                       reinterpret_cast<void*>(face * Mesh::indicesPerFace * sizeof(std::uint16_t)));
    }
}

}  // namespace engine
