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
        PlacementWithItem,  // the furniture drawer, and an item from another screen that the player wants to place
        Placement,          // only the furniture drawer
        MenuOpen
    };
    explicit RoomScene(StartType startType = StartType::Ordinary, const MakeOverItemDTO& item = {});
    static SceneStackInfo at(StartType start) {
        return SceneStackInfo(SceneType::Room, TransitionPW::Type::White, start);
    }
    static SceneStackInfo at(StartType start, const MakeOverItemDTO& item) {
        return SceneStackInfo(SceneType::Room, TransitionPW::Type::White, start, item);
    }
    // Call this before creating a RoomScene.
    static void prepareVisits(StartType startType);  // lets visitors come and go before the player sees the room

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
    virtual void onTapMenuBtn(CSRoomScene::BtnTag button);  // called for all buttons of the room
    virtual void dragEnd(bool isPlaced);                    // called when the player has dropped an item
    // Shows a visitor close up, whom the player can stroke.
    virtual CSPopupRC01* showCharaPopup(const VisitCharaDTO& visit);
    // Called when the player has stroked the visitor so much that the visitor likes them more.
    virtual void onFilledLove(CSPopupRC01* popup, const VisitCharaDTO& visit);
    void deployRegisterdItem();  // shows the furniture at its saved places, and the visitors who use it now
    // Shows the current furniture and visitors. Marks the visitors as seen, and gives the player the clothes that these
    // visitors wear. While the player places furniture, takes photos or films, this waits until they have finished.
    void updateFurnitureAndVisitors();
    // These two functions open and close the drawer with the furniture that the player can place.
    void showDeployMenu(bool isAnimated) { enterMode(Mode::Placement, isAnimated); }
    void hideDeployMenu() { returnToUsualMode(); }

private:
    // In each mode but the usual one, other buttons replace those of the room. The button "back" ends the mode.
    enum class Mode { Usual, Placement, Camera, Movie };
    void enterMode(Mode mode, bool isAnimated = true);  // replaces the usual buttons by those of the mode
    void returnToUsualMode();                           // brings the usual buttons back
    void startPlacing(bool isAnimated);  // makes space for the drawer, and lets the player move the furniture
    void stopPlacing();                  // closes the drawer; the player can no longer move the furniture

    void initRoomBG();       // creates the room with its furniture
    void initCSRoomScene();  // adds the buttons and counters in front of the room
    void addDragLayer();     // adds the layer on which the player drags furniture
    void addPhotoLayer();    // adds the layer on which the player takes photos
    void moveToBoard();      // moves to the board where the player was last
    // Called when the player's money or possessions have changed. Shows the money, and who is in the room now.
    void updateMoneyAndVisitors();
    void startVisits();     // lets visitors come and go from now on
    void updateVisitors();  // called every few seconds; shows who has come or gone

    void onTapVisitor(const VisitCharaDTO& visit);       // shows the tapped visitor close up
    void showPresentsOrAd();                             // shows the visitors' presents or, if there are none, an ad
    void showPresentPopup();                             // lets the next visitor hand over a present
    void showSubCharaPopup(const VisitCharaDTO& visit);  // offers to send away a sub character
    void showVisitCharaHistoryPopup();                   // lists the visitors who came while the player was away
    void showRemoveAllPopup();                           // asks whether to put all furniture away

    void startRecording();      // starts to record a film of the room
    void onRecordingStarted();  // saves the film's first picture as its thumbnail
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
    bool _isRoomOutdated = false;  // whether updateFurnitureAndVisitors() still has to show changes in the room
    std::string _thumbnailPath;    // the file with the first picture of the last film
    std::vector<RoomService::Giver> _pendingPresents;  // the presents that the player has not been shown yet
};
