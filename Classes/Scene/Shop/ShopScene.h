#pragma once
#include "Csb/ShopScene/CSPopupShopDescription.h"
#include "Csb/ShopScene/CSShopScene.h"
#include "Scene/SceneWick.h"
#include "Sounds.h"

// CSShopScene shows the offers, and reports taps. This class opens the popups for a purchase, and then moves to a room
// or to a gacha's draw.
class ShopScene : public SceneWick {
public:
    using ListType = CSShopScene::ListType;

    explicit ShopScene(ListType firstTab) : _firstTab(firstTab) {}
    static SceneStackInfo at(ListType tab) { return SceneStackInfo(SceneType::Shop, TransitionPW::Type::White, tab); }
    void onEnterTransitionDidFinish() override;

protected:
    const char* music() const override { return Sound::roomMusic; }
    void initUI() override;
    void onCoinShopClosed() override;

    // ---- Room items ----
    virtual void showPurchasePopup(const MakeOverItemDTO& item);
    virtual void onTapPurchaseItem(const MakeOverItemDTO& item);
    virtual void onTapDeployPurchasePopup(const MakeOverItemDTO& item);
    CSShopScene* getShop() const { return _shop; }
    CSPopupShopDescription* getDescription() const { return _description; }

private:
    void showPurchaseResult();
    void updateDescription();
    void onTapClosePurchasePopup();
    void showShopItemPopup(const ShopItemDTO& offer);  // such as dice

    ListType _firstTab;
    CSShopScene* _shop = nullptr;
    // Describes a room item; null while it is closed.
    engine::RefPtr<CSPopupShopDescription> _description;
};
