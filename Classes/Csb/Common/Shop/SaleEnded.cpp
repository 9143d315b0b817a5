#include "Csb/Common/Shop/SaleEnded.h"
#include "Csb/Common/Game/CSPopupAlert.h"

using namespace engine;

void showSaleEnded(Node* opener, std::function<void()> onClosed) {
    auto* alert = make<CSPopupAlert>(CSPopupAlert::BtnType::Ok, "販売は終了しました。");
    alert->onTapOkBtn = std::move(onClosed);
    openPopup(opener, alert);
}
