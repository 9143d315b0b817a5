#pragma once
#include "Module/UI/BaseCsb.h"

// A gacha's picture in the shop's list.
class CSShopGachaListBanner : public BaseCsb {
public:
    explicit CSShopGachaListBanner(std::string imagePath)
        : BaseCsb("shop_gacha_list3_2.csb"), _imagePath(std::move(imagePath)) {}
    bool init() override;
    // For a CSCharaCoinAppeal, beside the picture.
    engine::Node* getCharaAppealNode() const { return engine::need(getCsb(), "node_shop_gacha_SD"); }

    std::function<void()> onTapDetailBtn;  // for the odds

private:
    std::string _imagePath;
};
