#pragma once
#include "engine/draw/Texture.h"
#include "engine/ui/Widget.h"

namespace engine {

// A picture that can be touched.
class Picture : public Widget {
public:
    bool setPicture(const std::string& name);  // keeps the old one when the new one is missing
    bool setFrame(SpriteFrame frame);

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    SpriteFrame _frame;
};

}  // namespace engine
