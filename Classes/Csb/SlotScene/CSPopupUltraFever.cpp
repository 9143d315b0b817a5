#include "Csb/SlotScene/CSPopupUltraFever.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "Utils/StringUtil.h"

// Asks whether to use a ticket for an ultra fever, in which the slot machine pays more.
CSPopupUseItem::Offer CSPopupUltraFever::getOffer() {
    return {.owned = casino()->getUltraFeverTicketCount(),
            .picture = "BG_line_ultrafever.png",
            .question = "ウルトラフィーバーを\nはじめますか？",
            .explanation =
                PWUtils::StringUtil::format("ウルトラフィーバー中は\n獲得するチップ数が%1.1f倍になります。",
                                            static_cast<double>(casino()->getCasinoParam().ultra_fever_factor)),
            .textWithoutItem = casino()->getCasinoParam().ultra_fever_ticket_lack_text};
}
