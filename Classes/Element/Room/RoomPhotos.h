#pragma once
#include "Csb/Common/Album/CSPopupShare.h"
#include "Element/Room/RoomBG.h"

class CSRoomCamera;

// The layer for photos of the whole room, or of one visitor: a tap on the visitor's mark opens a frame, which the
// player can move and enlarge.
class RoomPhotos : public engine::Node {
public:
    RoomPhotos(int roomId, RoomBG* room) : _roomId(roomId), _room(room) {}

    void showPhotoMarks();
    void removePhotoMarksAndFrame();
    void showCaptureFrame(const VisitCharaDTO& visit, engine::Vec2 place);
    void captureAll();       // what the screen shows of the room
    void capturePanorama();  // the whole room

    std::function<void(CSPopupShare*)> showPopup;

private:
    void updatePhotoMarks();
    void onFrameMoved(const engine::Rect& frame, float movedBy);
    void pressShutterAndHideMarks();
    RoomBG::Saved callbackToShowPhoto(CSPopupShare::Type type);
    void captureFrame(const VisitCharaDTO& visit, const engine::Rect& frame);
    void onVisitorPhotoTaken(const VisitCharaDTO& visit, bool isSaved, const std::string& path);
    void saveToAlbum(const VisitCharaDTO& visit, const std::string& path) const;
    void removeCaptureFrame();

    int _roomId;
    RoomBG* _room;
    bool _isTakingPhotos = false;
    CSRoomCamera* _camera = nullptr;  // the frame around a visitor; null: closed
};
