#pragma once
#include "Csb/Common/Album/CSPopupShare.h"
#include "Element/Room/RoomBG.h"

class CSRoomCamera;

// The layer over a room on which the player takes photos, either of the whole room or of one visitor. For a photo of a
// visitor, the player taps the mark over them. A frame opens, which the player can move and enlarge before the photo.
class RoomPhotos : public engine::Node {
public:
    RoomPhotos(int roomId, RoomBG* room) : _roomId(roomId), _room(room) {}

    void showPhotoMarks();  // shows a mark over each visitor, to tap for a photo
    void hidePhotoMarks();  // also closes the frame
    void showCaptureFrame(const VisitCharaDTO& visit, engine::Vec2 place);  // for a photo of this visitor
    void captureAll();                                                      // takes a photo of what is on the screen
    void capturePanorama();                                                 // takes a photo of the whole room

    std::function<void(CSPopupShare*)> onPhoto;  // called with a popup that shows the new photo, to open that popup

private:
    void pressShutterWithoutMarks();                             // hides the marks, which must not be on the photo
    RoomBG::Saved callbackToShowPhoto(CSPopupShare::Type type);  // to call when the photo is saved
    void captureFrame(const VisitCharaDTO& visit, const engine::Rect& frame);  // takes a photo of what the frame shows
    void onVisitorPhotoSaved(const VisitCharaDTO& visit, bool isSaved, const std::string& path);
    void saveToAlbum(const VisitCharaDTO& visit, const std::string& path) const;  // the album sorts photos by visitor
    void removeCaptureFrame();  // shows the marks over the visitors again
    CSPopupShare* showPhoto(CSPopupShare::Type type, bool isSaved, const std::string& path);  // null if not saved

    int _roomId;
    RoomBG* _room;
    bool _hasPhotoMarks = false;
    CSRoomCamera* _camera = nullptr;  // the frame around a visitor; null while it is closed
};
