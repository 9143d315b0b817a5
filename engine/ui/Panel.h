#pragma once
#include "engine/draw/Texture.h"
#include "engine/ui/Widget.h"
#include <optional>

namespace engine {

// A rectangle that holds other nodes: plain, coloured, with a picture stretched over it, or clipping what it holds.
// Anchored at its bottom left.
class Panel : public Widget {
public:
    Panel() { setAnchor({0, 0}); }
    void setBackground(Color color);  // with its alpha
    // The direction {0, 1} runs from bottom to top, {1, 1} from the bottom left corner to the top right one.
    void setGradient(Color from, Color to, Vec2 direction);
    void setBackgroundPicture(const std::string& picture);
    // Nine-slice scaling: the picture's corners keep this size, and only the parts between them are stretched.
    void setCorners(float size) { _corners = size; }
    void clearBackground();
    void setClipping(bool clipping) { _clipping = clipping; }

    bool hides(Vec2 world) const override;
    void visit(Canvas& canvas, const Transform& parentToWorld, Color tint) override;

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    void drawGradient(Canvas& canvas, const Transform& toWorld, Color tint);
    void drawNineSlices(Canvas& canvas, const Transform& toWorld, Color tint);

    struct Fill {
        Color from, to;
        Vec2 direction;
    };
    std::optional<Fill> _fill;
    SpriteFrame _picture;
    float _corners = 0;
    bool _clipping = false;
};

}  // namespace engine
