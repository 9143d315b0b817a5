#pragma once
#include "Csb/RoomScene/CSRoomScene.h"
#include "Element/Room/RoomDragLayer.h"
#include "Element/Room/RoomPhotos.h"
#include "Scene/SceneWick.h"
#include "Service/Room/RoomService.h"
#include "Sounds.h"

class CSPopupRC01;

// The screen of the player's room, where furniture is placed, visitors are met and photos are taken.
class RoomScene : public SceneWick {
public:
    enum class StartType {
        Ordinary,
        PlacementWithItem,  // to place an item that was just bought or chosen elsewhere
        Placement,
        MenuOpen
    };
    explicit RoomScene(StartType startType = StartType::Ordinary, const MakeOverItemDTO& item = {});
    static SceneStackInfo at(StartType start) {
        return SceneStackInfo(SceneType::Room, TransitionPW::Type::White, start);
    }
    static SceneStackInfo at(StartType start, const MakeOverItemDTO& item) {
        return SceneStackInfo(SceneType::Room, TransitionPW::Type::White, start, item);
    }
    // Plans the visits, and notes that the player has seen who is there. Call before a room is built.
    static void receiveVisitors(StartType startType);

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
    virtual void onTapMenuBtn(CSRoomScene::BtnTag button);
    virtual void dragEnd(bool isPlaced);
    virtual CSPopupRC01* showCharaPopup(const VisitCharaDTO& visit);
    virtual void onFilledLove(CSPopupRC01* popup, const VisitCharaDTO& visit);
    void deployRegisterdItem();  // places the stored furniture and its current visitors
    // Updates the furniture and visitors shown; in another mode than the usual one, when it ends. Marks the visitors as
    // seen, and gives the player their clothes.
    void updateRoom();
    void showDeployMenu(bool isAnimated) { enter(Mode::Placement, isAnimated); }
    void hideDeployMenu() { leaveMode(); }

private:
    // In each mode but the usual one, other controls take the place of the usual buttons, until the player taps "back".
    enum class Mode { Usual, Placement, Camera, Movie };
    void enter(Mode mode, bool isAnimated = true);
    void leaveMode();

    void initRoomBG();
    void initCSRoomScene();
    void initLayers();
    void moveToBoard();
    void updateYen();
    void updateVisitors();

    void showPresentPopup();
    void showSubCharaPopup(const VisitCharaDTO& visit);
    void showVisitCharaHistoryPopup();
    void showRemoveAllPopup();

    void startRecording();
    void onRecordingStarted();
    void onRecordingStopped();

    StartType _startType;
    MakeOverItemDTO _startItem;
    int _roomId;
    RoomBG* _room = nullptr;
    CSRoomScene* _hud = nullptr;
    RoomDragLayer* _drag = nullptr;
    RoomPhotos* _photos = nullptr;
    Mode _mode = Mode::Usual;
    bool _isRecording = false;
    bool _isRoomOutdated = false;  // something came or went during another mode than the usual one
    std::string _thumbnailPath;    // the thumbnail of the last recording
    std::vector<RoomService::Giver> _pendingPresents;
};
