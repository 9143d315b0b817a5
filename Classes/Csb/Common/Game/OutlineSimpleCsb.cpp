#include "Csb/Common/Game/OutlineSimpleCsb.h"
#include "Module/UI/Shaders.h"
#include "Service/Game/CommonService.h"
#include "Utils/Util.h"

using namespace engine;

bool OutlineSimpleCsb::init() {
    SimpleCsb::init();
    if (Node* shadow = find(getCsb(), "//shadow")) shadow->setVisible(false);  // the plain copy has one
    constexpr Color blue{27, 29, 175};
    if (!CommonService::isLowMode()) PWUtils::Util::applyOutlineShaderToChildren(getCsb(), blue, 0.003f, true);
    _plain = make<SimpleCsb>(getCsbName());
    addChild(_plain);
    return true;
}

void OutlineSimpleCsb::playAnimation(const std::string& name, bool loop, Ended ended) {
    SimpleCsb::playAnimation(name, loop);
    _plain->playAnimation(name, loop, std::move(ended));  // it moves second, so both have reached their last frame
}
