#pragma once
#include "Csb/RoomScene/CSRoomScene.h"
#include "Element/Room/RoomDragLayer.h"
#include "Element/Room/RoomPhotos.h"
#include "Scene/SceneWick.h"
#include "Service/Room/RoomService.h"
#include "Sounds.h"

class CSPopupRC01;

// A room of the player, where they place furniture, meet visitors, and take photos and films.
class RoomScene : public SceneWick {
public:
    enum class StartType {
        Ordinary,
        PlacementWithItem,  // the furniture drawer, and an item from another screen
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
    // Lets visitors come and go. Call it before creating a RoomScene.
    static void prepareVisits(StartType startType);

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
    void deployRegisterdItem();
    // Waits while the player places furniture, takes photos or films.
    void updateFurnitureAndVisitors();
    void showDeployMenu(bool isAnimated) { enterMode(Mode::Placement, isAnimated); }
    void hideDeployMenu() { returnToUsualMode(); }

private:
    // All but the usual mode have their own buttons, and end by "back".
    enum class Mode { Usual, Placement, Camera, Movie };
    void enterMode(Mode mode, bool isAnimated = true);
    void returnToUsualMode();
    void startPlacing(bool isAnimated);
    void stopPlacing();

    void initRoomBG();
    void initCSRoomScene();
    void addDragLayer();
    void addPhotoLayer();
    void moveToBoard();
    void updateMoneyAndVisitors();
    void startVisits();
    void updateVisitors();

    void onTapVisitor(const VisitCharaDTO& visit);
    void showPresentsOrAd();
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
    bool _isRoomOutdated = false;  // updateFurnitureAndVisitors() still has to show changes
    std::string _thumbnailPath;    // of the last film
    std::vector<RoomService::Giver> _pendingPresents;
};
