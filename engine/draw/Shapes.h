#pragma once
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"
#include <vector>

namespace engine {

// A plain rectangle, anchored at its bottom left; as large as the view unless told otherwise.
class ColorLayer : public Node {
public:
    explicit ColorLayer(Color color);
    ColorLayer(Color color, Size size);

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;
};

// Convex polygons with borders, collected until the next clear().
class Drawing : public Node {
public:
    void polygon(std::vector<Vec2> corners, Color fill, float borderWidth = 0, Color border = {});
    void clear() { _polygons.clear(); }

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    struct Polygon {
        std::vector<Vec2> corners;
        Color fill, border;
        float borderWidth;
    };
    std::vector<Polygon> _polygons;
};

// A picture that shows up to so many per cent, clockwise from the top.
class RadialProgress : public Node {
public:
    explicit RadialProgress(SpriteFrame frame);
    float percent() const { return _percent; }
    void setPercent(float percent);

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    SpriteFrame _frame;
    float _percent = 0;
};

}  // namespace engine
