#include "Csb/Common/Game/OutlineSimpleCsb.h"
#include "Module/UI/Shaders.h"
#include "Service/Game/CommonService.h"
#include "Utils/Util.h"

using namespace engine;

bool OutlineSimpleCsb::init() {
    SimpleCsb::init();
    // This layout is the rear copy, for the outline. Only the front copy, which is added below, needs a shadow.
    if (Node* shadow = find(getCsb(), "//shadow")) shadow->setVisible(false);
    // In the low mode, a setting for slow phones, the rear copy has no outline, and so is hidden by the front copy.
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
    // The front copy calls `ended`: it is updated after the rear copy, so both have reached their last frame by then.
    _frontCopy->playAnimation(name, loop, std::move(ended));
}
