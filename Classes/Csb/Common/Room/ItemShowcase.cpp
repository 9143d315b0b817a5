#include "Csb/Common/Room/ItemShowcase.h"
#include "Csb/Common/Game/CSIconRarity.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/ui/Text.h"

using namespace engine;

Sprite* makePoster(const PosterEntity& poster, float height) {
    auto* picture = make<Sprite>(fileExists(poster.image_L) ? poster.image_L : poster.image);
    if (!picture) return nullptr;
    picture->setScale(height / picture->size().height);
    picture->setRotation(-1);
    return picture;
}

static void addPoster(Node* frame, const PosterEntity& poster) {
    constexpr float margin = 16;
    auto* picture = makePoster(poster, frame->size().height - margin * 2);
    if (!picture) return;
    picture->setPosition({frame->size().width / 2, frame->size().height / 2});
    frame->addChild(picture);
}

// Shows the player in a popup how the item would look in a room. Only furniture has visitors.
void showItem(Node* window, const MakeOverItemDTO& item, RMGimmickSample::Visitors visitors,
              GimmickCharaShaderType shader, RMGimmickSample::Gravity gravity) {
    Node* frame = need(window, "clipping");  // for furniture and posters
    Node* wallpaperFrame = need(window, "clipping_2");
    const bool isWallpaper = item.type == MakeOverItemType::Bg;
    frame->setVisible(!isWallpaper);
    wallpaperFrame->setVisible(isWallpaper);
    if (isWallpaper)
        need<Sprite>(wallpaperFrame, "BG")->setPicture(item.bg.image);
    else if (item.type == MakeOverItemType::Furniture)
        frame->addChild(make<RMGimmickSample>(item.furniture, frame->size(), gravity, visitors, shader));
    else
        addPoster(frame, item.poster);
}

void describeItem(Node* popup, Node* window, const MakeOverItemDTO& item) {
    const CommonMakeOverItemEntity& details = item.getCommonMakeOverItemEntity();
    need<Text>(window, "Text_01")->setText(details.name);
    need<Text>(window, "Text_02")->setText(events()->getEventFactorComment(item.type, details.id, details.comment));
    addPart<CSIconRarity>(popup, need(window, "node_icon_rarity"))->setRarity(details.rarity);
}
