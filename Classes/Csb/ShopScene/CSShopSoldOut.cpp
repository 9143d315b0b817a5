#include "Csb/ShopScene/CSShopSoldOut.h"
#include "Csb/ShopScene/CSShopCharaCom.h"

using namespace engine;

void CSShopSoldOut::showComment(const std::string& comment) {
    auto* keeper = make<CSShopCharaCom>(need(getCsb(), "node_shop_chara_com"), "shop_sold_out_com.csb");
    addChild(keeper);
    if (!comment.empty()) keeper->setComment(comment);
    keeper->setHintVisible(false);
    keeper->show();
}
