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
uniform mat3 u_toTexture;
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
    v_texCoord = (u_toTexture * vec3(a_texCoord, 1.0)).xy;
    v_ground = (u_toTexture * vec3(0.05, 0.05, 1.0)).xy;
})";

// Draws a cube with rounded edges. Its outline on the screen fades out over one pixel, so that it looks smooth. The
// distance from the outline needs `highp` numbers: with `mediump` ones, the cube's corners had holes.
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

// The cube's edge is 1 long. A rounded cube is a smaller cube with sharp edges, inside a skin that is equally thick
// everywhere. `skin` is this thickness, and `sharp` is half the edge of the sharp cube.
const highp float skin = 0.13, sharp = 0.5 - skin;

// Removes the part of a vector that points to the eye, as nobody sees it on the screen.
highp vec3 project(highp vec3 vector, highp vec3 toEye) {
    return vector - toEye * dot(vector, toEye);
}

// Inside the rounded cube is a smaller one with sharp edges. Returns how far the pixel is outside of that one, measured
// along `direction`; below 0 if it is inside.
highp float distanceAlong(highp vec3 direction) {
    highp vec3 unit = direction / max(length(direction), 0.001);
    highp float fromMiddle = abs(dot(v_place, unit));
    highp float extent = sharp * dot(abs(unit), vec3(1.0));  // half the width of the sharp cube along `unit`
    return fromMiddle - extent;
}

// How far the pixel is inside the rounded cube's outline on the screen. The sharp cube inside has a hexagon as its
// outline, and the rounded cube reaches farther by `skin` on all sides.
highp float depthInOutline() {
    highp vec3 toEye = normalize(v_toEye);
    // distanceAlong() measures how far the pixel is beyond a side of the hexagon, at a right angle to this side. Each
    // side is an edge of the sharp cube, and so parallel to its x, y or z axis.
    highp float fromXSides = distanceAlong(cross(toEye, vec3(1.0, 0.0, 0.0)));
    highp float fromYSides = distanceAlong(cross(toEye, vec3(0.0, 1.0, 0.0)));
    highp float fromZSides = distanceAlong(cross(toEye, vec3(0.0, 0.0, 1.0)));
    // Beyond a corner of the hexagon, the distance from this corner is the largest. It makes the outline round there.
    highp vec3 nearestCorner = sharp * sign(v_place);
    highp float fromCorner = distanceAlong(project(v_place - nearestCorner, toEye));
    highp float fromHexagon = max(max(fromXSides, fromYSides), max(fromZSides, fromCorner));
    return skin - fromHexagon;
}

void main() {
    // A face that is nearly turned away is only a few pixels wide, and its picture would flicker. So its picture fades
    // out.
    float visibility = clamp(v_facing * 12.0 - 0.25, 0.0, 1.0);
    vec4 paint = mix(texture2D(u_texture, v_ground), texture2D(u_texture, v_texCoord), visibility);
    float lit = 0.5 + 0.5 * dot(normalize(v_normal), u_toLight);
    vec3 light = (u_ambient + u_light * lit) / max(u_ambient + u_light, 1.0);
    float opacity = u_opacity;
#if defined(GL_OES_standard_derivatives) && defined(GL_FRAGMENT_PRECISION_HIGH)
    highp float depth = depthInOutline();
    opacity *= clamp(depth / max(fwidth(depth), 0.0001), 0.0, 1.0);
#endif
    gl_FragColor = vec4(paint.rgb * u_tint * light, paint.a) * opacity;
})";

struct Corner {
    Vec3 position, normal;
    Vec2 texCoord;
};

// All cubes share this mesh of size 1. Each face is a grid of squares, bent round at the edges.
struct Mesh {
    static constexpr float radius = 0.13f;              // the same as `skin` in the shader
    static constexpr int strips = 7;                    // so many rows of squares are rounded on each side of a face
    static constexpr int gridLines = 2 * (strips + 1);  // a face's grid lines in one direction: half are at each edge
    static constexpr int indicesPerFace = 6 * (gridLines - 1) * (gridLines - 1);

    GLName program, corners, indices;
    Mesh();

private:
    // In the cube's space; `right` and `up` as seen from outside.
    struct Face {
        Vec3 outwards, right, up;
    };
    static constexpr Face faces[] = {
        {{1, 0, 0}, {0, 0, -1}, {0, 1, 0}}, {{-1, 0, 0}, {0, 0, 1}, {0, 1, 0}}, {{0, 1, 0}, {1, 0, 0}, {0, 0, -1}},
        {{0, -1, 0}, {1, 0, 0}, {0, 0, 1}}, {{0, 0, 1}, {1, 0, 0}, {0, 1, 0}},  {{0, 0, -1}, {-1, 0, 0}, {0, 1, 0}},
    };
    static float gridLine(int number);
    static Corner corner(const Face& face, float x, float y);
};

// From -0.5 to 0.5. The lines are close together along the rounded edges, and leave one large square in the flat
// middle.
float Mesh::gridLine(int number) {
    const int firstBeyondMiddle = gridLines / 2;
    const bool isInFirstHalf = number < firstBeyondMiddle;
    if (isInFirstHalf) return -gridLine(gridLines - 1 - number);
    const float angle = static_cast<float>((number - firstBeyondMiddle) * M_PI_4 / strips);
    return 0.5f - radius + radius * std::tan(angle);
}

// `x` and `y` run from -0.5 to 0.5 over the face. The point starts on a cube with sharp edges, and is then moved
// towards the middle, onto the surface of the rounded cube.
Corner Mesh::corner(const Face& face, float x, float y) {
    const Vec3 sharp = face.outwards * 0.5f + face.right * x + face.up * y;
    // The surface of the rounded cube has the distance `radius` from a smaller cube inside.
    auto clampToInnerCube = [](float f) { return std::clamp(f, radius - 0.5f, 0.5f - radius); };
    const Vec3 inner{clampToInnerCube(sharp.x), clampToInnerCube(sharp.y), clampToInnerCube(sharp.z)};
    const Vec3 fromInner = sharp - inner;
    const Vec3 normal = fromInner * (1 / fromInner.length());
    const Vec2 pointInPicture{x + 0.5f, y + 0.5f};  // from {0, 0} to {1, 1}
    return {.position = inner + normal * radius, .normal = normal, .texCoord = pointInPicture};
}

template <class Item> GLName uploadBuffer(GLenum target, const std::vector<Item>& items) {
    GLName buffer;
    buffer.make(glGenBuffers);
    glBindBuffer(target, buffer);
    glBufferData(target, static_cast<GLsizeiptr>(items.size() * sizeof(Item)), items.data(), GL_STATIC_DRAW);
    return buffer;
}

void addSquare(int corner, std::vector<std::uint16_t>& triangles) {
    const int right = corner + 1, above = corner + Mesh::gridLines, aboveRight = above + 1;
    for (int vertex : {corner, right, aboveRight, corner, aboveRight, above})
        triangles.push_back(static_cast<std::uint16_t>(vertex));
}

// Makes the shape of a die. Each of its six faces is a grid of small squares, and each square consists of two
// triangles. Near the edges, corner() places the grid's points so that the cube looks rounded.
Mesh::Mesh() {
    program = linkProgram(vertexShader, fragmentShader, "for cubes");
    std::vector<Corner> grid;
    std::vector<std::uint16_t> triangles;  // three indices into `grid` for each
    for (const Face& face : faces)
        for (int y = 0; y < gridLines; ++y)
            for (int x = 0; x < gridLines; ++x) {
                const int index = static_cast<int>(grid.size());
                grid.push_back(corner(face, gridLine(x), gridLine(y)));
                const bool beginsSquare = x + 1 < gridLines && y + 1 < gridLines;
                // This point is the first corner of a square. The other three come later in this loop, but their
                // indices are known already.
                if (beginsSquare) addSquare(index, triangles);
            }
    corners = uploadBuffer(GL_ARRAY_BUFFER, grid);
    indices = uploadBuffer(GL_ELEMENT_ARRAY_BUFFER, triangles);
}

// Built again when it is lost: a phone may destroy all GL objects while another app is in front.
const Mesh& sharedMesh() {
    static Mesh mesh;
    const bool isLost = !mesh.corners;
    if (isLost) mesh = Mesh();
    return mesh;
}

using Matrix3 = std::array<float, 9>;  // the three columns of a matrix, one after another

Matrix3 toMatrix(const Transform& t) { return {t.a, t.b, 0, t.c, t.d, 0, t.tx, t.ty, 1}; }

Matrix3 toMatrix(const Rotation& rotation, float scale) {
    const Vec3 x = rotation.axes[0] * scale, y = rotation.axes[1] * scale, z = rotation.axes[2] * scale;
    return {x.x, x.y, x.z, y.x, y.y, y.z, z.x, z.y, z.z};
}

Vec3 toVector(Color c) { return {c.r / 255.f, c.g / 255.f, c.b / 255.f}; }

void setUniform(const Mesh& mesh, const char* name, float value) {
    glUniform1f(glGetUniformLocation(mesh.program, name), value);
}
void setUniform(const Mesh& mesh, const char* name, Vec3 value) {
    glUniform3f(glGetUniformLocation(mesh.program, name), value.x, value.y, value.z);
}
void setUniform(const Mesh& mesh, const char* name, const Matrix3& value) {
    glUniformMatrix3fv(glGetUniformLocation(mesh.program, name), /*count=*/1, /*transpose=*/false, value.data());
}

// Call this before setUniform(), which only reaches the program in use.
void useMesh(const Mesh& mesh) {
    glUseProgram(mesh.program);
    glBindBuffer(GL_ARRAY_BUFFER, mesh.corners);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, mesh.indices);
    auto bindAttribute = [&mesh](const char* name, int floats, std::size_t offset) {
        const auto index = static_cast<unsigned>(glGetAttribLocation(mesh.program, name));
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, floats, GL_FLOAT, false, sizeof(Corner), reinterpret_cast<void*>(offset));
    };
    bindAttribute("a_position", 3, offsetof(Corner, position));
    bindAttribute("a_normal", 3, offsetof(Corner, normal));
    bindAttribute("a_texCoord", 2, offsetof(Corner, texCoord));
}

// Looks at the middle of the screen, with an angle of 60 degrees from bottom to top.
void useCamera(const Mesh& mesh, const Transform& worldToClip) {
    const float viewHeight = 2 / std::hypot(worldToClip.c, worldToClip.d);
    const Vec2 middle = worldToClip.inverse().apply(Vec2{});
    const float cameraDistance = viewHeight / 2 * std::sqrt(3.f);
    setUniform(mesh, "u_eye", Vec3{middle.x, middle.y, cameraDistance});
    setUniform(mesh, "u_worldToClip", toMatrix(worldToClip));
}

void useLights(const Mesh& mesh, const Lights& lights) {
    setUniform(mesh, "u_toLight", lights.direction * (-1 / lights.direction.length()));
    setUniform(mesh, "u_light", toVector(lights.color));
    setUniform(mesh, "u_ambient", toVector(lights.ambient));
}

// Draws one side of a cube with its picture, such as the pips of a die.
void drawFace(const Mesh& mesh, std::size_t face, const SpriteFrame& picture) {
    // The picture may be only a part of a texture. `u_toTexture` tells the shader where this part is: it leads from a
    // point of the face, whose x and y are from 0 to 1, to the place in the texture.
    const auto [bottomLeft, bottomRight, topRight, topLeft] = picture.texCoords();
    const Vec2 right = bottomRight - bottomLeft, up = topLeft - bottomLeft;
    setUniform(mesh, "u_toTexture", toMatrix({right.x, right.y, up.x, up.y, bottomLeft.x, bottomLeft.y}));
    glBindTexture(GL_TEXTURE_2D, picture.texture->glTextureId());
    const std::size_t firstIndex = face * Mesh::indicesPerFace;
    glDrawElements(GL_TRIANGLES, Mesh::indicesPerFace, GL_UNSIGNED_SHORT,
                   reinterpret_cast<void*>(firstIndex * sizeof(std::uint16_t)));
}

// Lets GL leave out the faces of a cube that are turned away from the player. When all cubes are drawn, the renderer
// switches GL_CULL_FACE off again.
void hideBacksOfFaces(const Transform& worldToClip) {
    glEnable(GL_CULL_FACE);
    // Into a texture, the cube is drawn upside down. That mirrors the triangles, so GL sees their corners in the
    // opposite order.
    const bool isMirrored = worldToClip.a * worldToClip.d < worldToClip.b * worldToClip.c;
    glFrontFace(isMirrored ? GL_CW : GL_CCW);
}

}  // namespace

// The renderer calls draw3D() later, after all shapes that are behind the cube.
void Cube::draw(Canvas& canvas, const Transform&, Color tint) {
    _tint = tint;
    if (tint.a > 0) canvas.drawNode3D(this);
}

// Faces without a picture are left out.
void Cube::draw3D(const Transform& worldToClip) const {
    const Mesh& mesh = sharedMesh();
    useMesh(mesh);
    useCamera(mesh, worldToClip);
    useLights(mesh, lightsInWorld());
    setUniform(mesh, "u_axes", toMatrix(placement().axes, _edge));
    setUniform(mesh, "u_origin", placement().origin);
    setUniform(mesh, "u_tint", toVector(_tint));
    setUniform(mesh, "u_opacity", _tint.a / 255.f);
    hideBacksOfFaces(worldToClip);
    for (std::size_t face = 0; face < _faces.size(); ++face)
        if (_faces[face]) drawFace(mesh, face, _faces[face]);
}

}  // namespace engine
