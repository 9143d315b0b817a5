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
    camera->requestCameraPermission();
}

void ARCamera::onEnter() {
    Node::onEnter();
    AdNativeBridge::stopAdstirBanner();
    common()->sendUseARCameraEventIfNeeded();
}

void ARCamera::onExit() {
    AdNativeBridge::startAdstirBanner();
    for (std::size_t i = 0; i < _renderedCount; ++i) removeFile(writablePath() + _poses[i].file);
    if (!_stamp.empty()) removeFile(_stamp);
    Node::onExit();
}

// ---- Permissions: the device asks the player, and calls back ----

// The first step to open the camera view: asks the player for the permission to use the camera.
void ARCamera::requestCameraPermission() {
    CommonNativeBridge::requestCameraPermission(whileAlive(this, [this](bool isGranted) {
        if (isGranted)
            requestStoragePermission();
        else
            closeWithMessage(game()->getWordParam().permission_alert_camera_android);  // tells the player the reason
    }));
}

// Called when the player has allowed the camera. The storage is needed to save the photos.
void ARCamera::requestStoragePermission() {
    CommonNativeBridge::requestStoragePermission(whileAlive(this, [this](bool isGranted) {
        if (isGranted)
            planPictures();
        else
            closeWithMessage(game()->getWordParam().permission_alert_storage_android);  // tells the player the reason
    }));
}

void ARCamera::closeWithMessage(const std::string& message) {
    auto* popup = make<CSPopupAlert>(CSPopupAlert::BtnType::Ok, message);
    popup->onTapOkBtn = popup->onTapCancelBtn = whileAlive(this, [this] { close(); });
    openPopup(parent(), popup);
}

// ---- Pictures ----

// Called when the player has given both permissions. Lists the pictures that the camera view needs, and then renders
// them.
void ARCamera::planPictures() {
    copyStampToFile(game()->getARSvc()->getARStampImagePath());  // the view prints this picture on the photos
    for (const ARImageDTO& chara : game()->getARSvc()->getSelectInfoList()) {
        if (chara.type == ARImageDTO::Type::Empty) continue;      // the player has chosen nobody for this place
        _pictures.push_back({static_cast<int>(chara.type), {}});  // renderNextPose() adds the names of the files
        if (chara.type == ARImageDTO::Type::StoryChara)
            addStoryCharaPoses(chara.storyCharaSeq);
        else
            addFigurePoses(chara);
    }
    _loading = CSLoading::create(parent());
    constexpr float secondsToCover = 0.5f;  // the loading screen fades in before the game begins to stutter
    scheduleOnce(this, "take_shots", secondsToCover, [this] { renderNextPose(); });
}

// Adds a pose of the character that planPictures() has added to _pictures last.
void ARCamera::addPose(std::function<Subject()> createSubject) {
    const std::size_t charaIndex = _pictures.size() - 1;
    const auto number = std::ranges::count(_poses, charaIndex, &Pose::charaIndex);
    const std::string file = "chara" + std::to_string(charaIndex) + "_" + std::to_string(number) + ".png";
    _poses.push_back({charaIndex, file, std::move(createSubject)});
}

// Plans a picture for each pose in which the album shows the character.
void ARCamera::addStoryCharaPoses(const StoryCharaSeqDTO& chara) {
    auto poses = game()->getAlbumSvc()->getAlbumCharaDetailEntityList(chara.charaId, chara.clothesId);
    if (poses.empty()) {  // the album does not show this character, so one pose is enough
        auto& firstPose = poses.emplace_back();
        firstPose.anim = 1;
        firstPose.pose = 1;
        firstPose.face = 1;
    }
    for (const auto& pose : poses) {
        addPose([chara, pose]() -> Subject {  // called just before the picture is rendered
            constexpr float canvasScale = 0.75f, figureScale = 0.5625f;
            const Size canvas = viewSize() * canvasScale;
            auto* figure = make<OutlineRealChara>(chara);
            figure->takePoseFrom(pose);
            figure->setScale(figureScale);
            figure->setPosition({canvas.width / 2, canvas.height / 2});
            return {figure, canvas};
        });
    }
}

static BaseChara* createFigure(const ARImageDTO& chara) {
    if (chara.type == ARImageDTO::Type::Chara) return make<SGChara>(chara.charaType, chara.clothesId);
    return make<SubChara>(idOf(chara.subCharaType));
}

// Plans a picture for each expression of a small figure. Travellers have four, sub characters only two.
void ARCamera::addFigurePoses(const ARImageDTO& chara) {
    using enum BaseChara::FaceType;
    const bool isInParty = chara.type == ARImageDTO::Type::Chara;
    const auto faces = isInParty ? std::vector{Wait, Walk, Stroke, Expel} : std::vector{Wait, Expel};
    for (BaseChara::FaceType face : faces) {
        addPose([chara, face]() -> Subject {  // called just before the picture is rendered
            BaseChara* figure = createFigure(chara);
            figure->setFace(face);
            // The picture is twice as large as the figure, which stands in the middle.
            const Size size = figure->getSize();
            figure->setPosition({size.width, size.height / 2});  // where the feet are
            return {figure, size * 2};
        });
    }
}

// Renders the next picture and saves it as a file. onSaved() then calls this again, for the picture after that.
void ARCamera::renderNextPose() {
    const bool areAllRendered = _renderedCount == _poses.size();
    if (areAllRendered) {
        post(whileAlive(this, [this] { openCameraView(); }));
        return;
    }
    const Pose& pose = _poses[_renderedCount];
    ++_renderedCount;
    const Subject subject = pose.createSubject();  // the figure, and the size of its picture
    auto* picture = make<RenderTarget>(subject.canvas);
    picture->draw(subject.figure, subject.figure->toParent());
    auto onSaved = [this, chara = pose.charaIndex](bool isSaved, const std::string& path) {
        if (isSaved) _pictures[chara].paths.push_back(path);
        renderNextPose();
    };
    picture->save(pose.file, whileAlive(this, onSaved));  // writes the file in the background
}

// ---- The camera view ----

// Copies the stamp, the picture that is printed on each photo, out of the app's assets. The camera view could not read
// the stamp there.
void ARCamera::copyStampToFile(const std::string& picture) {
    auto stamp = picture.empty() ? std::nullopt : readFile(picture);
    std::string copy = writablePath() + "ar_stamp.png";
    if (stamp && writeFile(copy, *stamp)) _stamp = copy;
}

// Called when all pictures have been rendered. The view can also share photos, and adds `shareText` to them.
void ARCamera::openCameraView() {
    const auto& words = game()->getWordParam();
    const std::string shareText = words.ar_share_text + " " + words.redirect_url_twitter;
    auto onClosed = whileAlive(this, [this](int) { close(); });
    const bool hasOpened = CameraViewBridge::createCamera(shareText, _pictures, _stamp, onClosed);
    if (!hasOpened) {
        showMessageBox("カメラ起動に失敗しました", "カメラ起動失敗");  // "the camera could not be started"
        close();
    }
}

void ARCamera::close() {
    RefPtr<ARCamera> self = this;  // else removeFromParent() would delete this object
    if (_loading) _loading->fadeAway();
    _loading = nullptr;
    removeFromParent();
    notify(_onClose);
}
