#include "Csb/StoryListScene/CSBtnCharaStory.h"
#include "Element/Sugoroku/SGChara.h"
#include "GameEvents.h"
#include "Service/News/NotiService.h"
#include "Utils/StringUtil.h"

using namespace engine;

// The button looks like a window, out of which the character looks.
bool CSBtnCharaStory::init() {
    CSBtnGoalStory::init();
    constexpr float missingHeight = 60;  // without this, the window would cover the next row
    setSize({size().width, size().height + missingHeight});
    addFigure();
    need(getCsb(), "//new")->setVisible(game()->getNotiSvc()->hasNewCharaStoryInfo(_chara));  // a mark for a new story
    playAnimation(PWUtils::StringUtil::padded(idOf(_chara), 2));  // shows the character's own frame
    return true;
}

// Replaces the layout's placeholder by the character's figure. The window's lower edge hides the feet.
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
