#include "Csb/ShopScene/CSShopCharaCom.h"
#include "SoundManager.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSShopCharaCom::init() {
    BaseCsb::init();
    getCsb()->setVisible(false);
    return true;
}

void CSShopCharaCom::setComment(const std::string& comment) {
    need<Text>(getCsb(), "map_chara_com_1/Text_01")->setText(comment);
    need(getCsb(), "map_chara_com_1")->setVisible(!comment.empty());
}

void CSShopCharaCom::setHintVisible(bool visible) { need(getCsb(), "map_chara_com_1/icon")->setVisible(visible); }

void CSShopCharaCom::show() {
    constexpr int framesToWait = 10;
    const bool hasAppeared = getCsb()->isVisible();
    if (hasAppeared) return;
    clearAllSpecificFrameEvents();  // forgets an earlier call of show()
    fireAfterFrameCount(framesToWait, [this] { appear(); });
}

void CSShopCharaCom::appear() {
    constexpr const char* greeting = "02_23";
    getCsb()->setVisible(true);
    sounds()->playVoice(greeting);
    playAnimation("in", [this] { loopAnimation("wait"); });
}

void CSShopCharaCom::hide() {
    clearAllSpecificFrameEvents();
    stopAnimation();
    getCsb()->setVisible(false);
}
