#include "Csb/AlbumScene/CSAlbumListItem.h"
#include "Module/UI/Shaders.h"
#include "Utils/MathUtil.h"
#include "Utils/Util.h"
#include "engine/base/Frame.h"
#include "engine/base/Worker.h"
#include "engine/draw/Image.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/scene/Action.h"
#include <algorithm>

using namespace engine;
using PWUtils::MathUtil::getRandomReal;

// Names of animations in the layout
static constexpr const char* receivedLook = "01";
static constexpr const char* missingLook = "02";
static constexpr const char* framelessLook = "03";
static constexpr const char* photoLook = "04";

bool CSAlbumListItem::init() {
    BaseCsb::init();
    addButton("angle/all/btn_close", [this] { notify(onTapDelete); });
    need(getCsb(), "angle/all/btn_close")->setVisible(false);
    return true;
}

static void setImage(Node* frame, Sprite* picture) {
    frame->removeAllChildren();
    if (!picture) return;
    const Size frameSize = frame->size(), size = picture->size();
    picture->setScale(std::min({1.f, frameSize.width / size.width, frameSize.height / size.height}));
    picture->setPosition({frameSize.width / 2, frameSize.height / 2});
    frame->addChild(picture);
}

void CSAlbumListItem::setPhotoImage(const std::string& file) {
    if (file == _photoFile) return;
    _photoFile = file;
    setImage(need(getCsb(), "angle/all/IMG_phot"), /*picture=*/nullptr);
    playAnimation(photoLook);
    if (!file.empty()) loadPhoto(file);
}

// Moves the photo to the graphics chip as soon as it is loaded. Otherwise, this would happen when it is first drawn:
// when the player turns to another page, for all photos there in the same frame, and the game would stutter.
static Sprite* createSprite(Size size, Pixels& pixels) {
    auto* texture = make<Texture>(size);
    texture->setPixels(std::move(pixels));
    texture->glTextureId();  // uploads the pixels to the graphics chip
    return make<Sprite>(frameOf(texture));
}

// Runs in a background thread, but calls `show` in the game's own thread.
static void decodePhoto(const std::string& path, const std::function<void(Size, Pixels&)>& show) {
    const Bytes bytes = readPlainFile(path).value_or(Bytes());
    auto pixels = decodeImage(bytes);
    if (!pixels) return;
    post([show, size = *imageSizeInPixels(bytes), pixels = std::move(*pixels)]() mutable { show(size, pixels); });
}

void CSAlbumListItem::loadPhoto(const std::string& file) {
    auto show = whileAlive(this, [=, this](Size size, Pixels& pixels) { onPhotoLoaded(file, size, pixels); });
    runInBackground([path = writablePath() + file, show] { decodePhoto(path, show); });
}

// While the photo was loading, the cell may have been given another photo, or none.
void CSAlbumListItem::onPhotoLoaded(const std::string& file, Size size, Pixels& pixels) {
    const bool isStillNeeded = _photoFile == file;
    if (isStillNeeded) setImage(need(getCsb(), "angle/all/IMG_phot"), createSprite(size, pixels));
}

void CSAlbumListItem::setPresentImage(const std::string& picture, bool isReceived) {
    setImage(need(getCsb(), "angle/all/collision"), make<Sprite>(picture));
    playAnimation(isReceived ? receivedLook : missingLook);
    if (!isReceived) PWUtils::Util::applyGrayShaderToChildren(need(getCsb(), "angle/all/collision"));
}

void CSAlbumListItem::setPresentPopupImage(const std::string& picture) {
    setImage(need(getCsb(), "angle/all/collision"), make<Sprite>(picture));
    playAnimation(framelessLook);
}

static constexpr int wobbleTag = 1;

void CSAlbumListItem::setDeleteMode(bool canDelete) {
    need(getCsb(), "angle/all/btn_close")->setVisible(canDelete);
    getCsb()->stopActionByTag(wobbleTag);
    getCsb()->setRotation(0);
    if (canDelete) wobble();
}

// While the player can delete photos, their pictures swing to and fro: each in its own way, so that they do not move in
// step.
void CSAlbumListItem::wobble() {
    const float seconds = getRandomReal(0.1f, 0.2f);
    float firstAngle = getRandomReal(-1.25f, -0.75f);
    float secondAngle = getRandomReal(0.75f, 1.25f);
    const bool isOtherWayRound = PWUtils::MathUtil::getRandomInteger(0, 1) == 1;
    if (isOtherWayRound) std::swap(firstAngle, secondAngle);
    IntervalAction* toAndFro = sequence({rotateTo(seconds, firstAngle), rotateTo(seconds, secondAngle)});
    getCsb()->run(repeatForever(toAndFro), wobbleTag);
}
