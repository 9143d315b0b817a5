#include "Csb/StoryListScene/CSBtnCharaStory.h"
#include "Element/Sugoroku/SGChara.h"
#include "GameEvents.h"
#include "Service/News/NotiService.h"
#include "Utils/StringUtil.h"

using namespace engine;

// Opens the list of a character's stories. The button looks like a window, out of which the character looks.
bool CSBtnCharaStory::init() {
    CSBtnGoalStory::init();
    // The layout's size is too small: the button would overlap the next row.
    constexpr float missingHeight = 60;
    setSize({size().width, size().height + missingHeight});
    addFigure();
    need(getCsb(), "//new")->setVisible(game()->getNotiSvc()->hasNewCharaStoryInfo(_chara));
    // "03", for example, has the third character's colours.
    playAnimation(PWUtils::StringUtil::padded(idOf(_chara), 2));
    return true;
}

// The character looks out of the button as out of a window, whose lower edge hides the feet.
void CSBtnCharaStory::addFigure() {
    Node* placeholder = need(getCsb(), "btn_01/Clipping/charaIMG");
    auto* figure = make<SGChara>(_chara, getGroup().clothesId);
    constexpr float figureScale = 0.7f, feetY = -50;
    figure->setScale(figureScale);
    figure->setPosition({placeholder->position().x, feetY});
    figure->setFace(BaseChara::FaceType::Wait);
    placeholder->parent()->addChild(figure);
    placeholder->removeFromParent();
}

void CSBtnCharaStory::onTap() {
    game()->getNotiSvc()->updateCharaStoryNewStatus(false, idOf(_chara));
    need(getCsb(), "//new")->setVisible(false);
    CSBtnGoalStory::onTap();
}
