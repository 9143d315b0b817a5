#pragma once
#include "Csb/ShopScene/CSPopupShopDescription.h"
#include "Csb/ShopScene/CSShopScene.h"
#include "Scene/SceneWick.h"
#include "Sounds.h"

// The shop's screen. Its view only reports taps; this class asks the player, takes the payment, and leads on to the
// room or the gacha.
class ShopScene : public SceneWick {
public:
    using ListType = CSShopScene::ListType;

    // The tab's list begins `scrolled` per cent from its top.
    explicit ShopScene(ListType firstTab, float scrolled = 0) : _firstTab(firstTab), _scrolled(scrolled) {}
    static SceneStackInfo at(ListType tab, float scrolled = 0) {
        return SceneStackInfo(SceneType::Shop, TransitionPW::Type::White, tab, scrolled);
    }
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
    void showWhatCame();
    void onTapClosePurchasePopup();
    void showShopItemPopup(const ShopItemDTO& offer);

    ListType _firstTab;
    float _scrolled;
    CSShopScene* _shop = nullptr;
    engine::RefPtr<CSPopupShopDescription> _description;  // null unless it is open
};
