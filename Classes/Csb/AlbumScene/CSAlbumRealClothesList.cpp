#include "Csb/AlbumScene/CSAlbumRealClothesList.h"
#include "Csb/Common/FigureCard.h"
#include "Csb/ShopScene/CSShopCharaCom.h"
#include "GameManager.h"
#include "Service/AlbumService.h"
#include "engine/scene/Scene.h"

using namespace engine;

bool CSAlbumRealClothesList::init() {
    BaseCsb::init();
    gotoStartFrameAndPause("in");
    addButton(0, getCsb(), "//btn_close", [this] {
        playAnimation("out");
        if (auto run = onTapClose) run();
    });

    std::vector<FigureCard*> cards;
    auto* album = GameManager::getInstance()->getAlbumSvc();
    for (const AlbumRealClothesInfo& clothes : album->getRealClothesList(_chara)) {
        ARImageDTO who;
        if (!clothes.isPlaceholder) {
            who.type = ARImageDTO::Type::StoryChara;
            who.storyCharaSeq = StoryCharaSeqDTO(_chara, clothes.clothesId);
        }
        auto* card = make<FigureCard>(who);
        card->setLook(clothes.isPlaceholder ? FigureCard::Look::Placeholder
                      : clothes.isUnlocked  ? FigureCard::Look::Plain
                                            : FigureCard::Look::Locked);
        cards.push_back(card);
        if (clothes.isPlaceholder) continue;
        card->onTap = [this, album, clothes] {
            if (clothes.isUnlocked) return onSelectClothes(clothes.clothesId);
            auto* popup = make<CSPopupRealClothesLock>(album->getRealClothesLockText(_chara, clothes.clothesId));
            openPopup(this, popup);
        };
    }
    layOutCards(need<ScrollView>(getCsb(), "BG_menu/ListView"), cards);
    return true;
}

bool CSPopupRealClothesLock::init() {
    BasePopup::init();
    auto* speaker = make<CSShopCharaCom>(need(getCsb(), "Goal_popup_BG/clipping/node_album_001_chara_com"),
                                         "album_001_chara_com.csb");
    addChild(speaker);
    speaker->setComment(_hint);
    speaker->setHintVisible(true);
    speaker->show();
    return true;
}

void CSPopupRealClothesLock::addBtnEvent() {
    addButton(0, getCsb(), "//btn_close", [this] { hide(); });
}
