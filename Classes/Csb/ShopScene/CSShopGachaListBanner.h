#pragma once
#include "Module/UI/BaseCsb.h"

class CSShopGachaListBanner : public BaseCsb {
public:
    // `imagePath`: a file in the folder banner_l, without the ending ".png".
    explicit CSShopGachaListBanner(std::string imagePath)
        : BaseCsb("shop_gacha_list3_2.csb"), _imagePath(std::move(imagePath)) {}
    bool init() override;
    // For a CSCharaCoinAppeal, beside the picture.
    engine::Node* getCharaAppealNode() const { return engine::need(getCsb(), "node_shop_gacha_SD"); }

    std::function<void()> onTapDetailBtn;  // for the odds

private:
    std::string _imagePath;
};
