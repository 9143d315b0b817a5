#include "Csb/AlbumScene/CSAlbumListItem.h"
#include "Module/UI/Shaders.h"
#include "Utils/MathUtil.h"
#include "Utils/Util.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/scene/Action.h"
#include <algorithm>

using namespace engine;
using PWUtils::MathUtil::getRandomReal;

bool CSAlbumListItem::init() {
    BaseCsb::init();
    addButton(0, getCsb(), "angle/all/btn_close", [this] { notify(onTapDelete); });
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

void CSAlbumListItem::setPhotoImage(const std::string& file) {
    if (std::exchange(_photo, file) == file) return;
    const std::string path = writablePath() + file;
    Texture* photo = file.empty() ? nullptr : Texture::fromBytes(readPlainFile(path).value_or(Bytes()), path);
    setImage(need(getCsb(), "angle/all/IMG_phot"), photo ? make<Sprite>(frameOf(photo)) : nullptr);
    playAnimation("04");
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
