#include "Csb/StoryScene/BaseStoryCsb.h"
#include "Csb/Common/Album/CSPopupShare.h"
#include "Csb/Common/Game/CSBtnCamera.h"
#include "Utils/StringUtil.h"

using namespace engine;

bool BaseStoryCsb::init() {
    BaseCsb::init();
    constexpr int aboveSpeakers = 2, ads = 3;
    Node* footer = need(getCsb(), "footer");
    footer->setZ(aboveSpeakers);
    need(getCsb(), "ad_area")->setZ(ads);
    _window = addPart<CSStoryComment>(this, need(footer, "node_story_comment"), _type);
    _window->getCsb()->setVisible(false);  // until somebody speaks

    auto* camera = addPart<CSBtnCamera>(this, need(getCsb(), "header/node_btn_camera"));
    camera->onTap = [this] { openPopup(this, make<CSPopupShare>()); };
    addButton("//btn_back", [this] { notify(onTapBack); });
    addButton("//btn_skip", [this] { notify(onTapSkip); });
    return true;
}

OutlineRealChara* BaseStoryCsb::addChara(const StoryCharaSeqDTO& chara) {
    auto* figure = make<OutlineRealChara>(chara);
    getCsb()->addChild(figure);
    return figure;
}

// Each line can change the speech window's picture, for example to a dark one.
void BaseStoryCsb::updateConversationWin(const CommonMonologueEntity& line) {
    if (!_window->getCsb()->isVisible()) {
        _window->getCsb()->setVisible(true);
        _window->playAnimation("in");
    }
    _window->updatePhrase(line.phrase);
    _window->updateBgTexture(PWUtils::StringUtil::format("story_%02d.png", line.bg_conv_win));
}

// With each line, the speaker takes another pose and face. The columns `left_...` describe them.
void BaseStoryCsb::updateCharaState(int charaId, const CommonMonologueEntity& line) {
    if (!_speaker) _speaker = addChara(StoryCharaSeqDTO(charaId, line.left_clothes));  // the same for all lines
    _speaker->setPosition({centreX, charaY});
    if (_type == StoryType::Quiz) {  // else the answers would cover the face
        constexpr float smallerScale = 0.78f, lowering = 50;
        _speaker->setScale(smallerScale);
        _speaker->setY(charaY - lowering);
    }
    _speaker->setAnim(line.left_anim, /*play=*/true);
    _speaker->setPose(line.left_pose);
    _speaker->setFace(line.left_face);
}
