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

    // ---- The player's actions; positions are in world coordinates ----
    std::function<void(const VisitCharaDTO&)> onTapChara;
    std::function<void(const VisitCharaDTO&, engine::Vec2)> onTapCharaTarget;  // a visitor's photo mark was tapped
    std::function<void(int pieceId, engine::Vec2, engine::Vec2 finger)> onDragFurniture;
    std::function<void(int posterId, engine::Vec2, PosterPosType, engine::Vec2 finger)> onDragPoster;

    // The room is always drawn in double width; the player can only go where it has been extended.
    bool isExtended() const;
    void updateWidth();

    // ---- Contents ----
    void updateBG();  // wallpaper and posters
    // Draws the piece, or draws it anew if its visitors have changed. Returns false when there is no room for it. One
    // whose layout is missing keeps its place.
    bool replaceItem(const PlayerFurnitureEntity& piece);
    void removeAllItems(const std::vector<PlayerFurnitureEntity>& except = {});
    std::vector<RMGimmick*> getPieces() const;
    void updateVisitChara(const VisitCharaDTO& visit);

    // ---- Placing; the dragged node is in front of the room, not inside it ----
    void setDeployMode(bool on);
    void setDragState(std::optional<MakeOverItemType> dragged);  // shows where that kind can go; nullopt ends it
    bool canAddItem(const engine::Node* dragged, MakeOverItemType type) const;
    bool deployNewItem(const engine::Node* dragged, PlayerFurnitureEntity& piece);  // writes the cell into `piece`
    std::optional<PosterPosType> deployNewPoster(const engine::Node* dragged, const PosterEntity& poster);
    void deployPoster(const PosterEntity& poster, PosterPosType place);
    // Lifts a piece off the floor and scrolls its place into view. Returns that place; nullopt when it is not in this
    // room.
    std::optional<engine::Vec2> setDragItem(int pieceId);
    // Scrolls that frame into view, and lifts the poster off it if it hangs there. Returns the frame's place.
    engine::Vec2 setDragPoster(PosterPosType place, int posterId);
    engine::Rect getFloorArea() const;  // the visible part of the floor

    // Scrolls the room while `worldBox` is held more than `beyond` points past the screen's edge.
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
    std::vector<VisitCharaDTO> getVisitors(int pieceId) const;  // those who are here now
    void seatVisitors(RMGimmick* gimmick, int pieceId);
    RMGimmick* findPiece(int pieceId) const;
    void showVisitors(bool visible);
    using PickUp = std::function<void(engine::Vec2 finger)>;
    void hold(engine::Widget* item, engine::TouchPhase phase, PickUp pickUp);
    void pickUpFurniture(int pieceId, engine::Vec2 finger);
    void pickUpPoster(PosterPosType place, engine::Vec2 finger);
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
    bool _isDeployMode = false, _areVisitorsShown = true;
    struct Press {
        engine::RefPtr<engine::Widget> item;
        PickUp pickUp;
        float seconds = 0;
    };
    std::optional<Press> _press;  // a long one picks the item up
    int _scrollDirection = 0;
};
