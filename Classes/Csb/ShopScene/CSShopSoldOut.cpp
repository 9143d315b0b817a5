#include "Csb/ShopScene/CSShopSoldOut.h"
#include "Csb/ShopScene/CSShopCharaCom.h"

using namespace engine;

void CSShopSoldOut::showComment(const std::string& comment) {
    auto* keeper = addPart<CSShopCharaCom>(this, need(getCsb(), "node_shop_chara_com"));
    if (!comment.empty()) keeper->setComment(comment);
    keeper->setHintVisible(false);
    keeper->show();
}
