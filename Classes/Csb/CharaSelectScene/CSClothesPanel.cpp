#include "Csb/CharaSelectScene/CSClothesPanel.h"
#include "Csb/Common/Game/CSSpEffect.h"
#include "Csb/Common/Party/CharaColors.h"
#include "Module/UI/Shaders.h"
#include "Service/Dungeon/DungeonService.h"
#include "Utils/Util.h"
#include "engine/draw/Sprite.h"

using namespace engine;

bool CSClothesPanel::init() {
    BaseCsb::init();
    Node* card = need(getCsb(), "angle/all");
    std::string folder = pictureFolderOf(_chara) + "CharaSelect_";
    need<Sprite>(card, "clothesBG_off")->setPicture(folder + "clothesBG_off.png");
    need<Sprite>(card, "clothesBG_on")->setPicture(folder + "clothesBG_on.png");
    need(card, "new")->setVisible(_clothes.isNew);

    auto* figure = make<SGChara>(_chara, _clothes.id);
    figure->hideShadow();
    figure->gotoFrameAndPause(0);
    need(card, "collision/charaIMG")->addChild(figure);
    need<Widget>(card, "collision")->setSwallowingTouches(false);  // the wardrobe around the card reacts to taps
    return true;
}

std::string CSClothesPanel::getStateAnimation() const {
    constexpr const char* looks[] = {"Select", "UnSelect", "Unacquired"};
    return looks[static_cast<int>(_state)];
}

void CSClothesPanel::setState(State state) {
    _state = state;
    playAnimation(getStateAnimation());
    if (state == State::Unacquired) showAsUnacquired();
}

void CSClothesPanel::showAsUnacquired() {
    Node* picture = need(getCsb(), "angle/all/collision");
    PWUtils::Util::applyGrayShaderToChildren(picture);
    auto* questionMark = make<Sprite>("Question.png");
    if (!questionMark) return;
    questionMark->setPosition({picture->size().width / 2, picture->size().height / 2});
    picture->addChild(questionMark, topmost);
}

void CSClothesPanel::setSpEffect(int eventId) {
    auto* effect = make<CSSpEffect>(dungeon()->getClothesBonusParameter(eventId, _clothes.id));
    const Size text = effect->getTextSize(), size = getSize();
    constexpr Vec2 inset{28, 36};
    effect->setPosition({size.width - text.width / 2 - inset.x, text.height / 2 + inset.y});
    addChild(effect);
}
