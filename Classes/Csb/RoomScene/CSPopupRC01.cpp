#include "Csb/RoomScene/CSPopupRC01.h"
#include "Csb/Common/CSPopupSelect.h"
#include "Csb/Common/CharaColors.h"
#include "Csb/RoomScene/CSPopupRCPresent.h"
#include "DataModel/CharaEntity.h"
#include "DataModel/ClothesEntity.h"
#include "DataModel/Rows.h"
#include "Element/Sugoroku/SGChara.h"
#include "Service/ARService.h"
#include "Service/CommonService.h"
#include "Service/RoomService.h"
#include "SoundManager.h"
#include "Utils/StringUtil.h"
#include "Utils/ZutaUtils.h"
#include "engine/base/Frame.h"
#include "engine/draw/Particles.h"
#include "engine/scene/Action.h"
#include "engine/ui/Text.h"

using namespace engine;
using namespace PWUtils;

static GameManager* game() { return GameManager::getInstance(); }

void CSPopupRCHeart::updateUI(Color color) {
    for (const char* heart : {"heart03", "heart02_1", "heart02_2"}) need(getCsb(), heart)->setColor(color);
}

CSPopupRC01::CSPopupRC01(int roomId, CharaType chara, int clothesId, bool isLoveFilled, bool isSetVisit)
    : CSPopupRC("popup_RC_01.csb", roomId), _chara(chara), _clothesId(clothesId), _isLoveFilled(isLoveFilled),
      _isSetVisit(isSetVisit), _heartCount(isLoveFilled ? heartMax : 0) {}

bool CSPopupRC01::init() {
    CSPopupRC::init();
    setFigure(make<SGChara>(_chara, _clothesId));
    getMainChara()->setShy(_isLoveFilled);
    getMainChara()->setFace(_isLoveFilled ? BaseChara::FaceType::Stroke : BaseChara::FaceType::Wait);
    need<Text>(getGoalPopupBG(), "Text_01")->setText(rowById<ClothesEntity>(_clothesId).value_or(ClothesEntity()).name);
    constexpr const char* hearts[] = {"hearts/node_popup_RC_heart_01", "hearts/node_popup_RC_heart_02",
                                      "hearts/node_popup_RC_heart_03", "hearts/node_popup_RC_heart_04",
                                      "hearts/node_popup_RC_heart_05"};
    for (std::size_t i = 0; i < heartMax; ++i) {
        auto* heart = addPart<CSPopupRCHeart>(this, need(getGoalPopupBG(), hearts[i]));
        _isLoveFilled ? heart->playFilled() : heart->playDefault();
        _hearts[i] = heart;
    }
    updateUIColor();
    updateLoveRate();
    updateHeartEffect();
    return true;
}

void CSPopupRC01::updateUIColor() {
    Color light = colorsOf(_chara).background, color = colorsOf(_chara).bar;
    setName(rowById<CharaEntity>(static_cast<int>(_chara) + 1).value_or(CharaEntity()).name, color, light);
    Node* window = getGoalPopupBG();
    need(window, "BG_color")->setColor(color);
    need(window, "BG_dot_color")->setColor(light);
    need(window, "love/heart01")->setColor(color);
    for (CSPopupRCHeart* heart : _hearts) heart->updateUI(color);
    auto* rate = need<Text>(window, "love/Text_02");
    rate->setOutline(color, rate->outlineWidth());
}

void CSPopupRC01::updateLoveRate() {
    std::string rate = std::to_string(game()->getPlayerCharaInfo(_chara).love_rate);
    auto* text = need<Text>(getGoalPopupBG(), "love/Text_02");
    constexpr float small = 40;
    if (rate.size() > 3) text->setFontSize(small);
    text->setText(rate);
}

void CSPopupRC01::addBtnEvent() {
    CSPopupRC::addBtnEvent();
    if (game()->getCommonSvc()->isMainTutorialFinished())
        addButton(5, getCsb(), "//btn_AR", [this] { startAR(); });
    else if (!isFilledWithLove())
        getButton(0)->setEnabled(false);  // the player is to learn how it is done
}

void CSPopupRC01::show(std::function<void()> shown) {
    CSPopupRC::show([this, shown = std::move(shown)] {
        _isShown = true;
        if (shown) shown();
    });
}

// ---- Hearts ----

void CSPopupRC01::updateHeartEffect() {
    auto show = [this](const char* name, bool visible) {
        auto* particles = need<Particles>(getStage(), name);
        if (visible && !particles->isVisible()) particles->restart();
        if (!visible) particles->stop();
        particles->setVisible(visible);
    };
    show("Particle_01", _heartCount > 2);
    show("Particle_02", isFilledWithLove());
    Node* pink = need(getStage(), "color_pink");
    if (isFilledWithLove() && !pink->isVisible()) {
        constexpr int faint = 127;
        pink->setOpacity(0);
        pink->run(fadeTo(0.2f, faint));
    }
    pink->setVisible(isFilledWithLove());
}

void CSPopupRC01::onStroked() {
    if (_heartCount < heartMax) {
        ++_heartCount;
        updateHeartEffect();
        if (isFilledWithLove()) addHeartFullEffect();
        setTapEnabled(false);
        _hearts[static_cast<std::size_t>(_heartCount - 1)]->playHeartGet([this] { onHeartWon(); });
    }
    playStrokeAnimation();
}

void CSPopupRC01::addHeartFullEffect() {
    auto voices = rowById<CharaEntity>(static_cast<int>(_chara) + 1).value_or(CharaEntity()).voice_haert_max;
    ZutaUtils::Sound::playVoiceRandom(StringUtil::split(voices, ","));
    for (const char* hearts : {"particle/heart_03.plist", "particle/heart_03_kira.plist"}) {
        auto* particles = make<Particles>(hearts);
        particles->setPosition(need(getStage(), "Particle_02")->position() + Vec2{0, 50});
        particles->setScale(1.6f);
        particles->setDuration(1);
        particles->setRemovedWhenFinished(true);
        getStage()->addChild(particles, topmost);
    }
}

void CSPopupRC01::onHeartWon() {
    setTapEnabled(true);
    if (_isLoveFilled || !isFilledWithLove()) return;
    SoundManager::getInstance()->playEffect("c2048e81ebaf420c149a167dd33a0c20382b8dbd.png");
    setTapEnabled(false);
    _isLoveFilled = true;
    for (CSPopupRCHeart* heart : _hearts) heart->playLoveRateUp();
    _hearts.back()->playLoveRateUp([this] {
        playAnimation("up", false, [this] { playAnimation("wait", true); });
        if (onFilledLove) onFilledLove();
    });
}

// ---- Sending her home ----

void CSPopupRC01::kickOut() {
    std::string question = "本当に帰ってもらう？";
    if (_isSetVisit) question = "この家具で一緒に遊んでいる\nキャラも帰ってしまいます。\n" + question;
    auto* popup = make<CSPopupSelect>(question);
    popup->onTapYes = [this] { sendHome(); };
    addChild(popup, topmost);
    popup->show();
}

void CSPopupRC01::sendHome() {
    SoundManager::getInstance()->playVoice(
        rowById<CharaEntity>(static_cast<int>(_chara) + 1).value_or(CharaEntity()).voice_kick_out);
    if (onKickOut) onKickOut();
    for (CSPopupRCHeart* heart : _hearts) heart->playKickOut();
    _heartCount = 0;
    updateHeartEffect();
    leave();
}

// ---- Presents ----

void CSPopupRC01::showPresent(const std::vector<PresentEntity>& presents) {
    _presents = presents;
    if (!_isShown) return show([this] { startPresent(); });
    setTapEnabled(false);
    bringNextPresent();
}

void CSPopupRC01::bringNextPresent() {
    scheduleOnce(
        this, "delay_show_next_present", [this] { startPresent(); }, 0.5f);
}

// What she says, cut where a page of the balloon is full.
static std::vector<std::string> paginate(Text* balloon, std::string comment, Size page) {
    auto isContinued = [](char c) { return (c & 0xC0) == 0x80; };  // no page begins within a character
    std::vector<std::string> pages;
    balloon->setArea({page.width, 0});
    while (!comment.empty()) {
        std::size_t end = comment.size();
        balloon->setText(comment);
        while (balloon->size().height > page.height && end > 1) {
            do --end;
            while (end > 1 && isContinued(comment[end]));
            balloon->setText(comment.substr(0, end));
        }
        pages.push_back(comment.substr(0, end));
        comment.erase(0, end);
    }
    balloon->setArea(page);
    return pages;
}

void CSPopupRC01::startPresent() {
    setTapEnabled(false);
    const PresentEntity& present = _presents.front();
    auto* balloon = need<Text>(getCsb(), "//pre_com/Text_03");
    std::string comment = StringUtil::replaceWord(StringUtil::replaceWord(present.comment, "\\n", "\n"), "¥n", "\n");
    _pages = paginate(balloon, comment, {440, 108});
    showNextPage();
    auto* window = need<Widget>(getCsb(), "Goal_popup_BG");
    window->onTouch([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) receivePresent();
    });
    need<Widget>(getCsb(), "Goal_popup_BG/collision")->setTouchEnabled(false);
    SoundManager::getInstance()->playVoice(present.voice_path);
    playAnimation("in_2", false, [this] { playAnimation("wait_2", true); });
}

void CSPopupRC01::showNextPage() {
    if (_pages.empty()) return;
    need<Text>(getCsb(), "//pre_com/Text_03")->setText(_pages.front());
    _pages.erase(_pages.begin());
}

static void playTap() { SoundManager::getInstance()->playEffect("0335d43b022013d3af72ca46a1bd0dfb6528f1c0.png"); }

void CSPopupRC01::receivePresent() {
    playTap();
    if (!_pages.empty()) return showNextPage();
    need<Widget>(getCsb(), "Goal_popup_BG")->onTouch({});
    auto* popup = make<CSPopupRCPresent>(_presents.front());
    popup->onTap = [this, popup] {
        playTap();
        playAnimation("out_2");
        popup->hide([this] {
            game()->getRoomSvc()->saveRecievedPresent(_presents.front());
            _presents.erase(_presents.begin());
            _presents.empty() ? hide() : bringNextPresent();
        });
    };
    addChild(popup, topmost);
    popup->show();
}

void CSPopupRC01::startAR() {
    ARImageDTO image;
    image.type = ARImageDTO::Type::Chara;
    image.charaType = _chara;
    image.clothesId = _clothesId;
    game()->getARSvc()->setARSceneStartInfo(image);
    dispatchEvent("EVENT_CUSTOM_MOVE_TO_AR_SCENE");
}
