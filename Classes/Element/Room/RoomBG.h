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

// A room as the player sees it: two posters on the walls, and on the floor the furniture with its visitors. In the
// deploy mode the visitors are hidden, and the player can pick up furniture and posters by a long press.
class RoomBG : public RoomGesture {
public:
    using PosterPosType = RoomService::PosterPosType;

    explicit RoomBG(int roomId) : _roomId(roomId) {}
    bool init() override;
    void update(float seconds) override;

    // ---- The player's actions; positions are in world coordinates ----
    std::function<void(const VisitCharaDTO&)> onTapChara;
    std::function<void(const VisitCharaDTO&, engine::Vec2)> onTapCharaTarget;  // a visitor's photo mark was tapped
    // Called when the player has picked up an item. `place` was the middle of its lower edge.
    std::function<void(int pieceId, engine::Vec2 place, engine::Vec2 finger)> onDragFurniture;
    std::function<void(int posterId, engine::Vec2 place, PosterPosType, engine::Vec2 finger)> onDragPoster;

    // Every room is drawn in double width, but only an extended one can be scrolled to its second half.
    bool isExtended() const;  // whether the player has paid for the room's second half
    void updateWidth();       // call this when the room has been extended

    // ---- Contents ----
    void updateBG();  // shows the room's current wallpaper and posters
    // Does nothing if the piece is drawn already, with the same visitors. Returns false when there is no room for it.
    bool replaceItem(const PlayerFurnitureEntity& piece);  // draws a piece of furniture anew, if need be
    void removeAllItems(const std::vector<PlayerFurnitureEntity>& except = {});  // keeps those in `except`
    std::vector<RMGimmick*> getPieces() const;                                   // all furniture in the room
    void updateVisitChara(const VisitCharaDTO& visit);  // call this when the player has stroked a visitor enough

    // ---- Placing. The dragged node is in front of the room, not its child ----
    void setDeployMode(bool on);  // on: the player can move the furniture
    // Call this when a drag begins, and with nullopt at its end.
    void setDragState(std::optional<MakeOverItemType> dragged);  // shows where such an item can be placed
    bool canAddItem(const engine::Node* dragged, MakeOverItemType type) const;      // whether it fits where it is
    bool deployNewItem(const engine::Node* dragged, PlayerFurnitureEntity& piece);  // writes the cell into `piece`
    std::optional<PosterPosType> deployNewPoster(const engine::Node* dragged, const PosterEntity& poster);
    void deployPoster(const PosterEntity& poster, PosterPosType place);  // hangs the poster there
    // Scrolls to a piece of furniture, removes it, and returns where it was. Returns nullopt if it is not in this room.
    std::optional<engine::Vec2> setDragItem(int pieceId);  // removes the piece, which is dragged now
    // Scrolls to a place on the wall, and returns where that is. If the poster hangs there, removes it.
    engine::Vec2 setDragPoster(PosterPosType place, int posterId);  // removes the poster, which is dragged now
    engine::Rect getFloorArea() const;                              // the visible part of the floor

    // Call this whenever the player has dragged something, by `movedBy` to the right. Scrolls the room as long as that
    // thing, with the rectangle `worldBox`, is more than `tolerance` points beyond the left or right edge of the
    // screen.
    void scrollAtEdge(const engine::Rect& worldBox, float movedBy, float tolerance);  // follows what is dragged
    void stopAutoScroll();  // ends what scrollAtEdge() has begun

    // ---- Photos ----
    using Saved = std::function<void(bool ok, const std::string& path)>;
    void setCharaTouchEnabled(bool enabled);        // whether a tap on a visitor counts
    void setCameraTargetIconVisible(bool visible);  // shows a mark over each visitor, to tap for a photo
    void captureAll(Saved saved);                   // saves a photo of what is on the screen
    void capturePanorama(Saved saved);              // saves a photo of the whole room
    void captureFrame(const engine::Rect& worldFrame, Saved saved);  // saves a photo of one part of the screen

private:
    void initBackground();  // the room with its wallpaper
    void initFloor();       // the place for furniture
    void initPoster();      // shows the posters on both places of the wall
    void initPosterFrame(PosterPosType place, const std::string& position);  // `position`: "x,y"
    RMGimmick* createGimmick(const PlayerFurnitureEntity& piece);  // creates the picture of a piece, with its visitors
    std::vector<VisitCharaDTO> getVisitors(int pieceId) const;     // the piece's visitors at this moment
    void addVisitors(RMGimmick* gimmick, int pieceId);             // puts those on the piece who are there now
    void onTouchVisitor(const VisitCharaDTO& visit);
    void onTouchPhotoMark(const VisitCharaDTO& visit, engine::Vec2 place);
    RMGimmick* findPiece(int pieceId) const;       // null if it is not in this room
    void onDeployAnimationEnded();                 // the deploy mode has begun or ended
    void scrollToPiece(const RMGimmick* piece);    // shows it in the middle of the screen
    void showVisitors(bool visible);               // hides them while the player moves the furniture
    void highlightPosterFrames(bool highlighted);  // shows where a poster can hang
    using PickUp = std::function<void(engine::Vec2 finger)>;
    void onLongPress(engine::Widget* item, PickUp pickUp);  // calls `pickUp` at each long press in the deploy mode
    void onTouchItem(engine::Widget* item, engine::TouchPhase phase, PickUp pickUp);
    void pickUpFurniture(int pieceId, engine::Vec2 finger);       // the player has pressed it for long
    void pickUpPoster(PosterPosType place, engine::Vec2 finger);  // the player has pressed it for long
    void onSwipeMoved(engine::Vec2 delta) override;
    void keepScrolling(int direction);  // 1: the room moves to the right, -1: to the left

    int _roomId;
    SimpleCsb* _background = nullptr;
    GridView* _floor = nullptr;
    struct PosterFrame {
        engine::Panel* panel = nullptr;
        int posterId = 0;  // 0: no poster has hung here yet
    };
    PosterFrame& frameAt(PosterPosType place) { return _posterFrames[static_cast<std::size_t>(place)]; }
    std::array<PosterFrame, 2> _posterFrames;
    bool _isDeployMode = false, _areVisitorsShown = true;
    // A finger that rests on an item, to pick up that item after a while.
    struct Press {
        engine::RefPtr<engine::Widget> item;
        PickUp pickUp;
        float seconds = 0;
    };
    std::optional<Press> _press;
    int _scrollDirection = 0;  // 1: the room moves to the right, -1: to the left, 0: it does not scroll by itself
};
