#include "Csb/SugorokuScene/SquareEffect/CSSquareCutin.h"
#include "Csb/Common/Album/CSPopupShare.h"
#include "Csb/Common/Game/CSBtnCamera.h"
#include "Csb/Common/Party/CharaLooks.h"
#include "Csb/Common/Party/OutlineGuideChara.h"
#include "GameManager.h"
#include "Service/Board/Squares.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/AdService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/base/Frame.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Touch.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace {

struct Look {
    std::string icon = "";                              // a node in the balloon; "": none
    bool hasPicture = false;                            // a large one, above the balloon
    std::string CollaboCharaEntity::* voice = nullptr;  // null: the leader does not appear

    bool hasLeader() const { return voice; }
    // Makes room for the picture or the leader.
    const char* balloonAnimation() const {
        if (hasPicture) return "position_03";
        return hasLeader() ? "position_02" : "position_01";
    }
};

// What appears on the screen when the party lands on a square of this type, besides the text: an icon, a large picture,
// or the party's leader, who says `voice`.
Look lookOf(CSSquareCutin::SquareType type) {
    using enum CSSquareCutin::SquareType;
    switch (type) {
    case Lucky: return {.icon = "img1"};
    case LuckyDrawn: return {.icon = "img1", .hasPicture = true};
    case Dice: return {.icon = "img2", .voice = &CollaboCharaEntity::voice_dice_recover_event};
    case Mystery: return {.icon = "img3"};
    case CharaMystery: return {.icon = "img3", .hasPicture = true};
    case EventVideo: return {.voice = &CollaboCharaEntity::voice_video_square_reward};
    case VideoFailed: return {.voice = &CollaboCharaEntity::voice_video_square_failed};
    case Event: return {.icon = "eve_item"};
    case EventItemDrawn: return {.icon = "eve_item", .hasPicture = true};
    case DungeonMiddleBoss:
    case DungeonLargeBoss: break;  // shows only the text
    }
    return {};
}

int leaderId() { return idOf(sugoroku()->getLeadCharaType()); }

}  // namespace

// When the party has landed on a square, a balloon says what this brings. On some squares, a large picture or the
// party's leader appears, too.
bool CSSquareCutin::init() {
    BaseCsb::init();
    constexpr int behindAll = -1;
    _background = make<SimpleCsb>("BG_arrow.csb");
    addChild(_background, behindAll);
    _balloon = addPart<SimpleCsb>(this, need(getCsb(), "node_eve_comment"), "eve_comment.csb");
    addPicture();
    const Look look = lookOf(_type);
    playAnimation(look.balloonAnimation());
    initIcon();
    if (look.hasLeader()) {
        _leader = make<OutlineGuideChara>(leaderId());
        need(getCsb(), "node_eve_chara")->addChild(_leader);
    }
    return true;
}

void CSSquareCutin::addPicture() {
    _picture = addPart<SimpleCsb>(this, need(getCsb(), "node_eve_img"), "eve_img.csb");
    _picture->getCsb()->setVisible(false);
    auto* camera = addPart<CSBtnCamera>(this, need(_picture->getCsb(), "//node_btn_camera"));
    camera->onTap = [this] { openPopup(this, make<CSPopupShare>()); };
}

void CSSquareCutin::initIcon() {
    Node* content = need(_balloon->getCsb(), "comBG_01");
    const std::string icon = lookOf(_type).icon;
    for (const char* name : {"img1", "img2", "img3", "eve_item"}) need(content, name)->setVisible(name == icon);
    if (icon.empty()) need(content, "Text_01")->setX(content->size().width / 2);
    if (icon == "eve_item") need<Sprite>(content, icon)->setPicture(events()->getEventInfo(_eventId).event_item_image);
}

void CSSquareCutin::updateUI(const SquareReport& report) {
    need<Text>(_balloon->getCsb(), "comBG_01/Text_01")->setText(report.text);
    if (lookOf(_type).hasPicture && !report.picture.empty())
        need<Sprite>(_picture->getCsb(), "clipping/comBG/IMG")->setPicture(report.picture);
}

// Some mystery squares work only while a certain character leads the party. The icon shows this character.
void CSSquareCutin::updateMysteryUI(const MysterySquareEntity& effect, GimmickGID square) {
    updateUI({effect.text, effect.image_path});
    const int leader = squareKindOf(square).leader;  // 0 if the square works for all leaders
    constexpr int questionMark = 7;
    const std::string shownIcon = "img_0" + std::to_string(leader != 0 ? leader : questionMark);
    for (auto& icon : need(_balloon->getCsb(), "comBG_01/img3")->children())
        icon->setVisible(icon->name() == shownIcon);
}

// ---- Videos ----

// Offers a reward for watching a video. The player can refuse.
void CSSquareCutin::updateEventVideoUI(const SquareReport& offer) {
    updateUI(offer);
    for (const char* name : {"comBG_01/btn_mov", "comBG_01/btn_cancel"}) {
        auto* button = need<Button>(_balloon->getCsb(), name);
        button->setVisible(true);
        button->setEnabled(true);
    }
    // Counts this tap in `_videoTaps`, and plays a video. If there is none, or if several taps have not started one,
    // onVideoFailed() is called instead, which may show another ad.
    _balloon->addButton("//btn_mov", [this] {
        game()->getAdSvc()->playVideoOrInterstialAd(AdService::VideoRewardType::VideoSquare, _videoTaps, onVideoFailed);
    });
    _balloon->addButton("//btn_cancel", [this] { hide(); });
}

void CSSquareCutin::lockPlayVideoAdBtn() {
    if (ButtonWick* play = _balloon->getButtonWick("//btn_mov")) play->lock();
}

void CSSquareCutin::updateVideoFailedUI() { updateUI(sugoroku()->getVideoFailedReport()); }

void CSSquareCutin::updateVideoFailedUI(int baseItems, const std::string& kind) {
    constexpr const char* eventItems = "I";
    if (kind == eventItems) updateUI(sugoroku()->getMissedItemsReport(_eventId, baseItems));
}

// ---- Showing and hiding ----

// Tells the player what the party's square has brought.
void CSSquareCutin::show() {
    sounds()->playEffect(Sound::stamp);
    _background->playAnimation("in");
    _balloon->playAnimation("in", [this] {
        _balloon->loopAnimation("wait");
        const bool hasButtons = _type == SquareType::EventVideo;
        if (!hasButtons) closeOnTouch();
    });
    if (lookOf(_type).hasPicture) {
        _picture->getCsb()->setVisible(true);
        _picture->playAnimation("in", [this] { _picture->loopAnimation("wait"); });
    }
    if (_leader) showLeader();
}

void CSSquareCutin::showLeader() {
    const CollaboCharaEntity lines = charaLines(leaderId());
    const auto voiceMember = lookOf(_type).voice;
    sounds()->playVoice(lines.*voiceMember);
    _leader->show();
}

void CSSquareCutin::closeOnTouch() {
    need(_balloon->getCsb(), "comBG_01/next")->setVisible(true);
    auto touches = std::make_unique<TouchListener>();
    touches->swallows = true;
    touches->began = [this](Touch&) {
        hide();
        return true;
    };
    setTouchListener(std::move(touches));
}

// Closes the balloon that has told the player what the party's square brings. Then the party can travel on.
void CSSquareCutin::hide() {
    const bool isClosing = isIgnoringTouches();  // the player has tapped twice
    if (isClosing) return;
    setIgnoringTouches(true);  // while the balloon closes, taps do nothing, neither here nor on the board behind it
    sounds()->playEffect(Sound::commentIn);
    _balloon->playAnimation("out", [this] {
        setTouchListener(nullptr);  // from now on, the board gets the taps again
        _frozenCounts.reset();      // from now on, the header's counts include the prize
        notify(onHide);             // lets the party travel on
    });
    _background->playAnimation("out");
    if (lookOf(_type).hasPicture) _picture->playAnimation("out");
    if (_leader) _leader->hide();
    constexpr float secondsUntilGone = 1;  // all closing animations are shorter than this
    scheduleOnce(this, "removeDelay", secondsUntilGone, [this] { removeFromParent(); });
}
