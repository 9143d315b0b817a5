#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Room/PlayerFurnitureEntity.h"
#include "DataModel/Room/VisitCharaDTO.h"
#include "Element/Room/RoomGesture.h"
#include "Service/Room/RoomService.h"
#include "engine/ui/Panel.h"

class GridView;
class RMGimmick;
class SimpleCsb;

// A room as the player sees it: walls with two posters, and on the floor the furniture with its visitors. While the
// player places things, visitors hide, and a longer press takes a piece or a poster off its place.
class RoomBG : public RoomGesture {
public:
    using PosterPosType = RoomService::PosterPosType;

    explicit RoomBG(int roomId) : _roomId(roomId) {}
    bool init() override;
    void update(float seconds) override;

    // ---- What the player does with it; places are in the world ----
    std::function<void(const VisitCharaDTO&)> onTapChara;
    std::function<void(const VisitCharaDTO&, engine::Vec2)> onTapCharaTarget;  // the mark of one to photograph
    std::function<void(int pieceId, engine::Vec2)> onDragFurniture;
    std::function<void(int posterId, engine::Vec2, PosterPosType)> onDragPoster;

    // ---- What is in it ----
    void updateBG();  // wallpaper and posters
    bool replaceItem(const PlayerFurnitureEntity& piece);
    void removeAllItems();
    std::vector<RMGimmick*> getPieces() const;
    void updateVisitChara(const VisitCharaDTO& visit);

    // ---- Placing; what is dragged is a node in front of the room ----
    void setDeployMode(bool on);
    void setDragState(std::optional<MakeOverItemType> dragged);  // shows where such a thing can go; nothing: as usual
    bool canAddItem(const engine::Node* dragged, MakeOverItemType type) const;
    bool deployNewItem(const engine::Node* dragged, PlayerFurnitureEntity& piece);  // writes its cell into the row
    std::optional<PosterPosType> deployNewPoster(const engine::Node* dragged, const PosterEntity& poster);
    void deployPoster(const PosterEntity& poster, PosterPosType place);
    // Takes it off its place and brings that into view; tells where it is. Nothing when it is not in this room.
    std::optional<engine::Vec2> setDragItem(int pieceId);
    engine::Vec2 setDragPoster(PosterPosType place);
    engine::Rect getFloorArea() const;  // what shows of the floor

    // While something in front of the room is held more than `beyond` over the screen's edge, the room comes to meet
    // it.
    void scrollAtEdge(const engine::Rect& worldBox, float movedBy, float beyond);
    void stopAutoScroll();

    // ---- Photos ----
    using Saved = std::function<void(bool ok, const std::string& path)>;
    void setCharaTouchEnabled(bool enabled);
    void setCameraTargetIconVisible(bool visible);
    void captureAll(Saved saved);
    void capturePanorama(Saved saved);
    void captureFrame(const engine::Rect& worldFrame, Saved saved);

private:
    void initPoster();
    RMGimmick* createGimmick(const PlayerFurnitureEntity& piece);
    void seatVisitors(RMGimmick* gimmick, int pieceId);
    RMGimmick* findPiece(int pieceId) const;
    void hold(engine::TouchPhase phase, std::function<void()> pickUp);
    void pickUpFurniture(int pieceId);
    void pickUpPoster(PosterPosType place);
    void onSwipeMoved(engine::Vec2 delta) override;

    int _roomId;
    SimpleCsb* _background = nullptr;
    GridView* _floor = nullptr;
    struct PosterFrame {
        engine::Panel* panel = nullptr;
        int posterId = 0;
    };
    PosterFrame& frameAt(PosterPosType place) { return _posterFrames[static_cast<std::size_t>(place)]; }
    std::array<PosterFrame, 2> _posterFrames;
    bool _isDeployMode = false;
    std::function<void()> _pickUp;  // what the finger rests on, to take it off its place
    float _heldFor = 0;
    int _scrollDirection = 0;
};
