#pragma once
#include "Csb/Common/Game/CSBtnDecrease.h"
#include "Csb/RoomScene/CSRoomCharaCom.h"
#include "Csb/RoomScene/CSRoomPlacementMode.h"
#include "Module/UI/SimpleCsb.h"

class CSEventBanner;
class CSIconRecording;
class RMRecordingBar;

// The HUD of a room: money and cameras at the top, the buttons to other screens at the bottom. While the player places
// items, a drawer replaces those buttons. The HUD reports each tapped button to its scene.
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

    // A locked room has no visitors, so it lacks the parts of the HUD that concern them.
    explicit CSRoomScene(bool isLocked) : BaseCsb("room_scene5.csb"), _isLocked(isLocked) {}
    bool init() override;
    void onExitTransitionDidStart() override;

    std::function<void(BtnTag)> onTapMenuBtn;
    std::function<void()> onTapBtnDecrease;  // the button that opens the visit history
    CSRoomPlacementMode* getDrawer() const { return _drawer; }
    CSEventBanner* getEventBanner() const { return _banner; }  // null when there is none

    void updateYen();
    void setDecreaseBtnVisible(bool visible);
    void setMovieMenuBtnVisible(bool visible);
    void setCamaraPanoramaButtonVisible(bool visible);
    void setNoMoneyAnimationVisible(bool visible);
    void setVisitorInOtherRoom(bool isWaiting);  // marks the button that leads to the other rooms

    // ---- Modes: each slides the usual buttons away and shows its own controls ----
    void showMenu() { enterMode("menu_in"); }
    void hideMenu() { leaveMode("menu_out"); }
    void showDeployMenu(bool isAnimated, std::function<void()> shown);
    void hideDeployMenu();
    void showCameraMenu(std::function<void()> shown) { enterMode("camera_in", std::move(shown)); }
    void hideCameraMenu() { leaveMode("camera_out"); }
    void showMovieMenu();
    void hideMovieMenu();
    void hideHint();  // hides the text on how to use the mode, until a mode is entered again

    // ---- While recording ----
    void setRecordingState(bool isRecording);
    void setRecordingView(int maxSeconds);  // starts the clock and the progress bar
    void resetRecordingView();

private:
    void initHeader(engine::Node* header);
    void initFooter(engine::Node* footer);
    void enterMode(const std::string& animation, Ended ended = {});
    void leaveMode(const std::string& animation, Ended ended = {});
    void showRecordedTime(int seconds, float progress);
    void showNoMoneyAnimation();

    bool _isLocked;
    CSEventBanner* _banner = nullptr;
    CSBtnDecrease* _history = nullptr;
    SimpleCsb* _rooms = nullptr;
    CSRoomPlacementMode* _drawer = nullptr;
    CSRoomCharaCom* _noMoney = nullptr;
    CSIconRecording* _recordingIcon = nullptr;
    RMRecordingBar* _recordingBar = nullptr;
    int _recordedSeconds = 0;
    bool _isNoMoneyWanted = false, _hasUsualButtons = true;
};
