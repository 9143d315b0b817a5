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
    camera->askPermissions();
}

void ARCamera::onEnter() {
    Node::onEnter();
    AdNativeBridge::stopAdstirBanner();
    common()->sendUseARCameraEventIfNeeded();
}

void ARCamera::onExit() {
    AdNativeBridge::startAdstirBanner();
    for (std::size_t taken = 0; taken < _next; ++taken) removeFile(writablePath() + _shots[taken].file);
    if (!_stamp.empty()) removeFile(_stamp);
    Node::onExit();
}

// ---- Permissions: answers come from the device ----

void ARCamera::askPermissions() {
    auto& words = game()->getWordParam();
    auto ask = [this](auto request, const std::string& refusal, std::function<void()> granted) {
        request(whileAlive(this, [=, this](bool isGranted) { isGranted ? granted() : refuse(refusal); }));
    };
    auto storage = [=, this, &words] {
        ask(CommonNativeBridge::requestStoragePermission, words.permission_alert_storage_android,
            [this] { planShots(); });
    };
    ask(CommonNativeBridge::requestCameraPermission, words.permission_alert_camera_android, storage);
}

void ARCamera::refuse(const std::string& message) {
    auto* popup = make<CSPopupAlert>(CSPopupAlert::BtnType::Ok, message);
    popup->onTapOkBtn = popup->onTapCancelBtn = whileAlive(this, [this] { close(); });
    openPopup(parent(), popup);
}

// ---- Pictures ----

void ARCamera::planShots() {
    copyStamp(game()->getARSvc()->getARStampImagePath());
    for (const ARImageDTO& who : game()->getARSvc()->getSelectInfoList()) {
        if (who.type == ARImageDTO::Type::Empty) continue;
        _pictures.push_back({static_cast<int>(who.type), {}});
        if (who.type == ARImageDTO::Type::StoryChara)
            addStoryShots(who.storyCharaSeq);
        else
            addFigureShots(who);
    }
    _loading = CSLoading::create(parent());
    constexpr float untilItCovers = 0.5f;
    scheduleOnce(this, "take_shots", untilItCovers, [this] { takeShots(); });
}

void ARCamera::addShot(std::function<Subject()> pose) {
    const std::size_t group = _pictures.size() - 1;
    const auto number = std::ranges::count(_shots, group, &Shot::group);
    _shots.push_back({group, "chara" + std::to_string(group) + "_" + std::to_string(number) + ".png", std::move(pose)});
}

void ARCamera::addStoryShots(const StoryCharaSeqDTO& who) {
    auto poses = game()->getAlbumSvc()->getAlbumCharaDetailEntityList(who.charaId, who.clothesId);
    if (poses.empty()) {
        poses.emplace_back();
        poses[0].anim = poses[0].pose = poses[0].face = 1;
    }
    for (const auto& pose : poses)
        addShot([=]() -> Subject {
            const Size canvas = viewSize() * 0.75f;
            auto* figure = make<OutlineRealChara>(who);
            figure->act(pose);
            figure->setScale(0.5625f);
            figure->setPosition({canvas.width / 2, canvas.height / 2});
            return {figure, canvas};
        });
}

void ARCamera::addFigureShots(const ARImageDTO& who) {
    using enum BaseChara::FaceType;
    const bool isInParty = who.type == ARImageDTO::Type::Chara;
    for (BaseChara::FaceType face : isInParty ? std::vector{Wait, Walk, Stroke, Expel} : std::vector{Wait, Expel})
        addShot([=]() -> Subject {
            BaseChara* figure = nullptr;
            if (isInParty)
                figure = make<SGChara>(who.charaType, who.clothesId);
            else
                figure = make<SubChara>(idOf(who.subCharaType));
            figure->setFace(face);
            const Size size = figure->getSize();
            figure->setPosition({size.width, size.height / 2});
            return {figure, size * 2};
        });
}

// Renders one picture at a time, each after the last is saved, so that the game does not freeze.
void ARCamera::takeShots() {
    if (_next == _shots.size()) return post(whileAlive(this, [this] { openView(); }));
    const Shot& shot = _shots[_next++];
    const Subject subject = shot.pose();
    auto* picture = make<RenderTarget>(subject.canvas);
    picture->draw(subject.figure, subject.figure->toParent());
    picture->save(shot.file, whileAlive(this, [this, group = shot.group](bool ok, const std::string& path) {
                      if (ok) _pictures[group].paths.push_back(path);
                      takeShots();
                  }));
}

// ---- The camera view ----

void ARCamera::copyStamp(const std::string& picture) {
    auto stamp = picture.empty() ? std::nullopt : readFile(picture);
    std::string copy = writablePath() + "ar_stamp.png";
    if (stamp && writeFile(copy, *stamp)) _stamp = copy;
}

void ARCamera::openView() {
    auto& words = game()->getWordParam();
    if (CameraViewBridge::createCamera(words.ar_share_text + " " + words.redirect_url_twitter, _pictures, _stamp,
                                       whileAlive(this, [this](int) { close(); })))
        return;
    showMessageBox("カメラ起動に失敗しました", "カメラ起動失敗");
    close();
}

void ARCamera::close() {
    RefPtr<ARCamera> alive = this;
    if (_loading) _loading->fadeAway();
    _loading = nullptr;
    removeFromParent();
    notify(_onClose);
}
