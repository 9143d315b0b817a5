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
    constexpr float overTheEdge = -1;  // the frame stays inside the screen
    if (_camera || !_hasMarks) return;
    _room->setCameraTargetIconVisible(false);
    _camera = make<CSRoomCamera>();
    _camera->setPosition(place + Vec2{0, _camera->getWorldPanelRect().height / 3});
    _camera->onMoved = [this](const Rect& frame, float way) { _room->scrollAtEdge(frame, way, overTheEdge); };
    _camera->onReleased = [this] { _room->stopAutoScroll(); };
    _camera->onTapClose = [this] { removeCaptureFrame(); };
    _camera->onTapCapture = [=, this](const Rect& frame) { captureFrame(visit, frame); };
    addChild(_camera);
}

void RoomPhotos::removeCaptureFrame() {
    if (_camera) std::exchange(_camera, nullptr)->removeFromParent();
    _room->setCameraTargetIconVisible(_hasMarks);
}

// ---- Taking photos ----

static void pressShutter() {
    game()->getAlbumSvc()->expectUnusedCaptureFile();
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

void RoomPhotos::capture(void (RoomBG::*photograph)(RoomBG::Saved), CSPopupShare::Type type) {
    pressShutter();
    _room->setCameraTargetIconVisible(false);
    (_room->*photograph)(whileAlive(this, [=, this](bool isSaved, const std::string& path) {
        _room->setCameraTargetIconVisible(_hasMarks && !_camera);
        showPhoto(type, isSaved, path);
    }));
}

void RoomPhotos::captureFrame(const VisitCharaDTO& visit, const Rect& frame) {
    pressShutter();
    _room->captureFrame(frame, whileAlive(this, [=, this](bool isSaved, const std::string& path) {
                            removeCaptureFrame();
                            CSPopupShare* popup = showPhoto(CSPopupShare::Type::Visitor, isSaved, path);
                            if (!popup) return;
                            popup->onTapSaveAlbum = [=, this] {
                                std::string file = path.substr(path.rfind('/') + 1);
                                std::int64_t now = PWUtils::TimeUtil::getNow();
                                auto* album = game()->getAlbumSvc();
                                if (visit.isSubChara())
                                    album->saveCaptureSubChara(_roomId, subCharaOf(visit.sub_chara_id), now, file);
                                else
                                    album->saveCaptureChara(_roomId, charaOf(visit.charaId), now, file);
                            };
                        }));
}
