#pragma once
#include "Csb/Common/Game/CSBtnDecrease.h"
#include "Csb/RoomScene/CSRoomCharaCom.h"
#include "Csb/RoomScene/CSRoomPlacementMode.h"
#include "Module/UI/SimpleCsb.h"

class CSEventBanner;
class CSIconRecording;
class RMRecordingBar;

// What a room's screen shows around the room: money and cameras at the top, and the buttons to other screens at the
// bottom. While the player places items, a drawer replaces the buttons at the bottom. A tap on a button is reported to
// the scene.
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

    // A locked room has no visitors, so the parts that concern them are hidden.
    explicit CSRoomScene(bool isLocked) : BaseCsb("room_scene5.csb"), _isLocked(isLocked) {}
    bool init() override;
    void onExitTransitionDidStart() override;

    std::function<void(BtnTag)> onTapMenuBtn;
    std::function<void()> onTapBtnDecrease;  // the button that opens the visit history
    CSRoomPlacementMode* getDrawer() const { return _drawer; }
    CSEventBanner* getEventBanner() const { return _banner; }  // null when there is none

    void updateYen();                                   // call this when the player's money has changed
    void setDecreaseBtnVisible(bool visible);           // shows or hides the button for the visit history
    void setMovieMenuBtnVisible(bool visible);          // shows or hides the button that films the room
    void setCamaraPanoramaButtonVisible(bool visible);  // shows or hides the button for a photo of a whole wide room
    void setNoMoneyAnimationVisible(bool visible);      // a character says that nobody visits without money
    void setVisitorInOtherRoom(bool isWaiting);         // marks the button that leads to the other rooms

    // ---- Modes: in each, other buttons take the place of the usual ones ----
    void showMenu() { enterMode("menu_in"); }                           // makes room for the global menu
    void hideMenu() { leaveMode("menu_out"); }                          // brings the usual buttons back
    void showDeployMenu(bool isAnimated, std::function<void()> shown);  // opens the drawer with the items
    void hideDeployMenu();                                              // closes the drawer
    void showCameraMenu(std::function<void()> shown) { enterMode("camera_in", std::move(shown)); }
    void hideCameraMenu() { leaveMode("camera_out"); }
    void showMovieMenu();  // shows the buttons that film the room
    void hideMovieMenu();
    void hideHint();  // removes the text that explains the current mode

    // ---- While recording ----
    void setRecordingState(bool isRecording);  // shows the button that stops or starts the recording
    void setRecordingView(int maxSeconds);     // starts a timer that counts the recorded seconds
    void resetRecordingView();                 // shows 00:00

private:
    void initHeader(engine::Node* header);
    void addBanner(engine::Node* layoutNode);  // adds none if there is nothing to advertise
    void initFooter(engine::Node* footer);
    void addRecordingView(engine::Node* recording);
    void openDrawer(bool isAnimated, const std::function<void()>& shown);
    void enterMode(const std::string& animation, Ended ended = {});  // replaces the usual buttons by others
    void leaveMode(const std::string& animation, Ended ended = {});  // brings the usual buttons back
    void countRecordedSecond(int maxSeconds);
    void showRecordedTime(int seconds, float progress);  // fills the bar when `progress` is 1
    void showNoMoneyAnimation();                         // hides the character while a mode is open

    bool _isLocked;
    CSEventBanner* _banner = nullptr;
    CSBtnDecrease* _history = nullptr;
    SimpleCsb* _rooms = nullptr;
    CSRoomPlacementMode* _drawer = nullptr;
    CSRoomCharaCom* _noMoney = nullptr;
    CSIconRecording* _recordingIcon = nullptr;
    RMRecordingBar* _recordingBar = nullptr;
    int _recordedSeconds = 0;
    bool _isNoMoneyWanted = false;  // the hint about too little money is shown whenever the usual buttons are
    bool _hasUsualButtons = true;   // no mode is open
};
