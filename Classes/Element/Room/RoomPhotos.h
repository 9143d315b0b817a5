#pragma once
#include "Csb/Common/Album/CSPopupShare.h"
#include "Element/Room/RoomBG.h"

class CSRoomCamera;

// The layer over a room on which the player takes photos, either of the whole room or of one visitor. For a photo of a
// visitor, the player taps the mark over this visitor. A frame opens, which the player can move and enlarge before the
// photo.
class RoomPhotos : public engine::Node {
public:
    RoomPhotos(int roomId, RoomBG* room) : _roomId(roomId), _room(room) {}

    void showPhotoMarks();            // shows a mark over each visitor, which the player taps for a photo
    void removePhotoMarksAndFrame();  // called when the player stops taking photos
    void showCaptureFrame(const VisitCharaDTO& visit, engine::Vec2 place);  // opens a frame around this visitor
    void captureAll();       // takes a photo of the part of the room that is on the screen
    void capturePanorama();  // takes a photo of the whole room

    std::function<void(CSPopupShare*)> showPopup;  // set by the room's screen; opens the popup with a new photo

private:
    void updatePhotoMarks();                                      // shows or hides the marks over the visitors
    void onFrameMoved(const engine::Rect& frame, float movedBy);  // lets the room scroll at the edges of the screen
    void pressShutterAndHideMarks();  // called just before a photo, on which the marks must not be
    RoomBG::Saved callbackToShowPhoto(CSPopupShare::Type type);  // returns a function that shows the saved photo
    void captureFrame(const VisitCharaDTO& visit, const engine::Rect& frame);  // photographs what is in the frame
    // Lets the player put the photo into the visitor's album or, if it could not be saved, says so.
    void onVisitorPhotoTaken(const VisitCharaDTO& visit, bool isSaved, const std::string& path);
    void saveToAlbum(const VisitCharaDTO& visit, const std::string& path) const;  // adds the photo to the album
    void removeCaptureFrame();  // closes the frame, and shows the marks over the visitors again

    int _roomId;
    RoomBG* _room;
    bool _isTakingPhotos = false;     // true from showPhotoMarks() to removePhotoMarksAndFrame()
    CSRoomCamera* _camera = nullptr;  // the frame around a visitor; null while it is closed
};
