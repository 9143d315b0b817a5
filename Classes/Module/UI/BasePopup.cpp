#include "Module/UI/BasePopup.h"

void BasePopup::show(std::function<void()> shown) {
    playAnimation("in", false, [this, shown = std::move(shown)] {
        addBtnEvent();
        playAnimation("wait", true);
        if (shown) shown();
    });
}

void BasePopup::hide(std::function<void()> hidden) {
    clearBtnFunc();
    playAnimation("out", false, [this, hidden = std::move(hidden)] {
        engine::RefPtr<BasePopup> alive = this;
        if (hidden) hidden();
        removeFromParent();
    });
}
