#include "Element/Room/RoomPhotos.h"
#include "Csb/RoomScene/CSRoomCamera.h"
#include "GameManager.h"
#include "Service/Album/AlbumService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/TimeUtil.h"
#include "engine/platform/System.h"

using namespace engine;

void RoomPhotos::showMarks() {
    _hasMarks = true;
    _room->setCameraTargetIconVisible(true);
}

void RoomPhotos::hideMarks() {
    _hasMarks = false;
    removeCaptureFrame();
}

// ---- The frame around a visitor ----

void RoomPhotos::showCaptureFrame(const VisitCharaDTO& visit, Vec2 place) {
    constexpr float scrollsAt = -1;  // just before the screen's edge, as the frame cannot go further
    if (_camera || !_hasMarks) return;
    _room->setCameraTargetIconVisible(false);
    _camera = make<CSRoomCamera>();
    _camera->setPosition(place + Vec2{0, _camera->getWorldPanelRect().height / 3});
    _camera->onMoved = [this](const Rect& frame, float distance) { _room->scrollAtEdge(frame, distance, scrollsAt); };
    _camera->onReleased = [this] { _room->stopAutoScroll(); };
    _camera->onTapClose = [this] { removeCaptureFrame(); };
    _camera->onTapCapture = [=, this](const Rect& frame) { captureFrame(visit, frame); };
    addChild(_camera);
}

void RoomPhotos::removeCaptureFrame() {
    if (_camera) _camera->removeFromParent();
    _camera = nullptr;
    _room->setCameraTargetIconVisible(_hasMarks);
}

// ---- Taking photos ----

static void pressShutter() {
    game()->getAlbumSvc()->scheduleUnusedFileCleanup();  // the player may not keep the photo
    sounds()->playEffect(Sound::shutter);
}

CSPopupShare* RoomPhotos::showPhoto(CSPopupShare::Type type, bool isSaved, const std::string& path) {
    if (!isSaved) {
        showMessageBox("スクリーンショットの取得に失敗しました", "");
        return nullptr;
    }
    auto* popup = make<CSPopupShare>(type, path);
    onPhoto(popup);
    return popup;
}

void RoomPhotos::captureAll() {
    beginCapture();
    _room->captureAll(showWhenSaved(CSPopupShare::Type::Room));
}

void RoomPhotos::capturePanorama() {
    beginCapture();
    _room->capturePanorama(showWhenSaved(CSPopupShare::Type::RoomPanorama));
}

void RoomPhotos::beginCapture() {
    pressShutter();
    _room->setCameraTargetIconVisible(false);  // the marks must not be on the photo
}

RoomBG::Saved RoomPhotos::showWhenSaved(CSPopupShare::Type type) {
    return whileAlive(this, [this, type](bool isSaved, const std::string& path) {
        _room->setCameraTargetIconVisible(_hasMarks && !_camera);
        showPhoto(type, isSaved, path);
    });
}

void RoomPhotos::captureFrame(const VisitCharaDTO& visit, const Rect& frame) {
    pressShutter();
    auto onSaved = [this, visit](bool isSaved, const std::string& path) {
        removeCaptureFrame();
        CSPopupShare* popup = showPhoto(CSPopupShare::Type::Visitor, isSaved, path);
        if (popup) popup->onTapSaveAlbum = [this, visit, path] { saveToAlbum(visit, path); };
    };
    _room->captureFrame(frame, whileAlive(this, onSaved));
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
