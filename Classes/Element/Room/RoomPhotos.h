#pragma once
#include "Csb/Common/Album/CSPopupShare.h"
#include "Element/Room/RoomBG.h"

class CSRoomCamera;

// The layer over a room on which photos are taken. In the camera mode each visitor has a mark, which opens a frame that
// the player moves and enlarges before taking her picture.
class RoomPhotos : public engine::Node {
public:
    RoomPhotos(int roomId, RoomBG* room) : _roomId(roomId), _room(room) {}

    void showMarks();
    void hideMarks();  // also closes the frame
    void showCaptureFrame(const VisitCharaDTO& visit, engine::Vec2 place);
    void captureAll() { capture(&RoomBG::captureAll, CSPopupShare::Type::Room); }
    void capturePanorama() { capture(&RoomBG::capturePanorama, CSPopupShare::Type::RoomPanorama); }

    std::function<void(CSPopupShare*)> onPhoto;  // to be shown

private:
    void capture(void (RoomBG::*photograph)(RoomBG::Saved), CSPopupShare::Type type);
    void captureFrame(const VisitCharaDTO& visit, const engine::Rect& frame);
    void removeCaptureFrame();
    CSPopupShare* showPhoto(CSPopupShare::Type type, bool isSaved, const std::string& path);

    int _roomId;
    RoomBG* _room;
    bool _hasMarks = false;
    CSRoomCamera* _camera = nullptr;
};
