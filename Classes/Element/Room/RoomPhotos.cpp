#include "Element/Room/RoomPhotos.h"
#include "Csb/RoomScene/CSRoomCamera.h"
#include "GameManager.h"
#include "Service/Album/AlbumService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/TimeUtil.h"
#include "engine/platform/System.h"

using namespace engine;

void RoomPhotos::showPhotoMarks() {
    _hasPhotoMarks = true;
    _room->setCameraTargetIconVisible(true);
}

void RoomPhotos::hidePhotoMarks() {
    _hasPhotoMarks = false;
    removeCaptureFrame();
}

// ---- The frame around a visitor ----

// Called when the player has tapped the mark over a visitor. Opens a frame that the player can move, to take a photo of
// what is inside.
void RoomPhotos::showCaptureFrame(const VisitCharaDTO& visit, Vec2 place) {
    // The frame cannot cross the edge of the screen, so the room scrolls as soon as the frame touches the edge.
    constexpr float atEdge = -1;
    const bool isFrameOpen = _camera != nullptr;
    if (isFrameOpen || !_hasPhotoMarks) return;  // a tap is reported a moment later, when the marks can be gone
    _room->setCameraTargetIconVisible(false);    // removes the marks over the visitors
    _camera = make<CSRoomCamera>();
    const float aboveFeet = _camera->getWorldPanelRect().height / 3;  // `place` is at the feet of the visitor
    _camera->setPosition(place + Vec2{0, aboveFeet});
    _camera->onMoved = [this](const Rect& frame, float distance) { _room->scrollAtEdge(frame, distance, atEdge); };
    _camera->onReleased = [this] { _room->stopAutoScroll(); };
    _camera->onTapClose = [this] { removeCaptureFrame(); };
    _camera->onTapCapture = [=, this](const Rect& frame) { captureFrame(visit, frame); };
    addChild(_camera);
}

void RoomPhotos::removeCaptureFrame() {
    if (_camera) _camera->removeFromParent();
    _camera = nullptr;
    _room->setCameraTargetIconVisible(_hasPhotoMarks);
}

// ---- Taking photos ----

static void pressShutter() {
    game()->getAlbumSvc()->scheduleUnusedFileCleanup();  // deletes the photo later, if the player does not keep it
    sounds()->playEffect(Sound::shutter);
}

// Called when the photo has been saved, or could not be saved. Returns a popup with the photo, or null if there is
// none.
CSPopupShare* RoomPhotos::showPhoto(CSPopupShare::Type type, bool isSaved, const std::string& path) {
    if (!isSaved) {
        showMessageBox("スクリーンショットの取得に失敗しました", "");  // "could not take the photo"
        return nullptr;
    }
    auto* popup = make<CSPopupShare>(type, path);
    onPhoto(popup);  // the screen opens the popup
    return popup;
}

void RoomPhotos::captureAll() {
    pressShutterWithoutMarks();
    _room->captureAll(callbackToShowPhoto(CSPopupShare::Type::Room));
}

void RoomPhotos::capturePanorama() {
    pressShutterWithoutMarks();
    _room->capturePanorama(callbackToShowPhoto(CSPopupShare::Type::RoomPanorama));
}

void RoomPhotos::pressShutterWithoutMarks() {
    pressShutter();
    _room->setCameraTargetIconVisible(false);  // else the marks would be on the photo
}

RoomBG::Saved RoomPhotos::callbackToShowPhoto(CSPopupShare::Type type) {
    return whileAlive(this, [this, type](bool isSaved, const std::string& path) {
        _room->setCameraTargetIconVisible(_hasPhotoMarks && !_camera);
        showPhoto(type, isSaved, path);
    });
}

// Takes a photo of what is inside the frame. The player can then put the photo into the visitor's album.
void RoomPhotos::captureFrame(const VisitCharaDTO& visit, const Rect& frame) {
    pressShutter();  // plays the sound
    auto onSaved = [this, visit](bool isSaved, const std::string& path) { onVisitorPhotoSaved(visit, isSaved, path); };
    _room->captureFrame(frame, whileAlive(this, onSaved));
}

void RoomPhotos::onVisitorPhotoSaved(const VisitCharaDTO& visit, bool isSaved, const std::string& path) {
    removeCaptureFrame();
    CSPopupShare* popup = showPhoto(CSPopupShare::Type::Visitor, isSaved, path);
    if (popup) popup->onTapSaveAlbum = [this, visit, path] { saveToAlbum(visit, path); };
}

// Called when the player wants to keep the photo. Adds the photo to the visitor's photos in the album.
void RoomPhotos::saveToAlbum(const VisitCharaDTO& visit, const std::string& path) const {
    const std::string file = path.substr(path.rfind('/') + 1);  // without the folder
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    AlbumService* album = game()->getAlbumSvc();
    if (visit.isSubChara())
        album->saveCaptureSubChara(_roomId, subCharaOf(visit.sub_chara_id), now, file);
    else
        album->saveCaptureChara(_roomId, charaOf(visit.charaId), now, file);
}
