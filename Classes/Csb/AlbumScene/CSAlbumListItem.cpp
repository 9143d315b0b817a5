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

bool CSAlbumListItem::init() {
    BaseCsb::init();
    addButton("angle/all/btn_close", [this] { notify(onTapDelete); });
    need(getCsb(), "angle/all/btn_close")->setVisible(false);
    return true;
}

// Centres the picture in the frame, scaled down to fit but never enlarged.
static void setImage(Node* frame, Sprite* picture) {
    frame->removeAllChildren();
    if (!picture) return;
    Size room = frame->size(), size = picture->size();
    picture->setScale(std::min({1.f, room.width / size.width, room.height / size.height}));
    picture->setPosition({room.width / 2, room.height / 2});
    frame->addChild(picture);
}

// Photos may be large, so they are decoded beside the game, and come one after the other.
void CSAlbumListItem::setPhotoImage(const std::string& file) {
    if (std::exchange(_photo, file) == file) return;
    setImage(need(getCsb(), "angle/all/IMG_phot"), nullptr);
    playAnimation("04");
    if (file.empty()) return;
    auto show = whileAlive(this, [this, file](Size size, Pixels& pixels) {
        if (_photo != file) return;
        auto* photo = make<Texture>(size);
        photo->setPixels(std::move(pixels));
        photo->glName();  // now, since a page that turns in would send all of its photos to the graphics card at once
        setImage(need(getCsb(), "angle/all/IMG_phot"), make<Sprite>(frameOf(photo)));
    });
    runInBackground([path = writablePath() + file, show] {
        const Bytes bytes = readPlainFile(path).value_or(Bytes());
        if (auto pixels = decodeImage(bytes))
            post([show, size = *imageSize(bytes), pixels = std::move(*pixels)]() mutable { show(size, pixels); });
    });
}

void CSAlbumListItem::setPresentImage(const std::string& picture, bool isReceived) {
    setImage(need(getCsb(), "angle/all/collision"), make<Sprite>(picture));
    playAnimation(isReceived ? "01" : "02");
    if (!isReceived) PWUtils::Util::applyGrayShaderToChildren(need(getCsb(), "angle/all/collision"));
}

void CSAlbumListItem::setPresentPopupImage(const std::string& picture) {
    setImage(need(getCsb(), "angle/all/collision"), make<Sprite>(picture));
    playAnimation("03");
}

void CSAlbumListItem::setDeleteMode(bool canDelete) {
    need(getCsb(), "angle/all/btn_close")->setVisible(canDelete);
    constexpr int wobbling = 1;
    getCsb()->stopActionByTag(wobbling);
    getCsb()->setRotation(0);
    if (!canDelete) return;
    const float seconds = getRandomReal(0.1f, 0.2f);
    float first = getRandomReal(-1.25f, -0.75f), second = getRandomReal(0.75f, 1.25f);
    if (PWUtils::MathUtil::getRandomInteger(0, 1)) std::swap(first, second);
    getCsb()->run(repeatForever(sequence({rotateTo(seconds, first), rotateTo(seconds, second)})), wobbling);
}
