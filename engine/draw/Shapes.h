#pragma once
#include "engine/draw/Canvas.h"
#include "engine/scene/Node.h"

namespace engine {

// A solid rectangle, anchored at its bottom left.
class ColorLayer : public Node {
public:
    ColorLayer(Color color, Size size);

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;
};

// Shows all polygons that were added to it. They have to be convex. Half of a polygon's border is inside its edge, half
// outside.
class Drawing : public Node {
public:
    void addPolygon(const std::vector<Vec2>& corners, Color fill, float borderWidth = 0, Color border = {});
    void clear() { _shapes.clear(); }  // removes all polygons

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    struct Shape {
        std::vector<Vertex> vertices;
        std::vector<std::uint16_t> indices;
    };
    std::vector<Shape> _shapes;
};

// Shows a part of a picture, like a clock's hand that uncovers it: at 25 percent, the quarter to the right of the top.
class RadialProgress : public Node {
public:
    explicit RadialProgress(SpriteFrame frame);  // an empty frame shows nothing
    void setPercent(float percent);              // shows this share of the picture

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    SpriteFrame _frame;
    float _percent = 0;
};

}  // namespace engine
