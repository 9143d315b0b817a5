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

    std::function<void(BtnTag)> onTapMenuBtn;  // called for each button that has a tag
    std::function<void()> onTapBtnDecrease;    // called for the button that opens the visit history
    CSRoomPlacementMode* getDrawer() const { return _drawer; }
    CSEventBanner* getEventBanner() const { return _banner; }  // returns null when there is no banner

    void updateYen();                           // hides the hint about too little money when the player has enough
    void setDecreaseBtnVisible(bool visible);   // shows or hides the button for the visit history
    void setMovieMenuBtnVisible(bool visible);  // shows or hides the button that films the room
    void setCamaraPanoramaButtonVisible(bool visible);  // shows or hides the button for a photo of a whole wide room
    // Shows or hides the character who says that nobody visits without money.
    void setNoMoneyAnimationVisible(bool visible);
    void setVisitorInOtherRoom(bool isWaiting);  // true: the button to the other rooms shows that somebody waits there

    // ---- Modes: each replaces the usual buttons by its own ----
    void showMenu() { enterMode("menu_in"); }   // hides the usual buttons while the global menu is open
    void hideMenu() { leaveMode("menu_out"); }  // brings the usual buttons back
    void showDeployMenu(bool isAnimated, std::function<void()> shown);  // opens the drawer with the items
    void hideDeployMenu();                                              // closes the drawer
    void showCameraMenu(std::function<void()> shown) { enterMode("camera_in", std::move(shown)); }
    void hideCameraMenu() { leaveMode("camera_out"); }
    void showMovieMenu();  // shows the buttons that film the room
    void hideMovieMenu();  // brings the usual buttons back
    void hideHint();       // removes the text that explains the current mode

    // ---- While recording ----
    // True: shows the button that stops the recording, else the one that starts it.
    void setRecordingState(bool isRecording);
    void setRecordingView(int maxSeconds);  // starts a timer that counts the recorded seconds
    void resetRecordingView();              // sets the shown time to 00:00

private:
    void initHeader(engine::Node* header);
    void addBanner(engine::Node* layoutNode);  // adds a banner, unless there is nothing to advertise
    void initFooter(engine::Node* footer);
    void addRecordingView(engine::Node* recording);
    void openDrawer(bool isAnimated, const std::function<void()>& shown);  // calls `shown`, and opens the drawer
    void enterMode(const std::string& animation, Ended ended = {});        // replaces the usual buttons by others
    void leaveMode(const std::string& animation, Ended ended = {});        // brings the usual buttons back
    void countRecordedSecond(int maxSeconds);                              // called every second of a recording
    void showRecordedTime(int seconds, float progress);  // `progress`: how much of the bar is filled, up to 1
    void showNoMoneyAnimation();                         // shows the character only while the usual buttons are visible

    bool _isLocked;
    CSEventBanner* _banner = nullptr;
    CSBtnDecrease* _historyButton = nullptr;
    SimpleCsb* _otherRoomsButton = nullptr;
    CSRoomPlacementMode* _drawer = nullptr;
    CSRoomCharaCom* _noMoneyHint = nullptr;
    CSIconRecording* _recordingIcon = nullptr;
    RMRecordingBar* _recordingBar = nullptr;
    int _recordedSeconds = 0;
    bool _isNoMoneyWanted = false;  // true: the character appears whenever the usual buttons are visible
    bool _hasUsualButtons = true;   // false while a mode replaces the buttons
};
