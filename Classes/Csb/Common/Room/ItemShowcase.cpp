#include "Csb/Common/Room/ItemShowcase.h"
#include "Csb/Common/Game/CSIconRarity.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

void showItem(Node* window, const MakeOverItemDTO& item, RMGimmickSample::Visitors visitors,
              GimmickCharaShaderType shader, RMGimmickSample::Gravity gravity) {
    Node *frame = need(window, "clipping"), *wall = need(window, "clipping_2");
    bool isWallpaper = item.type == MakeOverItemType::Bg;
    frame->setVisible(!isWallpaper);
    wall->setVisible(isWallpaper);
    if (isWallpaper) {
        need<Sprite>(wall, "BG")->setPicture(item.bg.image);
        return;
    }
    Node* shown = nullptr;
    if (item.type == MakeOverItemType::Poster) {
        shown = make<Sprite>(item.poster.image);
        if (!shown) return;
        shown->setPosition({frame->size().width / 2, frame->size().height / 2});
        shown->setRotation(-1);
    } else {
        shown = make<RMGimmickSample>(item.furniture, frame->size(), gravity, visitors, shader);
    }
    frame->addChild(shown);
}

void describeItem(Node* popup, Node* window, const MakeOverItemDTO& item) {
    const CommonMakeOverItemEntity& thing = item.getCommonMakeOverItemEntity();
    need<Text>(window, "Text_01")->setText(thing.name);
    need<Text>(window, "Text_02")->setText(events()->getEventFactorComment(item.type, thing.id, thing.comment));
    addPart<CSIconRarity>(popup, need(window, "node_icon_rarity"))->setRarity(thing.rarity);
}
