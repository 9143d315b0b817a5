#pragma once
#include "Csb/Common/Game/CSBtnDecrease.h"
#include "Csb/RoomScene/CSRoomCharaCom.h"
#include "Csb/RoomScene/CSRoomPlacementMode.h"
#include "Module/UI/SimpleCsb.h"

class CSEventBanner;
class CSIconRecording;
class RMRecordingBar;

// What a room's screen shows around the room: money and cameras at the top, and the buttons to other screens at the
// bottom. While the player places items, a drawer replaces the buttons at the bottom. This view does not react to its
// buttons itself: it reports each tap to the scene.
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

    // A locked room has no visitors, so the parts that concern visitors are hidden.
    explicit CSRoomScene(bool isLocked) : BaseCsb("room_scene5.csb"), _isLocked(isLocked) {}
    bool init() override;
    void onExitTransitionDidStart() override;

    std::function<void(BtnTag)> onTapMenuBtn;  // called with the tag of the tapped button
    std::function<void()> onTapBtnDecrease;    // called for the button that opens the visit history
    // Returns the drawer from which the player furnishes the room.
    CSRoomPlacementMode* getDrawer() const { return _drawer; }
    CSEventBanner* getEventBanner() const { return _banner; }  // returns null when there is no banner

    void updateYen();                           // hides the hint about too little money when the player has enough
    void setDecreaseBtnVisible(bool visible);   // shows or hides the button for the visit history
    void setMovieMenuBtnVisible(bool visible);  // shows or hides the button that films the room
    void setCamaraPanoramaButtonVisible(bool visible);  // shows or hides the button for a photo of a whole wide room
    // Shows or hides the character who says that nobody visits a player with too little money.
    void setNoMoneyAnimationVisible(bool visible);
    // The hint is on the button that leads to the other rooms, and says that a visitor is in one of them.
    void setOtherRoomVisitorHintVisible(bool visible);

    // ---- Modes: each replaces the usual buttons by its own ----
    void showMenu() { replaceUsualButtons("menu_in"); }   // hides the usual buttons while the global menu is open
    void hideMenu() { restoreUsualButtons("menu_out"); }  // brings the usual buttons back
    // Opens the drawer with the items, from which the player furnishes the room. Calls `onOpening` just before.
    void showDeployMenu(bool isAnimated, std::function<void()> onOpening);
    void hideDeployMenu();  // closes the drawer, and brings the usual buttons back
    // Shows the buttons for photos instead of the usual buttons, and then calls `shown`.
    void showCameraMenu(std::function<void()> shown) { replaceUsualButtons("camera_in", std::move(shown)); }
    void hideCameraMenu() { restoreUsualButtons("camera_out"); }  // brings the usual buttons back
    void showMovieMenu();                                         // shows the buttons that film the room
    void hideMovieMenu();                                         // brings the usual buttons back
    void hideHint();                                              // removes the text that explains the current mode

    // ---- While recording ----
    // True: shows the button that stops the recording. False: shows the button that starts a recording.
    void setRecordingState(bool isRecording);
    void setRecordingView(int maxSeconds);  // starts a timer that counts the recorded seconds, up to `maxSeconds`
    void resetRecordingView();              // sets the shown time to 00:00

private:
    void initHeader(engine::Node* header);               // adds the money, a banner, and the buttons at the top
    void addBanner(engine::Node* layoutNode);            // adds a banner, unless there is nothing to advertise
    void initFooter(engine::Node* footer);               // adds the parts at the bottom, such as the drawer
    void addRecordingDisplay(engine::Node* layoutNode);  // adds the icon and the bar of a recording
    void openDrawer(bool isAnimated);                    // opens the drawer, and enables the button that closes it
    // Plays an animation of the layout which replaces the usual buttons by others, and then calls `ended`.
    void replaceUsualButtons(const std::string& animation, Ended ended = {});
    // Plays an animation of the layout which brings the usual buttons back, and then calls `ended`.
    void restoreUsualButtons(const std::string& animation, Ended ended = {});
    // Called every second of a recording. Updates the clock and the bar, which stop at `maxSeconds`.
    void countRecordedSecond(int maxSeconds);
    // Shows the recorded time, and fills the bar. `progress`: how much of the bar is full, from 0 to 1.
    void showRecordedTime(int seconds, float progress);
    // Shows the character with the hint about too little money if the hint is wanted and the usual buttons are visible.
    // Otherwise hides the character.
    void showNoMoneyAnimation();

    bool _isLocked;
    CSEventBanner* _banner = nullptr;
    CSBtnDecrease* _historyButton = nullptr;
    SimpleCsb* _otherRoomsButton = nullptr;
    CSRoomPlacementMode* _drawer = nullptr;
    CSRoomCharaCom* _noMoneyHint = nullptr;
    CSIconRecording* _recordingIcon = nullptr;
    RMRecordingBar* _recordingBar = nullptr;
    int _recordedSeconds = 0;
    // Whether to show the hint about too little money. The hint is hidden while a mode replaces the usual buttons.
    bool _isNoMoneyWanted = false;
    bool _hasUsualButtons = true;  // false while a mode replaces the buttons
};
