#include "Csb/Common/Game/OutlineSimpleCsb.h"
#include "Module/UI/Shaders.h"
#include "Service/Game/CommonService.h"
#include "Utils/Util.h"

using namespace engine;

// Loads the layout twice, one copy in front of the other. Only the outline of the rear copy is drawn. The front copy,
// `_frontCopy`, is drawn as usual. For slow phones, the player can turn outlines off.
bool OutlineSimpleCsb::init() {
    SimpleCsb::init();
    if (Node* shadow = find(getCsb(), "//shadow")) shadow->setVisible(false);  // the front copy has a shadow, too
    if (!CommonService::isLowMode()) {
        constexpr Color blue{27, 29, 175};
        constexpr float radius = 0.003f;
        constexpr bool drawsOnlyOutline = true;
        PWUtils::Util::applyOutlineShaderToChildren(getCsb(), blue, radius, drawsOnlyOutline);
    }
    _frontCopy = make<SimpleCsb>(getCsbName());
    addChild(_frontCopy);
    return true;
}

void OutlineSimpleCsb::playAnimation(const std::string& name, bool loop, Ended ended) {
    SimpleCsb::playAnimation(name, loop);
    // `_frontCopy` is updated after the outline. So when it calls `ended`, both have reached their last frame.
    _frontCopy->playAnimation(name, loop, std::move(ended));
}
