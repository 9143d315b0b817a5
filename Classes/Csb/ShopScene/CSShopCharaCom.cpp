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
    if (getCsb()->isVisible()) return;
    clearAllSpecificFrameEvents();
    fireAfterFrameCount(10, [this] {
        getCsb()->setVisible(true);
        sounds()->playVoice("02_23");
        playAnimation("in", false, [this] { playAnimation("wait", true); });
    });
}

void CSShopCharaCom::hide() {
    clearAllSpecificFrameEvents();
    stopAnimation();
    getCsb()->setVisible(false);
}
