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
    _isTakingPhotos = true;
    updatePhotoMarks();
}

void RoomPhotos::removePhotoMarksAndFrame() {
    _isTakingPhotos = false;
    removeCaptureFrame();
}

void RoomPhotos::updatePhotoMarks() {
    const bool isFrameOpen = _camera != nullptr;
    _room->setCameraTargetIconVisible(_isTakingPhotos && !isFrameOpen);
}

// ---- The frame around a visitor ----

// The player moves this frame around the visitor, to take a photo of what is inside.
void RoomPhotos::showCaptureFrame(const VisitCharaDTO& visit, Vec2 place) {
    const bool isFrameOpen = _camera != nullptr;
    // Taps are reported a moment late: a frame may be open by now.
    if (isFrameOpen || !_isTakingPhotos) return;
    _camera = make<CSRoomCamera>();
    updatePhotoMarks();  // removes the marks over the visitors
    const float aboveFeet = _camera->getWorldPanelRect().height / 3;
    _camera->setPosition(place + Vec2{0, aboveFeet});
    _camera->onMoved = [this](const Rect& frame, float movedBy) { onFrameMoved(frame, movedBy); };
    _camera->onReleased = [this] { _room->stopAutoScroll(); };
    _camera->onTapClose = [this] { removeCaptureFrame(); };
    _camera->onTapCapture = [=, this](const Rect& frame) { captureFrame(visit, frame); };
    addChild(_camera);
}

void RoomPhotos::onFrameMoved(const Rect& frame, float movedBy) {
    // The frame cannot leave the screen, so the room already scrolls when the frame is 1 point from the edge.
    constexpr float minOverhang = -1;
    _room->scrollIfAtScreenEdge(frame, movedBy, minOverhang);
}

void RoomPhotos::removeCaptureFrame() {
    if (_camera) _camera->removeFromParent();
    _camera = nullptr;
    updatePhotoMarks();
}

// ---- Taking photos ----

static void pressShutter() {
    game()->getAlbumSvc()->cleanUpPhotosAtNextStart();  // deletes the photo unless the player keeps it
    sounds()->playEffect(Sound::shutter);
}

static void showPhotoError() {
    showMessageBox("スクリーンショットの取得に失敗しました", "");  // "could not take the photo"
}

void RoomPhotos::captureAll() {
    pressShutterAndHideMarks();
    _room->captureAll(callbackToShowPhoto(CSPopupShare::Type::Room));
}

void RoomPhotos::capturePanorama() {
    pressShutterAndHideMarks();
    _room->capturePanorama(callbackToShowPhoto(CSPopupShare::Type::RoomPanorama));
}

void RoomPhotos::pressShutterAndHideMarks() {
    pressShutter();
    _room->setCameraTargetIconVisible(false);  // else the marks would be on the photo
}

RoomBG::Saved RoomPhotos::callbackToShowPhoto(CSPopupShare::Type type) {
    return whileAlive(this, [this, type](bool isSaved, const std::string& path) {
        updatePhotoMarks();  // the marks over the visitors return, which were hidden for the photo
        if (isSaved)
            showPopup(make<CSPopupShare>(type, path));
        else
            showPhotoError();
    });
}

void RoomPhotos::captureFrame(const VisitCharaDTO& visit, const Rect& frame) {
    pressShutter();
    auto onSaved = [this, visit](bool isSaved, const std::string& path) { onVisitorPhotoTaken(visit, isSaved, path); };
    _room->captureFrame(frame, whileAlive(this, onSaved));
}

// In the popup, the player can share the photo, or keep it in the album.
void RoomPhotos::onVisitorPhotoTaken(const VisitCharaDTO& visit, bool isSaved, const std::string& path) {
    removeCaptureFrame();
    if (!isSaved) {
        showPhotoError();
        return;
    }
    auto* popup = make<CSPopupShare>(CSPopupShare::Type::Visitor, path);
    popup->onTapSaveAlbum = [this, visit, path] { saveToAlbum(visit, path); };
    showPopup(popup);
}

void RoomPhotos::saveToAlbum(const VisitCharaDTO& visit, const std::string& path) const {
    const std::string file = path.substr(path.rfind('/') + 1);
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    AlbumService* album = game()->getAlbumSvc();
    if (visit.isSubChara())
        album->saveCaptureSubChara(_roomId, subCharaOf(visit.sub_chara_id), now, file);
    else
        album->saveCaptureChara(_roomId, charaOf(visit.charaId), now, file);
}
