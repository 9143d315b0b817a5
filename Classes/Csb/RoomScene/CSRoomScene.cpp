#include "Csb/RoomScene/CSRoomScene.h"
#include "Csb/Common/Board/CSMoney.h"
#include "Csb/Common/Event/CSEventBanner.h"
#include "Csb/Common/Game/CSBtnCamera.h"
#include "Csb/RoomScene/CSIconRecording.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "Element/Room/RMRecordingBar.h"
#include "GameManager.h"
#include "Native/AdNativeBridge.h"
#include "Utils/StringUtil.h"
#include "engine/base/Frame.h"
#include "engine/scene/Action.h"
#include "engine/ui/Text.h"

using namespace engine;
using namespace NativeExt;

static const std::string recordingTimer = "update_progress_scheduler";

bool CSRoomScene::init() {
    BaseCsb::init();
    initHeader(need(getCsb(), "header"));
    initFooter(need(getCsb(), "footer"));
    constexpr struct {
        BtnTag tag;
        const char* path;
    } buttons[] = {{BtnTag::Map, "//btn_Map"},
                   {BtnTag::Shop, "//btn_shop"},
                   {BtnTag::Interior, "//btn_interior"},
                   {BtnTag::Extension, "//btn_extension"},
                   {BtnTag::Placement, "//btn_placement"},
                   {BtnTag::PutAway, "//btn_PutAway"},
                   {BtnTag::CameraAll, "//btn_camera_all"},
                   {BtnTag::CameraPano, "//btn_camera_pano"},
                   {BtnTag::Movie, "//btn_movie"},
                   {BtnTag::StartRecording, "//btn_mov"},
                   {BtnTag::StopRecording, "//btn_stop"},
                   {BtnTag::Return, "//btn_Return"}};
    for (auto& [tag, path] : buttons) addButton(path, [this, tag = tag] { onTapMenuBtn(tag); });
    gotoEndFrameAndPause("menu_out");  // shows the usual buttons
    return true;
}

void CSRoomScene::onExitTransitionDidStart() {
    BaseCsb::onExitTransitionDidStart();
    unschedule(this, recordingTimer);
}

void CSRoomScene::initHeader(Node* header) {
    addPart<CSMoney>(this, need(header, "node_money"));
    Node* padlock = need(header, "close");
    padlock->setVisible(_isLocked);
    addBanner(need(header, "node_eve_gacha_banner"));
    _historyButton = addPart<CSBtnDecrease>(this, need(header, "node_btn_decrease"));  // lists past visitors
    _historyButton->onTap = [this] { onTapBtnDecrease(); };

    // Nobody visits a locked room, so there is nobody to photograph.
    Node* cameraNode = need(header, "node_btn_camera");
    if (_isLocked) {
        cameraNode->setVisible(false);
    } else {
        auto* camera = addPart<CSBtnCamera>(this, cameraNode);
        camera->onTap = [this] { onTapMenuBtn(BtnTag::Camera); };
    }
}

// The banner leads to current events, offers and news, if there are any.
void CSRoomScene::addBanner(Node* layoutNode) {
    _banner = addPart<CSEventBanner>(this, layoutNode, CSEventBanner::Type::Rotating);
    const bool hasPicture = _banner->updateBannerImage();
    if (hasPicture) return;
    _banner->removeFromParent();
    _banner = nullptr;
    layoutNode->setVisible(false);
}

// The footer has a button to the player's other rooms. Its other parts appear only when needed: a drawer from which the
// player furnishes the room, a character who says that nobody visits a player with too little money, and a clock for
// films.
void CSRoomScene::initFooter(Node* footer) {
    _otherRoomsButton = addPart<SimpleCsb>(this, need(footer, "ways/node_btn_extension"), "btn_extension.csb");
    _drawer = make<CSRoomPlacementMode>();
    need(footer, "node_drawer")->addChild(_drawer);
    _noMoneyHint = addPart<CSRoomCharaCom>(this, need(footer, "node_room_chara_com"));
    _noMoneyHint->onTouched = [this] { setNoMoneyAnimationVisible(false); };
    addRecordingDisplay(need(footer, "record_node/Panel_White_0"));
}

void CSRoomScene::addRecordingDisplay(Node* layoutNode) {
    _recordingIcon = addPart<CSIconRecording>(this, need(layoutNode, "node_icon_recording"));
    _recordingBar = addPart<RMRecordingBar>(this, need(layoutNode, "node_bar"));
    _recordingBar->getCsb()->setVisible(false);
    resetRecordingView();
}

void CSRoomScene::setDecreaseBtnVisible(bool visible) {
    if (visible && !_isLocked)
        _historyButton->show();
    else
        _historyButton->hide();
}

void CSRoomScene::setMovieMenuBtnVisible(bool visible) { getButton("//btn_movie")->setVisible(visible && !_isLocked); }

// Changes the button's opacity, because the animations of the camera mode set whether it is visible.
void CSRoomScene::setCamaraPanoramaButtonVisible(bool visible) {
    need(getCsb(), "footer/panorama")->setOpacity(visible ? 255 : 0);
    getButton("//btn_camera_pano")->setTouchEnabled(visible);
}

void CSRoomScene::setOtherRoomVisitorHintVisible(bool visible) {
    _otherRoomsButton->playAnimation(visible ? "come" : "default", /*loop=*/visible);
}

// ---- Money ----

void CSRoomScene::updateYen() {
    if (player().yen >= game()->getRoomParam().minimum_chara_visit_money) setNoMoneyAnimationVisible(false);
}

void CSRoomScene::setNoMoneyAnimationVisible(bool visible) {
    _isNoMoneyWanted = visible && !_isLocked;
    showNoMoneyAnimation();
}

void CSRoomScene::showNoMoneyAnimation() {
    if (_isNoMoneyWanted && _hasUsualButtons)
        _noMoneyHint->show();
    else
        _noMoneyHint->hide();
}

// ---- Modes ----

void CSRoomScene::replaceUsualButtons(const std::string& animation, Ended ended) {
    _hasUsualButtons = false;
    showNoMoneyAnimation();
    playAnimation(animation, std::move(ended));
}

// Called when the player has finished furnishing, photographing or filming the room, or has closed the menu.
void CSRoomScene::restoreUsualButtons(const std::string& animation, Ended ended) {
    playAnimation(animation, [this, ended = std::move(ended)] {
        _hasUsualButtons = true;
        showNoMoneyAnimation();                               // shows the hint again if money is lacking
        getButton("//btn_placement")->setTouchEnabled(true);  // showDeployMenu() has disabled it
        if (ended) ended();
    });
}

// The player begins to furnish the room: first the usual buttons leave, and then a drawer with furniture opens.
void CSRoomScene::showDeployMenu(bool isAnimated, std::function<void()> onOpening) {
    getButton("//btn_placement")->setTouchEnabled(false);
    getButton("//btn_Return")->setTouchEnabled(false);  // openDrawer() enables it again
    auto open = [this, isAnimated, onOpening = std::move(onOpening)] {
        onOpening();  // the room moves up, to make space for the drawer
        openDrawer(isAnimated);
    };
    if (isAnimated) {
        replaceUsualButtons("placement_in", open);  // calls open() when the buttons have left
    } else {  // the player has come from another screen to place an item, and finds the drawer open
        replaceUsualButtons("placement_in");   // also hides the hint about too little money
        gotoEndFrameAndPause("placement_in");  // skips the animation, so that the buttons are gone at once
        open();
    }
}

void CSRoomScene::openDrawer(bool isAnimated) {
    _drawer->showDeployMenu(isAnimated);
    getButton("//btn_Return")->setTouchEnabled(true);
}

void CSRoomScene::hideDeployMenu() {
    _drawer->hideDeployMenu();
    restoreUsualButtons("placement_out");
}

void CSRoomScene::hideHint() {
    constexpr float seconds = 0.2f;
    for (const char* hint : {"placement_hint", "camera_hint"}) need(getCsb(), hint)->run(fadeOut(seconds));
}

// ---- Recording a film ----

// Records nothing yet: the player starts the film with a button.
void CSRoomScene::showMovieMenu() {
    AdNativeBridge::stopAdstirBanner();  // else the ad would be on the film
    resetRecordingView();
    _recordingBar->getCsb()->setVisible(false);
    replaceUsualButtons("mov_in", [this] {
        _recordingBar->getCsb()->setVisible(true);
        AdNativeBridge::stopAdstirBanner();  // the ad may have come back during the animation
    });
}

void CSRoomScene::hideMovieMenu() {
    restoreUsualButtons("mov_out", [this] {
        _recordingBar->getCsb()->setVisible(false);
        AdNativeBridge::startAdstirBanner();
    });
}

void CSRoomScene::setRecordingState(bool isRecording) {
    if (isRecording) _recordingBar->setPercent(0);
    _recordingIcon->setAnimationVisible(isRecording);
    gotoStartFrameAndPause(isRecording ? "stop" : "mov");  // the button that stops or starts the recording
    unschedule(this, recordingTimer);
}

void CSRoomScene::setRecordingView(int maxSeconds) {
    constexpr float everySecond = 1;
    const int limit = std::max(maxSeconds, 1);
    _recordedSeconds = 0;
    schedule(this, recordingTimer, [this, limit](float) { countRecordedSecond(limit); }, everySecond);
}

// Only updates the display: the recorder itself stops after `maxSeconds`.
void CSRoomScene::countRecordedSecond(int maxSeconds) {
    _recordedSeconds = std::min(_recordedSeconds + 1, maxSeconds);
    showRecordedTime(_recordedSeconds, static_cast<float>(_recordedSeconds) / static_cast<float>(maxSeconds));
}

void CSRoomScene::resetRecordingView() { showRecordedTime(0, 0); }

void CSRoomScene::showRecordedTime(int seconds, float progress) {
    using PWUtils::StringUtil::padded;
    const std::string clock = padded(seconds / 60, 2) + ":" + padded(seconds % 60, 2);
    need<Text>(getCsb(), "footer/record_node/Panel_White_0/Text_02")->setText(clock);
    _recordingBar->setPercent(progress);
}
