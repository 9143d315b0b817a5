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
    for (std::size_t i = 0; i < _renderedCount; ++i) removeFile(writablePath() + _pictures[i].file);
    if (!_stamp.empty()) removeFile(_stamp);
    Node::onExit();
}

// ---- Permissions: the device asks the player, and calls back ----

void ARCamera::requestCameraPermission() {
    CommonNativeBridge::requestCameraPermission(whileAlive(this, [this](bool isGranted) {
        if (isGranted)
            requestStoragePermission();
        else
            closeWithMessage(game()->getWordParam().permission_alert_camera_android);
    }));
}

// Called when the player has allowed the camera. The storage is needed to save the photos. Both questions at once would
// not work, as the phone's answer does not tell which question it is for.
void ARCamera::requestStoragePermission() {
    CommonNativeBridge::requestStoragePermission(whileAlive(this, [this](bool isGranted) {
        if (isGranted)
            prepareCameraView();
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

void ARCamera::prepareCameraView() {
    createStampFile(game()->getARSvc()->getARStampImagePath());
    planPictures();
    _loading = CSLoading::create(parent());
    constexpr float secondsToCover = 0.5f;  // until the loading screen hides that the game stutters
    scheduleOnce(this, "take_shots", secondsToCover, [this] { saveNextPicture(); });
}

// Lists all poses in which the camera will offer the chosen characters. saveNextPicture() then draws them.
void ARCamera::planPictures() {
    std::size_t charaIndex = 0;
    for (const ARImageDTO& chara : game()->getARSvc()->getSelectInfoList()) {
        if (chara.type == ARImageDTO::Type::Empty) continue;
        const bool isStoryChara = chara.type == ARImageDTO::Type::StoryChara;
        const auto poseCreators = isStoryChara ? getStoryFigurePoses(chara.storyCharaSeq) : getSmallFigurePoses(chara);
        for (std::size_t pose = 0; pose < poseCreators.size(); ++pose) {
            const std::string file = "chara" + std::to_string(charaIndex) + "_" + std::to_string(pose) + ".png";
            _pictures.push_back({.charaIndex = charaIndex,
                                 .charaType = static_cast<int>(chara.type),
                                 .file = file,
                                 .createPose = poseCreators[pose],
                                 .savedPath = ""});
        }
        ++charaIndex;
    }
}

// A character as drawn in the stories, for the player's photos with the phone's camera.
static ARPose createStoryPose(const StoryCharaSeqDTO& chara, const AlbumCharaDetail2ndEntity& pose) {
    // Relative to the screen, and to the figure's usual size.
    constexpr float pictureScale = 0.75f, figureScale = 0.5625f;
    const Size picture = viewSize() * pictureScale;
    auto* figure = make<OutlineRealChara>(chara);
    figure->takePoseFrom(pose);
    figure->setScale(figureScale);
    figure->setPosition({picture.width / 2, picture.height / 2});
    return {figure, picture};
}

// The camera offers all poses in which the album shows the character. Each figure is only created when its picture is
// rendered, as all at once would need much memory.
std::vector<ARCamera::CreatePose> ARCamera::getStoryFigurePoses(const StoryCharaSeqDTO& chara) {
    auto poses = game()->getAlbumSvc()->getAlbumCharaDetailEntityList(chara.charaId, chara.clothesId);
    if (poses.empty()) {
        AlbumCharaDetail2ndEntity& firstPose = poses.emplace_back();
        firstPose.anim = 1;
        firstPose.pose = 1;
        firstPose.face = 1;
    }
    std::vector<CreatePose> creators;
    for (const AlbumCharaDetail2ndEntity& pose : poses)
        creators.push_back([chara, pose] { return createStoryPose(chara, pose); });
    return creators;
}

// A figure as on the board.
static ARPose createSmallPose(const ARImageDTO& chara, BaseChara::FaceType face) {
    BaseChara* figure = nullptr;
    if (chara.type == ARImageDTO::Type::Chara)
        figure = make<SGChara>(chara.charaType, chara.clothesId);
    else
        figure = make<SubChara>(idOf(chara.subCharaType));
    figure->setFace(face);
    const Size size = figure->getSize();
    const Size picture = size * 2;  // leaves room for arms and clothes, as `size` is only that of the touch area
    // Centres the figure, whose position is at its feet.
    figure->setPosition({picture.width / 2, (picture.height - size.height) / 2});
    return {figure, picture};
}

// The player can choose with which expression the small figure appears on the photo. Each figure is only created when
// its picture is drawn, by one of these functions.
std::vector<ARCamera::CreatePose> ARCamera::getSmallFigurePoses(const ARImageDTO& chara) {
    using enum BaseChara::FaceType;
    const bool isSubChara = chara.type == ARImageDTO::Type::SubChara;
    const auto faces = isSubChara ? std::vector{Wait, Expel} : std::vector{Wait, Walk, Stroke, Expel};
    std::vector<CreatePose> creators;
    for (BaseChara::FaceType face : faces) creators.push_back([chara, face] { return createSmallPose(chara, face); });
    return creators;
}

// Renders the characters' pictures into files, one after the other, and then opens the camera.
void ARCamera::saveNextPicture() {
    const bool areAllRendered = _renderedCount == _pictures.size();
    if (areAllRendered) {
        post(whileAlive(this, [this] { openCameraView(); }));
        return;
    }
    Picture& picture = _pictures[_renderedCount];
    ++_renderedCount;
    const ARPose pose = picture.createPose();
    auto* target = make<RenderTarget>(pose.pictureSize);
    target->draw(pose.figure, pose.figure->toParent());  // with the figure's own position and scale
    auto onSaved = [this, &picture](bool isSaved, const std::string& path) {
        if (isSaved) picture.savedPath = path;
        saveNextPicture();  // also after a failure: the camera then lacks this pose
    };
    target->save(picture.file, whileAlive(this, onSaved));
}

// ---- The camera view ----

// Copies the stamp, as the camera view cannot read assets.
void ARCamera::createStampFile(const std::string& picture) {
    auto stamp = picture.empty() ? std::nullopt : readFile(picture);
    std::string copy = writablePath() + "ar_stamp.png";
    if (stamp && writeFile(copy, *stamp)) _stamp = copy;
}

std::vector<CameraViewBridge::PathList> ARCamera::listSavedFiles() const {
    std::vector<CameraViewBridge::PathList> charas;
    // The pictures are sorted by `charaIndex`, which counts the characters from 0.
    for (const Picture& picture : _pictures) {
        const bool isFirstOfChara = picture.charaIndex == charas.size();
        if (isFirstOfChara) charas.push_back({.type = picture.charaType, .paths = {}});
        if (!picture.savedPath.empty()) charas.back().paths.push_back(picture.savedPath);
    }
    return charas;
}

// The device's own camera view adds the characters to the player's photos. It needs their pictures as files.
void ARCamera::openCameraView() {
    const auto& words = game()->getWordParam();
    const std::string shareText = words.ar_share_text + " " + words.redirect_url_twitter;
    auto onClosed = whileAlive(this, [this](int /*result*/) { close(); });
    const bool hasOpened = CameraViewBridge::createCamera(shareText, listSavedFiles(), _stamp, onClosed);
    if (!hasOpened) {
        showMessageBox("カメラ起動に失敗しました", "カメラ起動失敗");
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
