#include "Csb/RoomScene/CSPopupRC01.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "Csb/Common/Party/CharaColors.h"
#include "Csb/RoomScene/CSPopupRCPresent.h"
#include "DataModel/Party/CharaDTO.h"
#include "Element/Sugoroku/SGChara.h"
#include "GameEvents.h"
#include "Module/UI/ReadingTime.h"
#include "Service/Album/ARService.h"
#include "Service/Game/CommonService.h"
#include "Service/Room/RoomService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/StringUtil.h"
#include "Utils/ZutaUtils.h"
#include "engine/base/Frame.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/ui/Text.h"

using namespace engine;
using namespace PWUtils;

CSPopupRC01::CSPopupRC01(int roomId, CharaType chara, int clothesId, bool isLoveFilled, bool isSetVisit)
    : CSPopupRC("popup_RC_01.csb", roomId), _chara(chara), _outfit(clothesId), _hasRaisedLove(isLoveFilled),
      _isSetVisit(isSetVisit), _heartCount(isLoveFilled ? heartMax : 0) {}

// The popup opens when the player taps a character who visits the room, or when the character has brought presents.
bool CSPopupRC01::init() {
    CSPopupRC::init();
    setVisitorFigure(make<SGChara>(_chara, _outfit.id));
    getMainChara()->setShy(_hasRaisedLove);  // blushes if the player has filled the hearts before in this visit
    getMainChara()->setFace(_hasRaisedLove ? BaseChara::FaceType::Stroke : BaseChara::FaceType::Wait);
    need<Text>(getGoalPopupBG(), "Text_01")->setText(_outfit.name);
    addNamePlate()->updateUI(_chara);
    addHearts();
    updateUIColor();
    updateLoveRate();
    updateHeartEffect();
    return true;
}

void CSPopupRC01::addHearts() {
    for (std::size_t i = 0; i < heartMax; ++i) {
        Node* layoutNode = need(getGoalPopupBG(), "hearts/node_popup_RC_heart_0" + std::to_string(i + 1));
        auto* heart = addPart<CSPopupRCHeart>(this, layoutNode);
        if (_hasRaisedLove)  // the player has filled the hearts earlier in this visit
            heart->playFilled();
        else
            heart->playDefault();
        _hearts[i] = heart;
    }
}

void CSPopupRC01::updateUIColor() {
    CharaColors colors = colorsOf(_chara);
    Node* window = getGoalPopupBG();
    need(window, "BG_color")->setColor(colors.tint);
    need(window, "BG_dot_color")->setColor(colors.light);
    for (const char* plate : {"clothes_plate", "love/like_plate"}) need(window, plate)->setColor(colors.dark);
    recolorTexts(colors);
    need<Sprite>(window, "love/heart01")->setPicture(pictureFolderOf(_chara) + "popup_RoomChara_heart01.png");
    need<Sprite>(window, "love/heartBG")->setPicture(pictureFolderOf(_chara) + "popup_RoomChara_heartBG.png");
    for (CSPopupRCHeart* heart : _hearts) heart->updateUI(_chara);
}

void CSPopupRC01::recolorTexts(const CharaColors& colors) {
    constexpr Color white{255, 255, 255};
    auto* loveCaption = need<Text>(getGoalPopupBG(), "love/Text_like");
    auto* clothesName = need<Text>(getGoalPopupBG(), "Text_01");
    auto* loveRate = need<Text>(getGoalPopupBG(), "love/Text_02");
    recolor(loveCaption, {.letters = colors.light, .outline = colors.strong, .shadow = colors.strong});
    recolor(clothesName, {.letters = colors.light, .outline = colors.strong, .shadow = white});
    recolor(loveRate, {.letters = white, .outline = colors.strong, .shadow = colors.strong});
}

// The visitor's love for the player, which full hearts raise.
void CSPopupRC01::updateLoveRate() {
    constexpr std::size_t maxDigits = 3;
    constexpr float smallFont = 48;
    const std::string rate = std::to_string(game()->getPlayerCharaInfo(_chara).love_rate);
    auto* text = need<Text>(getGoalPopupBG(), "love/Text_02");
    if (rate.size() > maxDigits) text->setFontSize(smallFont);
    text->setText(rate);
}

void CSPopupRC01::addBtnEvent() {
    CSPopupRC::addBtnEvent();
    addDisableableButton("//btn_AR", [this] { openARCamera(); });
    const bool isTutorial = !common()->isMainTutorialFinished();
    if (!isTutorial) return;
    // In the tutorial, the player first has to fill the visitor's hearts by stroking.
    lockButtons();
    if (isFilledWithLove()) getButtonWick("//btn_close")->unlock();
}

void CSPopupRC01::show(std::function<void()> shown) {
    CSPopupRC::show([this, shown = std::move(shown)] {
        _isShown = true;
        if (shown) shown();
    });
}

// ---- Hearts ----

static void setRunning(Particles* particles, bool isRunning) {
    if (isRunning)
        particles->restart();
    else
        particles->stop();
    particles->setVisible(isRunning);
}

// Called at first, when a stroke has filled a heart, and when the player sends the visitor home: then the effect ends.
void CSPopupRC01::updateHeartEffect() {
    const bool areMostFilled = _heartCount > heartMax / 2;
    const bool areAllFilled = isFilledWithLove();
    setRunning(need<Particles>(getStage(), "Particle_01"), areMostFilled);
    setRunning(need<Particles>(getStage(), "Particle_02"), areAllFilled);
    setPinkLightVisible(areAllFilled);
}

// The light shines behind a visitor whose hearts are all full.
void CSPopupRC01::setPinkLightVisible(bool visible) {
    constexpr int halfTransparent = 127;
    constexpr float seconds = 10 / 60.f;
    Node* light = need(getStage(), "color_pink");
    const bool appears = visible && !light->isVisible();
    if (appears) {
        light->setOpacity(0);
        light->run(fadeTo(seconds, halfTransparent));
    }
    light->setVisible(visible);
}

void CSPopupRC01::onStroked() {
    if (!isFilledWithLove()) fillNextHeart();
    playStrokeAnimation();
}

// Called when the player has stroked the visitor.
void CSPopupRC01::fillNextHeart() {
    CSPopupRCHeart* heart = _hearts[static_cast<std::size_t>(_heartCount)];
    ++_heartCount;
    updateHeartEffect();
    if (isFilledWithLove()) addHeartFullEffect();
    setTapEnabled(false);
    heart->playHeartGet([this] { onHeartFilled(); });
}

void CSPopupRC01::addHeartFullEffect() {
    ZutaUtils::Sound::playVoiceRandom(StringUtil::split(_outfit.wearer.voice_haert_max, ","));
    constexpr float heartScale = 0.8f;
    Particles* hearts = addBurst("particle/heart_03.plist");
    hearts->setScale(heartScale);
    addBurst("particle/heart_03_kira.plist");
}

// Celebrates that the player has filled all of the visitor's hearts.
Particles* CSPopupRC01::addBurst(const char* file) {
    constexpr Vec2 aboveSmallHearts{0, 50};
    auto* particles = make<Particles>(file);
    particles->setPosition(need(getStage(), "Particle_02")->position() + aboveSmallHearts);
    particles->setRemovedWhenFinished(true);
    getStage()->addChild(particles, topmost);
    return particles;
}

void CSPopupRC01::onHeartFilled() {
    const bool raisesLove = isFilledWithLove() && !_hasRaisedLove;
    if (raisesLove)
        celebrateLoveIncrease();
    else
        setTapEnabled(true);
}

// Called once in a visit, when all hearts are full. They hop, and then the visitor's love for the player rises.
void CSPopupRC01::celebrateLoveIncrease() {
    _hasRaisedLove = true;
    sounds()->playEffect(Sound::heartsFull);
    for (CSPopupRCHeart* heart : _hearts) {
        const bool isLast = heart == _hearts.back();
        if (isLast)
            heart->playLoveRateUp([this] { showRaisedLove(); });
        else
            heart->playLoveRateUp();
    }
}

// The animation enlarges the visitor's love rate, which onFilledLove() then updates. Taps have been disabled since the
// last stroke: onFilledLove() also enables them again, unless the visitor now gives presents.
void CSPopupRC01::showRaisedLove() {
    constexpr int framesUntilNumberIsLarge = 5;
    playAnimation("up", [this] { loopAnimation("wait"); });
    fireAfterFrameCount(framesUntilNumberIsLarge, [this] { notify(onFilledLove); });
}

// ---- Sending the visitor home ----

void CSPopupRC01::onTapKickOut() {
    std::string question = "本当に帰ってもらう？";
    if (_isSetVisit) question = "この家具で一緒に遊んでいる\nキャラも帰ってしまいます。\n" + question;
    auto* popup = make<CSPopupSelect>(question);
    popup->onTapYes = [this] { kickOut(); };
    openPopup(this, popup);
}

// The player has sent the visitor home. The popup closes after the farewell.
void CSPopupRC01::kickOut() {
    sounds()->playVoice(_outfit.wearer.voice_kick_out);
    notify(onKickOut);  // makes the visitor leave the room
    sounds()->playEffect(Sound::goodbye);
    setTapEnabled(false);
    for (CSPopupRCHeart* heart : _hearts) heart->playKickOut();
    _heartCount = 0;
    updateHeartEffect();
    playFarewell();
}

// ---- Presents ----

void CSPopupRC01::showPresent(const std::vector<PresentEntity>& presents) {
    _presents = presents;
    if (_isShown)
        startPresent();
    else
        show([this] { startPresent(); });
}

// What a visitor says about a present may not fit the speech balloon. Taps then turn the pages.
static std::vector<std::string> paginate(const std::string& comment, TextStyle style) {
    const auto linesThatFit = static_cast<std::size_t>(style.area.height / lineHeightOf(style));
    const auto linesPerPage = std::max<std::size_t>(linesThatFit, 1);
    const std::vector<std::string> lines = layOut(comment, style).lines;
    std::vector<std::string> pages;
    for (std::size_t i = 0; i < lines.size(); ++i) {
        const bool beginsPage = i % linesPerPage == 0;
        if (beginsPage)
            pages.push_back(lines[i]);
        else
            pages.back() += "\n" + lines[i];
    }
    return pages;
}

// The visitor first says something about the present, page by page. A tap after the last page opens the present.
void CSPopupRC01::startPresent() {
    setTapEnabled(false);  // disables the buttons; a tap on the window shows the next page
    const PresentEntity& present = _presents.front();
    auto* balloon = need<Text>(getCsb(), "//pre_com/Text_03");
    _pages = paginate(StringUtil::withLineBreaks(present.comment), balloon->style());
    showNextPageOfComment();
    need<Widget>(getCsb(), "Goal_popup_BG")->setTouchFunction([this](Widget*, TouchPhase phase) {
        const bool canTurnPage = ReadingTime::isOver(this);  // not at once, else a double tap would skip a page
        if (phase == TouchPhase::Ended && canTurnPage) onTapComment();
    });
    disableStroking();
    sounds()->playVoice(present.voice_path);
    playAnimation("in_2", [this] { loopAnimation("wait_2"); });
}

void CSPopupRC01::showNextPageOfComment() {
    if (_pages.empty()) return;
    need<Text>(getCsb(), "//pre_com/Text_03")->setText(_pages.front());
    _pages.erase(_pages.begin());
    ReadingTime::begin(this);
}

static void playTap() { sounds()->playEffect(Sound::tap); }

void CSPopupRC01::onTapComment() {
    playTap();
    if (_pages.empty())
        openPresent();
    else
        showNextPageOfComment();
}

// Called when the visitor has said everything about the present.
void CSPopupRC01::openPresent() {
    need<Widget>(getCsb(), "Goal_popup_BG")->setTouchFunction({});  // taps no longer call onTapComment()
    auto* popup = make<CSPopupRCPresent>(_presents.front());
    popup->onTap = [this, popup] {
        playTap();
        playAnimation("out_2");  // hides the visitor's comment
        popup->hide([this] { onPresentTaken(); });
    };
    addChild(popup, topmost);
    popup->show();
}

void CSPopupRC01::onPresentTaken() {
    constexpr float pause = 0.5f;
    rooms()->saveRecievedPresent(_presents.front());
    _presents.erase(_presents.begin());
    if (_presents.empty())
        hide();
    else
        scheduleOnce(this, "delay_show_next_present", pause, [this] { startPresent(); });
}

void CSPopupRC01::openARCamera() {
    ARImageDTO image;
    image.type = ARImageDTO::Type::Chara;
    image.charaType = _chara;
    image.clothesId = _outfit.id;
    game()->getARSvc()->setARSceneStartInfo(image);
    dispatchEvent(GameEvent::moveToArScene);
}
