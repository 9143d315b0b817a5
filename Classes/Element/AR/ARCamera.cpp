#include "Element/AR/ARCamera.h"
#include "Csb/Common/Game/CSLoading.h"
#include "Csb/Common/Game/CSPopupAlert.h"
#include "Csb/Common/Party/SubChara.h"
#include "Csb/Common/Story/OutlineRealChara.h"
#include "Csb/Common/Story/RealChara.h"
#include "DataModel/Game/WordParamEntity.h"
#include "Element/Sugoroku/SGChara.h"
#include "Native/AdNativeBridge.h"
#include "Native/CommonNativeBridge.h"
#include "Service/Album/ARService.h"
#include "Service/Album/AlbumService.h"
#include "Service/Game/CommonService.h"
#include "engine/base/Frame.h"
#include "engine/draw/RenderTarget.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/platform/System.h"
#include <algorithm>

using namespace engine;
using namespace NativeExt;

static const std::string childName = "arcamera";

void ARCamera::launchARCamera(Node* scene, std::function<void()> onClose) {
    if (scene->child(childName)) return;
    auto* camera = make<ARCamera>();
    camera->_onClose = std::move(onClose);
    scene->addChild(camera, 0, childName);
    camera->askForCamera();
}

void ARCamera::onEnter() {
    Node::onEnter();
    AdNativeBridge::stopAdstirBanner();
    common()->sendUseARCameraEventIfNeeded();
}

void ARCamera::onExit() {
    AdNativeBridge::startAdstirBanner();
    for (std::size_t taken = 0; taken < _nextShot; ++taken) removeFile(writablePath() + _shots[taken].file);
    if (!_stamp.empty()) removeFile(_stamp);
    Node::onExit();
}

// ---- Permissions: the device asks the player, and calls back ----

void ARCamera::askForCamera() {
    CommonNativeBridge::requestCameraPermission(whileAlive(this, [this](bool isGranted) {
        if (isGranted)
            askForStorage();
        else
            closeWithMessage(game()->getWordParam().permission_alert_camera_android);
    }));
}

void ARCamera::askForStorage() {
    CommonNativeBridge::requestStoragePermission(whileAlive(this, [this](bool isGranted) {
        if (isGranted)
            planShots();
        else
            closeWithMessage(game()->getWordParam().permission_alert_storage_android);
    }));
}

void ARCamera::closeWithMessage(const std::string& message) {
    auto* popup = make<CSPopupAlert>(CSPopupAlert::BtnType::Ok, message);
    popup->onTapOkBtn = popup->onTapCancelBtn = whileAlive(this, [this] { close(); });
    openPopup(parent(), popup);
}

// ---- Pictures ----

void ARCamera::planShots() {
    copyStamp(game()->getARSvc()->getARStampImagePath());
    for (const ARImageDTO& chara : game()->getARSvc()->getSelectInfoList()) {
        if (chara.type == ARImageDTO::Type::Empty) continue;
        _pictures.push_back({static_cast<int>(chara.type), {}});
        if (chara.type == ARImageDTO::Type::StoryChara)
            addStoryShots(chara.storyCharaSeq);
        else
            addFigureShots(chara);
    }
    _loading = CSLoading::create(parent());
    constexpr float secondsToCover = 0.5f;  // then the loading screen hides that the game stutters
    scheduleOnce(this, "take_shots", secondsToCover, [this] { takeNextShot(); });
}

// Adds a picture of the last character in _pictures.
void ARCamera::addShot(std::function<Subject()> createSubject) {
    const std::size_t charaIndex = _pictures.size() - 1;
    const auto number = std::ranges::count(_shots, charaIndex, &Shot::charaIndex);
    const std::string file = "chara" + std::to_string(charaIndex) + "_" + std::to_string(number) + ".png";
    _shots.push_back({charaIndex, file, std::move(createSubject)});
}

void ARCamera::addStoryShots(const StoryCharaSeqDTO& chara) {
    auto poses = game()->getAlbumSvc()->getAlbumCharaDetailEntityList(chara.charaId, chara.clothesId);
    if (poses.empty()) {
        auto& usualPose = poses.emplace_back();
        usualPose.anim = 1;
        usualPose.pose = 1;
        usualPose.face = 1;
    }
    for (const auto& pose : poses) {
        addShot([chara, pose]() -> Subject {
            const Size canvas = viewSize() * 0.75f;
            auto* figure = make<OutlineRealChara>(chara);
            figure->act(pose);
            figure->setScale(0.5625f);
            figure->setPosition({canvas.width / 2, canvas.height / 2});
            return {figure, canvas};
        });
    }
}

void ARCamera::addFigureShots(const ARImageDTO& chara) {
    using enum BaseChara::FaceType;
    const bool isInParty = chara.type == ARImageDTO::Type::Chara;
    const auto faces = isInParty ? std::vector{Wait, Walk, Stroke, Expel} : std::vector{Wait, Expel};
    for (BaseChara::FaceType face : faces) {
        addShot([chara, isInParty, face]() -> Subject {
            BaseChara* figure = nullptr;
            if (isInParty)
                figure = make<SGChara>(chara.charaType, chara.clothesId);
            else
                figure = make<SubChara>(idOf(chara.subCharaType));
            figure->setFace(face);
            const Size size = figure->getSize();
            figure->setPosition({size.width, size.height / 2});
            return {figure, size * 2};
        });
    }
}

// Renders one picture and saves it, then goes on with the next, so that the game does not freeze for long. After the
// last one, opens the camera view.
void ARCamera::takeNextShot() {
    if (_nextShot == _shots.size()) {
        post(whileAlive(this, [this] { openView(); }));
        return;
    }
    const Shot& shot = _shots[_nextShot];
    ++_nextShot;
    const Subject subject = shot.createSubject();
    auto* picture = make<RenderTarget>(subject.canvas);
    picture->draw(subject.figure, subject.figure->toParent());
    auto onSaved = [this, charaIndex = shot.charaIndex](bool isSaved, const std::string& path) {
        if (isSaved) _pictures[charaIndex].paths.push_back(path);
        takeNextShot();
    };
    picture->save(shot.file, whileAlive(this, onSaved));
}

// ---- The camera view ----

// The camera view can only read files outside the app's assets.
void ARCamera::copyStamp(const std::string& picture) {
    auto stamp = picture.empty() ? std::nullopt : readFile(picture);
    std::string copy = writablePath() + "ar_stamp.png";
    if (stamp && writeFile(copy, *stamp)) _stamp = copy;
}

void ARCamera::openView() {
    const auto& words = game()->getWordParam();
    const std::string shareText = words.ar_share_text + " " + words.redirect_url_twitter;
    auto onClosed = whileAlive(this, [this](int) { close(); });
    const bool isOpen = CameraViewBridge::createCamera(shareText, _pictures, _stamp, onClosed);
    if (isOpen) return;
    showMessageBox("カメラ起動に失敗しました", "カメラ起動失敗");
    close();
}

void ARCamera::close() {
    RefPtr<ARCamera> alive = this;  // until the end of this function
    if (_loading) _loading->fadeAway();
    _loading = nullptr;
    removeFromParent();
    notify(_onClose);
}
