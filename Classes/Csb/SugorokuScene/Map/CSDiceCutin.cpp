#include "Csb/SugorokuScene/Map/CSDiceCutin.h"
#include "Csb/Common/Party/CharaLooks.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "SoundManager.h"

using namespace engine;

CSDiceCutin::CSDiceCutin(int thrownNumber)
    : BaseCsb(charaLayout("Dice_cutin", thrownNumber)),
      _charaId(sugoroku()->isResting(thrownNumber) ? idOf(sugoroku()->getLeadCharaType()) : thrownNumber) {}

bool CSDiceCutin::init() {
    BaseCsb::init();
    _figure = make<OutlineSimpleCsb>(charaLayout("Dice_chara", _charaId));
    need(getCsb(), "Panel_7/Panel_02/chara")->addChild(_figure);
    return true;
}

void CSDiceCutin::show(std::function<void()> onEnded) {
    sounds()->playVoice(charaLines(_charaId).voice_dice_cuttin);
    playAnimation("cutin", std::move(onEnded));
    _figure->playAnimation("in");
}
