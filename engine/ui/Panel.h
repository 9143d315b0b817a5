#pragma once
#include "engine/draw/Texture.h"
#include "engine/ui/Widget.h"
#include <optional>

namespace engine {

// The background picture is drawn over the colour or gradient.
class Panel : public Widget {
public:
    Panel() { setAnchor({0, 0}); }
    void setBackground(Color color);
    // `direction` leads from the first colour to the second: {0, 1} upwards, {1, 1} to the upper right.
    void setGradient(Color from, Color to, Vec2 direction);
    void setBackgroundPicture(const std::string& picture);  // stretched over the panel
    // Nine-slice scaling: the picture's corners keep this size, in points; only the parts between them are stretched.
    void setCornerSize(float size) { _corners = size; }
    void clearBackground();  // also removes the picture
    void setClipping(bool clipping) { _clipping = clipping; }

    bool hides(Vec2 world) const override;
    void visit(Canvas& canvas, const Transform& parentToWorld, Color tint) override;

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    void drawGradient(Canvas& canvas, const Transform& toWorld, Color tint);
    void drawNineSlices(Canvas& canvas, const Transform& toWorld, Color tint);

    struct Fill {  // a gradient; for a single colour, `from` and `to` are the same
        Color from, to;
        Vec2 direction;
    };
    std::optional<Fill> _fill;
    SpriteFrame _picture;
    float _corners = 0;
    bool _clipping = false;
};

}  // namespace engine
