#pragma once
#include "engine/draw/Texture.h"
#include "engine/ui/Widget.h"
#include <optional>

namespace engine {

// A rectangle that contains other nodes. A panel may have a background colour, and a picture that is stretched over its
// area. It may also clip its children. Its anchor is the bottom left corner.
class Panel : public Widget {
public:
    Panel() { setAnchor({0, 0}); }
    void setBackground(Color color);  // fills the panel with a colour, which may be partly transparent
    // Fills the panel with a gradient. `direction` leads from the first colour to the second: {0, 1} from the bottom to
    // the top, {1, 1} from the bottom left corner to the top right one.
    void setGradient(Color from, Color to, Vec2 direction);
    void setBackgroundPicture(const std::string& picture);  // stretches the picture over the panel
    // Nine-slice scaling: the corners of the background picture keep this size, in points, and only the parts between
    // them are stretched.
    void setCornerSize(float size) { _corners = size; }
    void clearBackground();                                    // removes the colour, the gradient and the picture
    void setClipping(bool clipping) { _clipping = clipping; }  // true: children are only visible inside the panel

    bool hides(Vec2 world) const override;
    void visit(Canvas& canvas, const Transform& parentToWorld, Color tint) override;

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    void drawGradient(Canvas& canvas, const Transform& toWorld, Color tint);
    // Stretches the background picture to the panel's size, but not the picture's corners.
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
