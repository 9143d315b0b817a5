#include "Csb/AlbumScene/CSAlbumListItem.h"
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
    addButton(0, getCsb(), "angle/all/btn_close", [this] {
        if (auto run = onTapDelete) run();
    });
    need(getCsb(), "angle/all/btn_close")->setVisible(false);
    return true;
}

void CSAlbumListItem::setPhotoImage(const std::string& file) {
    PWUtils::Util::showPhoto(need(getCsb(), "angle/all/IMG_phot"), writablePath() + file);
    playAnimation("04");
}

// As large as the frame allows, but no larger than it is.
void CSAlbumListItem::setImage(const std::string& picture) {
    Node* frame = need(getCsb(), "angle/all/collision");
    frame->removeAllChildren();
    auto* sprite = make<Sprite>(picture);
    if (!sprite) return;
    Size room = frame->size(), size = sprite->size();
    sprite->setScale(std::min({1.f, room.width / size.width, room.height / size.height}));
    sprite->setPosition({room.width / 2, room.height / 2});
    frame->addChild(sprite);
}

void CSAlbumListItem::setPresentImage(const std::string& picture, bool isReceived) {
    setImage(picture);
    playAnimation(isReceived ? "01" : "02");
    if (!isReceived)
        PWUtils::Util::applyGrayShaderToChildren(need(getCsb(), "angle/all/collision"),
                                                 Color::fromFloats(152 / 255.f, 136 / 255.f, 0.6f));
}

void CSAlbumListItem::setPresentPopupImage(const std::string& picture) {
    setImage(picture);
    playAnimation("03");
}

void CSAlbumListItem::setDeleteMode(bool canDelete) {
    need(getCsb(), "angle/all/btn_close")->setVisible(canDelete);
    getCsb()->stopActionByTag(1);
    getCsb()->setRotation(0);
    if (!canDelete) return;
    float seconds = getRandomReal(0.1f, 0.2f), angle = getRandomReal(0.75f, 1.25f);
    if (PWUtils::MathUtil::getRandomInteger(0, 1)) angle = -angle;
    getCsb()->run(repeatForever(sequence({rotateTo(seconds, angle), rotateTo(seconds, -angle)})), 1);
}
