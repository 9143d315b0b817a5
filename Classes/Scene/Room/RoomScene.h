#pragma once
#include "Csb/Common/Album/CSPopupShare.h"
#include "Csb/RoomScene/CSRoomScene.h"
#include "Element/Room/RoomDragLayer.h"
#include "Scene/SceneWick.h"

class CSPopupRC01;
class CSRoomCamera;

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

    void initMenu(int z, int giftPopupZ) override;
    void onEnter() override;
    void onEnterTransitionDidFinish() override;
    void onExitTransitionDidStart() override;

protected:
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
    void showDeployMenu(bool isAnimated);
    void hideDeployMenu();

private:
    enum class Mode { Usual, Placement, Camera, Movie };

    void initRoomBG();
    void initCSRoomScene();
    void initDragLayer();
    void moveToBoard();
    void goBack();

    void showPresentPopup();
    void showSubCharaPopup(const VisitCharaDTO& visit);
    void redrawPiece(int pieceId);
    void showVisitCharaHistoryPopup();
    void showRemoveAllPopup();

    void showCameraMenu();
    void hideCameraMenu();
    void showCaptureFrame(const VisitCharaDTO& visit, engine::Vec2 place);
    void removeCaptureFrame();
    void captureFrame(const VisitCharaDTO& visit, const engine::Rect& frame);
    void capture(void (RoomBG::*photograph)(RoomBG::Saved), CSPopupShare::Type type);

    void showMovieMenu();
    void hideMovieMenu();
    void startRecording();
    void onRecordingStarted();
    void onRecordingStopped();

    StartType _startType;
    MakeOverItemDTO _startItem;
    int _roomId;
    RoomBG* _room = nullptr;
    CSRoomScene* _hud = nullptr;
    RoomDragLayer* _drag = nullptr;
    CSRoomCamera* _camera = nullptr;
    Mode _mode = Mode::Usual;
    bool _isVisitPlanDirty = false, _isRecording = false;
    std::string _thumbnailPath;  // the thumbnail of the last recording
    std::vector<std::pair<VisitCharaDTO, std::vector<PresentEntity>>> _pendingPresents;
};
