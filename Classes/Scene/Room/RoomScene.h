#pragma once
#include "Csb/RoomScene/CSRoomScene.h"
#include "Element/Room/RoomDragLayer.h"
#include "Element/Room/RoomPhotos.h"
#include "Scene/SceneWick.h"
#include "Service/Room/RoomService.h"
#include "Sounds.h"

class CSPopupRC01;

// The screen of the player's room, where they place furniture, meet visitors, and take photos and films.
class RoomScene : public SceneWick {
public:
    // What the player sees first.
    enum class StartType {
        Ordinary,
        PlacementWithItem,  // the drawer, and an item to place, which they have just bought or chosen
        Placement,          // the drawer with their furniture
        MenuOpen
    };
    explicit RoomScene(StartType startType = StartType::Ordinary, const MakeOverItemDTO& item = {});
    static SceneStackInfo at(StartType start) {
        return SceneStackInfo(SceneType::Room, TransitionPW::Type::White, start);
    }
    static SceneStackInfo at(StartType start, const MakeOverItemDTO& item) {
        return SceneStackInfo(SceneType::Room, TransitionPW::Type::White, start, item);
    }
    static void prepareVisits(StartType startType);  // call this before a room is created

    void initMenu(int z, int giftPopupZ) override;
    void onEnterTransitionDidFinish() override;
    void onExitTransitionDidStart() override;

protected:
    const char* music() const override { return Sound::roomMusic; }
    void initUI() override;
    void onResume() override;
    void onTapEventBanner(const engine::Value& banner) override;

    RoomBG* getRoom() const { return _room; }
    CSRoomScene* getHud() const { return _hud; }
    RoomDragLayer* getDragLayer() const { return _drag; }

    // ---- The player's actions; the tutorial overrides these ----
    virtual void onTapMenuBtn(CSRoomScene::BtnTag button);            // called for all buttons of the room
    virtual void dragEnd(bool isPlaced);                              // called when the player has dropped an item
    virtual CSPopupRC01* showCharaPopup(const VisitCharaDTO& visit);  // shows a visitor close up, to be stroked
    virtual void onFilledLove(CSPopupRC01* popup, const VisitCharaDTO& visit);  // the visitor has been stroked enough
    void deployRegisterdItem();  // shows the stored furniture and its current visitors
    // Shows the current furniture and visitors. Also marks the visitors as seen, and gives the player the clothes that
    // they wear. While the player places furniture, takes photos or films, all this waits until they have finished.
    void updateRoom();
    void showDeployMenu(bool isAnimated) { enterMode(Mode::Placement, isAnimated); }  // opens the furniture's drawer
    void hideDeployMenu() { leaveMode(); }                                            // closes the furniture's drawer

private:
    // In each mode but the usual one, other buttons replace those of the room. The button "back" ends the mode.
    enum class Mode { Usual, Placement, Camera, Movie };
    void enterMode(Mode mode, bool isAnimated = true);  // replaces the usual buttons
    void leaveMode();                                   // brings the usual buttons back
    void startPlacing(bool isAnimated);  // makes space for the drawer, and lets the player move the furniture
    void stopPlacing();                  // called when the player has finished placing furniture

    void initRoomBG();       // creates the room with its furniture
    void initCSRoomScene();  // creates the HUD
    void addDragLayer();
    void addPhotoLayer();
    void moveToBoard();     // moves to the board where the player was last
    void updateYen();       // called when the player's money or possessions have changed
    void startVisits();     // called when the room has appeared
    void updateVisitors();  // called every few seconds: visitors come and go

    void onTapChara(const VisitCharaDTO& visit);         // shows the tapped visitor close up
    void showPresentsOrAd();                             // called when the room has appeared
    void showPresentPopup();                             // lets the next visitor hand over a present
    void showSubCharaPopup(const VisitCharaDTO& visit);  // offers to send away an uninvited guest
    void showVisitCharaHistoryPopup();                   // lists who was there while the player was away
    void showRemoveAllPopup();                           // asks whether to put all furniture away

    void startRecording();      // starts a film of the room
    void onRecordingStarted();  // saves the film's first picture
    void onRecordingStopped();  // plays the finished film

    StartType _startType;
    MakeOverItemDTO _startItem;
    int _roomId;
    RoomBG* _room = nullptr;
    CSRoomScene* _hud = nullptr;
    RoomDragLayer* _drag = nullptr;
    RoomPhotos* _photos = nullptr;
    Mode _mode = Mode::Usual;
    bool _isRecording = false;
    bool _isRoomOutdated = false;                      // true while updateRoom() waits for the end of a mode
    std::string _thumbnailPath;                        // the picture that stands for the last film
    std::vector<RoomService::Giver> _pendingPresents;  // the presents that the player has not been shown yet
};
