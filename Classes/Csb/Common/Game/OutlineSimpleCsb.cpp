#include "Csb/Common/Game/OutlineSimpleCsb.h"
#include "Module/UI/Shaders.h"
#include "Service/Game/CommonService.h"
#include "Utils/Util.h"

using namespace engine;

bool OutlineSimpleCsb::init() {
    SimpleCsb::init();
    // In the rear copy: the front one has a shadow, too.
    if (Node* shadow = find(getCsb(), "//shadow")) shadow->setVisible(false);
    // Otherwise, the front copy covers the rear one.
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
    // The front copy is updated last, so both have reached their last frame.
    _frontCopy->playAnimation(name, loop, std::move(ended));
}
