#include "Csb/Common/Game/OutlineSimpleCsb.h"
#include "Module/UI/Shaders.h"
#include "Service/Game/CommonService.h"
#include "Utils/Util.h"

using namespace engine;

// Loads the layout twice: this node draws the outline, and `_plain`, in front of it, the figure itself.
bool OutlineSimpleCsb::init() {
    SimpleCsb::init();
    if (Node* shadow = find(getCsb(), "//shadow")) shadow->setVisible(false);  // `_plain` has its own
    if (!CommonService::isLowMode()) {
        constexpr Color blue{27, 29, 175};
        constexpr float radius = 0.003f;
        PWUtils::Util::applyOutlineShaderToChildren(getCsb(), blue, radius, /*knockout=*/true);
    }
    _plain = make<SimpleCsb>(getCsbName());
    addChild(_plain);
    return true;
}

void OutlineSimpleCsb::playAnimation(const std::string& name, bool loop, Ended ended) {
    SimpleCsb::playAnimation(name, loop);
    // `_plain` is updated after the outline. So when it calls `ended`, both have reached their last frame.
    _plain->playAnimation(name, loop, std::move(ended));
}
