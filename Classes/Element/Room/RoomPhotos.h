#pragma once
#include "Csb/Common/Album/CSPopupShare.h"
#include "Element/Room/RoomBG.h"

class CSRoomCamera;

// The layer over a room on which photos are taken: of the whole room, or of one visitor. For the latter, each visitor
// has a mark to tap. That opens a frame, which the player can move and enlarge before taking the picture.
class RoomPhotos : public engine::Node {
public:
    RoomPhotos(int roomId, RoomBG* room) : _roomId(roomId), _room(room) {}

    void showMarks();
    void hideMarks();  // also closes the frame
    void showCaptureFrame(const VisitCharaDTO& visit, engine::Vec2 place);
    void captureAll();
    void capturePanorama();

    std::function<void(CSPopupShare*)> onPhoto;  // called with a popup for the new photo, which has to be shown

private:
    void beginCapture();
    RoomBG::Saved showWhenSaved(CSPopupShare::Type type);
    void captureFrame(const VisitCharaDTO& visit, const engine::Rect& frame);
    void saveToAlbum(const VisitCharaDTO& visit, const std::string& path) const;
    void removeCaptureFrame();
    CSPopupShare* showPhoto(CSPopupShare::Type type, bool isSaved, const std::string& path);

    int _roomId;
    RoomBG* _room;
    bool _hasMarks = false;
    CSRoomCamera* _camera = nullptr;  // the frame around a visitor; null while it is closed
};
