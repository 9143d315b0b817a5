#pragma once
#include "engine/draw/Canvas.h"
#include "engine/scene/Node.h"

namespace engine {

// A plain rectangle, anchored at its bottom left; as large as the view unless told otherwise.
class ColorLayer : public Node {
public:
    explicit ColorLayer(Color color);
    ColorLayer(Color color, Size size);

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;
};

// Convex polygons, collected until the next clear(). A border runs along the middle of the edges.
class Drawing : public Node {
public:
    void polygon(const std::vector<Vec2>& corners, Color fill, float borderWidth = 0, Color border = {});
    void clear() { _shapes.clear(); }

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    struct Shape {
        std::vector<Vertex> vertices;
        std::vector<std::uint16_t> indices;
    };
    std::vector<Shape> _shapes;
};

// A picture that shows up to so many per cent, clockwise from the top.
class RadialProgress : public Node {
public:
    explicit RadialProgress(SpriteFrame frame);  // an empty one shows nothing
    float percent() const { return _percent; }
    void setPercent(float percent);

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    SpriteFrame _frame;
    float _percent = 0;
};

}  // namespace engine
