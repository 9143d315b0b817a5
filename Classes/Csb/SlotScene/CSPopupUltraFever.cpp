#include "Csb/SlotScene/CSPopupUltraFever.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include <cstdio>

CSPopupUseItem::Offer CSPopupUltraFever::offer() {
    char factor[48];
    std::snprintf(factor, sizeof factor, "%1.1f", static_cast<double>(casino()->getCasinoParam().ultra_fever_factor));
    return {.owned = casino()->getUltraFeverTicketCount(),
            .picture = "BG_line_ultrafever.png",
            .question = "ウルトラフィーバーを\nはじめますか？",
            .explanation = "ウルトラフィーバー中は\n獲得するチップ数が" + std::string(factor) + "倍になります。",
            .lack = casino()->getCasinoParam().ultra_fever_ticket_lack_text};
}
