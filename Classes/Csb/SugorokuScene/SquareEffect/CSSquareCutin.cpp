#include "Csb/SugorokuScene/SquareEffect/CSSquareCutin.h"
#include "Csb/Common/CharaLooks.h"
#include "DataModel/LuckySquareEntity.h"
#include "GameManager.h"
#include "Service/SugorokuService.h"
#include "SoundManager.h"
#include "Utils/StringUtil.h"
#include "engine/base/Frame.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Touch.h"
#include "engine/ui/Text.h"

using namespace engine;

static SugorokuService* rules() { return GameManager::getInstance()->getSugorokuSvc(); }

bool CSSquareCutin::init() {
    BaseCsb::init();
    _background = make<SimpleCsb>("BG_arrow.csb");
    addChild(_background, -1);
    _comment = addPart<SimpleCsb>(this, need(getCsb(), "node_eve_comment"), "eve_comment.csb");
    _picture = addPart<SimpleCsb>(this, need(getCsb(), "node_eve_img"), "eve_img.csb");
    _picture->getCsb()->setVisible(false);

    constexpr const char* positions[] = {"position_01", "position_03", "position_02", "position_01", "position_03"};
    playAnimation(positions[static_cast<int>(_type)]);
    if (_type == SquareType::Dice) {
        _leader = make<OutlineGuideChara>(static_cast<int>(rules()->getLeadCharaType()) + 1);
        need(getCsb(), "node_eve_chara")->addChild(_leader);
    }
    return true;
}

void CSSquareCutin::setText(const std::string& text, const char* icon) {
    need<Text>(_comment->getCsb(), "comBG_01/Text_01")->setText(text);
    for (const char* name : {"img1", "img2", "img3", "eve_item"})
        need(_comment->getCsb(), std::string("comBG_01/") + name)->setVisible(name == std::string(icon));
}

void CSSquareCutin::setPicture(const std::string& picture) {
    need<Sprite>(_picture->getCsb(), "clipping/comBG/IMG")->setPicture(picture);
}

void CSSquareCutin::updateLuckyUI(int amount) {
    LuckySquareEntity luck = rules()->getLuckySquareInfo(0);
    setText(PWUtils::StringUtil::fill(luck.text, {std::to_string(amount)}), "img1");
    GameManager::getInstance()->increaseYen(amount, true);
}

void CSSquareCutin::updateLuckyUI() {
    LuckySquareEntity luck = rules()->getLuckySquareInfo(1);
    setText(PWUtils::StringUtil::fill(luck.text, {std::to_string(luck.earnings)}), "img1");
    setPicture(luck.image_path);
    GameManager::getInstance()->increaseYen(luck.earnings, true);
}

void CSSquareCutin::updateMysteryUI(const MysterySquareEntity& effect, GimmickGID square) {
    setText(effect.text, "img3");
    int shown = square == GimmickGID::Mystery ? 7 : static_cast<int>(square) - 11;
    for (auto& icon : need(_comment->getCsb(), "comBG_01/img3")->children())
        icon->setVisible(icon->name() == "img_0" + std::to_string(shown));
    if (_type == SquareType::CharaMystery) setPicture(effect.image_path);
}

void CSSquareCutin::updateDiceUI(const CommonDiceSquareEntity& found) {
    const std::string* phrases[] = {&found.phrase_qzo,  &found.phrase_vusk, &found.phrase_mipt,
                                    &found.phrase_gwob, &found.phrase_veft, &found.phrase_wemb};
    setText(*phrases[static_cast<int>(rules()->getLeadCharaType())], "img2");
}

void CSSquareCutin::show() {
    SoundManager::getInstance()->playEffect("c56bd990cc68cb615857cb6f88519939d4e4a08c.png");
    _background->playAnimation("in");
    _comment->playAnimation("in", false, [this] {
        _comment->playAnimation("wait", true);
        auto touches = std::make_unique<TouchListener>();
        touches->swallows = true;
        touches->began = [this](Touch&) {
            hide();
            return true;
        };
        setTouchListener(std::move(touches));
    });
    if (hasPicture()) {
        _picture->getCsb()->setVisible(true);
        _picture->playAnimation("in", false, [this] { _picture->playAnimation("wait", true); });
    }
    if (_leader) {
        SoundManager::getInstance()->playVoice(
            charaLines(static_cast<int>(rules()->getLeadCharaType()) + 1).voice_dice_recover_event);
        _leader->show();
    }
}

void CSSquareCutin::hide() {
    if (!std::exchange(_isShown, false)) return;
    SoundManager::getInstance()->playEffect("74fed96f9518546e24291da7c29f43d41fc2e202.png");
    _comment->playAnimation("out", false, [this] {
        if (onHide) onHide();
    });
    _background->playAnimation("out");
    if (hasPicture()) _picture->playAnimation("out");
    if (_leader) _leader->hide();
    scheduleOnce(
        this, "removeDelay", [this] { removeFromParent(); }, 1);
}
