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
    // Call before a room is built. Plans the visits, and marks the current visitors as seen.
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
    void deployRegisterdItem();  // shows the stored furniture and its current visitors
    // Shows the current furniture and visitors; in another mode than the usual one, as soon as that ends. Also marks
    // the visitors as seen, and gives the player the clothes that they wear.
    void updateRoom();
    void showDeployMenu(bool isAnimated) { enterMode(Mode::Placement, isAnimated); }
    void hideDeployMenu() { leaveMode(); }

private:
    // A mode replaces the usual buttons by its own, until the player taps "back".
    enum class Mode { Usual, Placement, Camera, Movie };
    void enterMode(Mode mode, bool isAnimated = true);
    void leaveMode();

    void initRoomBG();
    void initCSRoomScene();
    void initLayers();
    void moveToBoard();
    void updateYen();
    void updateVisitors();

    void onTapChara(const VisitCharaDTO& visit);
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
    bool _isRoomOutdated = false;                      // updateRoom() was called during another mode than the usual one
    std::string _thumbnailPath;                        // the thumbnail of the last recording
    std::vector<RoomService::Giver> _pendingPresents;  // the visitors who have still to hand over presents
};
