#pragma once
#include "engine/draw/Canvas.h"
#include "engine/scene/Node.h"

namespace engine {

// The anchor is the bottom left corner.
class ColorLayer : public Node {
public:
    ColorLayer(Color color, Size size);

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;
};

// Polygons have to be convex. Half of a border is inside the polygon's edge, half outside.
class Drawing : public Node {
public:
    void addPolygon(const std::vector<Vec2>& corners, Color fill, float borderWidth = 0, Color border = {});
    void clear() { _shapes.clear(); }

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    struct Shape {
        std::vector<Vertex> vertices;
        std::vector<std::uint16_t> indices;  // three for each triangle

        void addFill(const std::vector<Vec2>& corners, Color color);
        void addBorder(const std::vector<Vec2>& corners, float width, Color color);
        void addTriangle(std::size_t a, std::size_t b, std::size_t c);
    };
    std::vector<Shape> _shapes;
};

// Uncovers a picture like a clock's hand: at 25 percent, the quarter from 12 to 3 o'clock.
class RadialProgress : public Node {
public:
    explicit RadialProgress(SpriteFrame frame);
    void setPercent(float percent);

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    SpriteFrame _frame;
    float _percent = 0;
};

}  // namespace engine
