#include "Csb/Title/CSInitialScene.h"
#include "DataModel/Game/WordParamEntity.h"
#include "GameManager.h"
#include "SoundManager.h"
#include "Utils/WebPage.h"

using namespace engine;

bool CSInitialScene::init() {
    BasePopup::init();
    _chara = make<OutlineSimpleCsb>("service_chara.csb");
    need(getCsb(), "Panel_1/com_node/chara")->addChild(_chara);
    return true;
}

void CSInitialScene::show(std::function<void()> shown) {
    constexpr const char* greeting = "08_02";
    sounds()->playVoice(greeting);
    BasePopup::show(std::move(shown));
    _chara->playAnimation("in", [this] { _chara->loopAnimation("wait"); });
}

void CSInitialScene::addBtnEvent() {
    addButton("//btn_terms", [] { openWebPage(game()->getWordParam().policy_url); });
    addButton("//btn_start", [this] { notify(onTapStart); });
}
