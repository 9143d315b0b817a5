#pragma once
#include "Csb/Common/Game/CSBtnDecrease.h"
#include "Csb/RoomScene/CSRoomCharaCom.h"
#include "Csb/RoomScene/CSRoomPlacementMode.h"
#include "Module/UI/SimpleCsb.h"

class CSEventBanner;
class CSIconRecording;
class RMRecordingBar;

// What a room's screen shows around the room: money and cameras at the top, and at the bottom the buttons to other
// screens or, while the player places items, a drawer. Each tap is reported to the scene.
class CSRoomScene : public BaseCsb {
public:
    enum class BtnTag {
        Map,
        Shop,
        Interior,
        Extension,
        Placement,
        PutAway,
        CameraAll,
        CameraPano,
        Movie,
        StartRecording,
        StopRecording,
        Return,
        Camera = 13
    };

    // A locked room has no visitors, and nothing that concerns them.
    explicit CSRoomScene(bool isLocked) : BaseCsb("room_scene5.csb"), _isLocked(isLocked) {}
    bool init() override;
    void onExitTransitionDidStart() override;

    std::function<void(BtnTag)> onTapMenuBtn;
    std::function<void()> onTapBtnDecrease;  // for the visit history
    CSRoomPlacementMode* getDrawer() const { return _drawer; }
    CSEventBanner* getEventBanner() const { return _banner; }

    void updateYen();                          // also the hint about too little money
    void setDecreaseBtnVisible(bool visible);  // the button for the visit history
    void setMovieMenuBtnVisible(bool visible);
    void setCamaraPanoramaButtonVisible(bool visible);  // the button for a photo of a whole wide room
    // The character who says that nobody visits a player with too little money.
    void setNoMoneyAnimationVisible(bool visible);
    // The hint is on the button that leads to the other rooms.
    void setOtherRoomVisitorHintVisible(bool visible);

    // ---- Modes: each replaces the usual buttons by its own ----
    void showMenu() { replaceUsualButtons("menu_in"); }  // while the global menu is open
    void hideMenu() { restoreUsualButtons("menu_out"); }
    // Opens the drawer from which the player drags items into the room. Just before, calls `onOpening`.
    void showDeployMenu(bool isAnimated, std::function<void()> onOpening);
    void hideDeployMenu();
    void showCameraMenu(std::function<void()> shown) { replaceUsualButtons("camera_in", std::move(shown)); }
    void hideCameraMenu() { restoreUsualButtons("camera_out"); }
    void showMovieMenu();
    void hideMovieMenu();
    void hideHint();  // the text that explains the current mode

    // ---- While recording ----
    // Also stops the timer that setRecordingView() starts.
    void setRecordingState(bool isRecording);
    void setRecordingView(int maxSeconds);  // starts a timer that counts the seconds
    void resetRecordingView();

private:
    void initHeader(engine::Node* header);
    void addBanner(engine::Node* layoutNode);
    void initFooter(engine::Node* footer);
    void addRecordingDisplay(engine::Node* layoutNode);
    void openDrawer(bool isAnimated);
    void replaceUsualButtons(const std::string& animation, Ended ended = {});
    void restoreUsualButtons(const std::string& animation, Ended ended = {});
    void countRecordedSecond(int maxSeconds);
    void showRecordedTime(int seconds, float progress);  // `progress`: from 0 to 1
    void showNoMoneyAnimation();                         // hides it unless _isNoMoneyWanted and _hasUsualButtons

    bool _isLocked;
    CSEventBanner* _banner = nullptr;
    CSBtnDecrease* _historyButton = nullptr;
    SimpleCsb* _otherRoomsButton = nullptr;
    CSRoomPlacementMode* _drawer = nullptr;
    CSRoomCharaCom* _noMoneyHint = nullptr;
    CSIconRecording* _recordingIcon = nullptr;
    RMRecordingBar* _recordingBar = nullptr;
    int _recordedSeconds = 0;
    // The hint about too little money is hidden while a mode replaces the usual buttons.
    bool _isNoMoneyWanted = false;
    bool _hasUsualButtons = true;
};
