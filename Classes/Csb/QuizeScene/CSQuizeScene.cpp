#include "Csb/QuizeScene/CSQuizeScene.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"

using namespace engine;

bool CSQuizeScene::init() {
    RewardStage::init();
    need(getCsb(), "header/node_Quize_ticketUP")->setVisible(casino()->isInCasinoTerm());
    return true;
}

void CSQuizeScene::updateConversationWin(const CommonMonologueEntity& line) {
    RewardStage::updateConversationWin(line);
    constexpr int darkWindow = 4;
    window()->setOutlineVisible(line.bg_conv_win == darkWindow);
}
