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

// A room as the player sees it, with posters on the walls, and with furniture and its visitors on the floor. In the
// deploy mode, the player moves furniture and posters: the visitors are hidden, and a long press picks an item up. In
// names, a piece of furniture is also called a gimmick or an item.
class RoomBG : public RoomGesture {
public:
    using PosterPosType = RoomService::PosterPosType;

    explicit RoomBG(int roomId) : _roomId(roomId) {}
    bool init() override;
    void update(float seconds) override;

    // ---- What the player does. Positions are in world coordinates ----
    std::function<void(const VisitCharaDTO&)> onTapVisitor;
    // Called when the player has tapped the mark over a visitor, at this place on the screen, to take a photo.
    std::function<void(const VisitCharaDTO&, engine::Vec2 place)> onTapPhotoMark;
    // Called when the player has picked up an item by a long press. `place` is where the middle of the item's lower
    // edge was.
    std::function<void(int pieceId, engine::Vec2 place, engine::Touch& finger)> onDragFurniture;
    std::function<void(int posterId, engine::Vec2 place, PosterPosType side, engine::Touch& finger)> onDragPoster;

    // Every room is drawn in double width, but only an extended room can be scrolled to its second half.
    bool isExtended() const;     // returns whether the player has paid for the room's second half
    void limitRoomToPaidPart();  // lets the player use only what they have paid for

    // ---- Contents ----
    void updateBG();  // shows the room's current wallpaper and posters
    // Draws the furniture in its place, unless it is already shown there with the same visitors. Returns false if it
    // does not fit.
    bool replaceItem(const PlayerFurnitureEntity& piece);
    // Removes all furniture from the floor, except for the pieces in `except`.
    void removeAllItems(const std::vector<PlayerFurnitureEntity>& except = {});
    std::vector<RMGimmick*> getPieces() const;          // returns all furniture in the room
    void updateVisitChara(const VisitCharaDTO& visit);  // lets hearts rise from a visitor who was stroked enough

    // ---- Moving items. RoomDragLayer shows the item that the player drags, in front of the room ----
    void setDeployMode(bool on);  // true: the player can move furniture and posters
    // Call this when the player begins to drag an item, and with nullopt when the drag has ended.
    void setDragState(std::optional<MakeOverItemType> dragged);  // shows where an item of this type can be placed
    bool canAddItem(const engine::Node* dragged, MakeOverItemType type) const;  // returns whether the item fits
    // Puts the dropped furniture on the floor, and writes its position into `piece`. Returns false if the furniture
    // does not fit there.
    bool deployNewItem(const engine::Node* dragged, PlayerFurnitureEntity& piece);
    // Hangs the poster into the frame that it touches, and returns which frame that is. Returns nullopt if the poster
    // touches no frame.
    std::optional<PosterPosType> deployNewPoster(const engine::Node* dragged, const PosterEntity& poster);
    void deployPoster(const PosterEntity& poster, PosterPosType side);  // hangs the poster into this frame
    // Called when the player has bought or chosen furniture on another screen, to place it in this room. If the piece
    // stands here already, scrolls to it, lifts it off the floor, and returns where it was on the screen. Otherwise,
    // returns nullopt.
    std::optional<engine::Vec2> setDragItem(int pieceId);
    // Called when the player has bought or chosen a poster on another screen, to hang it in this room. Scrolls to the
    // frame on this side and, if this poster hangs there already, takes it down. Returns the frame's position on the
    // screen.
    engine::Vec2 setDragPoster(PosterPosType side, int posterId);
    engine::Rect getFloorArea() const;  // returns the part of the floor that is on the screen

    // Call this after each movement of a drag. When `worldBox`, the rectangle of the dragged thing, sticks out of the
    // screen on the left or right by more than `minOverhang`, the room scrolls to that side until the player drags the
    // thing back. `movedBy`: how far the thing has just moved to the right.
    void scrollIfAtScreenEdge(const engine::Rect& worldBox, float movedBy, float minOverhang);
    void stopAutoScroll();  // stops the scrolling that scrollIfAtScreenEdge() has begun

    // ---- Photos ----
    // Called when the photo's file has been written or, if `isSaved` is false, when that has failed.
    using Saved = std::function<void(bool isSaved, const std::string& path)>;
    void setCharaTouchEnabled(bool enabled);        // true: the player can tap the visitors
    void setCameraTargetIconVisible(bool visible);  // true: shows a mark over each visitor, to tap for a photo
    void captureAll(Saved saved);                   // saves a photo of what the screen shows of the room
    void capturePanorama(Saved saved);              // saves a photo of the whole room
    void captureFrame(const engine::Rect& worldFrame, Saved saved);  // saves a photo of this part of the screen

private:
    void initBackground();  // adds the room with its wallpaper
    void initFloor();       // adds the cells on which furniture stands
    void initPoster();      // adds both frames for posters, and the posters in them
    void addPosterFrame(PosterPosType side, engine::Vec2 position);  // adds one frame, and the poster in it
    RMGimmick* createGimmick(const PlayerFurnitureEntity& piece);    // creates the piece with its visitors
    std::vector<VisitCharaDTO> getVisitors(int pieceId) const;       // returns the visitors who are on the piece now
    void seatVisitors(RMGimmick* furniture, const std::vector<VisitCharaDTO>& visits);  // puts visitors on the piece
    // These two functions call onTapVisitor and onTapPhotoMark, unless the tap becomes a double tap.
    void notifyOfVisitorTap(const VisitCharaDTO& visit);
    void notifyOfPhotoMarkTap(const VisitCharaDTO& visit, engine::Vec2 place);
    RMGimmick* findPiece(int pieceId) const;     // returns null if the piece is not in this room
    void onDeployModeChanged();                  // called after the animation that begins or ends the deploy mode
    void scrollToPiece(const RMGimmick* piece);  // shows the piece in the middle of the screen
    void setVisitorsVisible(bool visible);
    void highlightPosterFrames(bool highlighted);  // true: the frames blink, to show where a poster can hang
    // What a long press does: the player begins to drag the pressed item with this finger.
    using PickUp = std::function<void(engine::Touch& finger)>;
    // Lets a long press on the item call `pickUp`, but only while the player can move items (see setDeployMode()).
    void addLongPressHandler(engine::Widget* item, PickUp pickUp);
    void onTouchItem(engine::Widget* item, engine::TouchPhase phase, PickUp pickUp);  // begins or ends a long press
    void pickUpFurniture(int pieceId, engine::Touch& finger);      // lets the player drag the pressed piece
    void pickUpPoster(PosterPosType side, engine::Touch& finger);  // lets the player drag the pressed poster
    void onSwipeMoved(engine::Vec2 delta) override;
    enum class Side { Left, Right };
    void keepScrollingTo(Side side);  // shows more and more of this side of the room, until stopAutoScroll()

    int _roomId;
    SimpleCsb* _background = nullptr;
    GridView* _floor = nullptr;
    // A place on the wall where a poster can hang.
    struct PosterFrame {
        engine::Panel* panel = nullptr;
        int posterId = 0;  // 0: no poster has hung here yet
    };
    PosterFrame& frameAt(PosterPosType side) { return _posterFrames[static_cast<std::size_t>(side)]; }
    std::array<PosterFrame, 2> _posterFrames;
    bool _isDeployMode = false, _areVisitorsShown = true;
    bool _isItemDragged = false;  // true while RoomDragLayer shows an item that the player drags
    // A finger that rests on an item. After half a second, the finger picks up the item.
    struct Press {
        engine::RefPtr<engine::Widget> item;
        PickUp pickUp;
        float seconds = 0;  // how long the finger has rested there
    };
    std::optional<Press> _press;
    std::optional<Side> _scrollsTo;  // during a drag at the edge of the screen, the side to which the room scrolls
};
