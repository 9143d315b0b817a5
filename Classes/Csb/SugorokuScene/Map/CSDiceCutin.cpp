#include "Csb/SugorokuScene/Map/CSDiceCutin.h"
#include "Csb/Common/Party/CharaLooks.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "SoundManager.h"

using namespace engine;

CSDiceCutin::CSDiceCutin(int number)
    : BaseCsb(charaLayout("Dice_cutin", number)),
      _charaId(sugoroku()->isResting(number) ? idOf(sugoroku()->getLeadCharaType()) : number) {}

bool CSDiceCutin::init() {
    BaseCsb::init();
    _figure = make<OutlineSimpleCsb>(charaLayout("Dice_chara", _charaId));
    need(getCsb(), "Panel_7/Panel_02/chara")->addChild(_figure);
    return true;
}

void CSDiceCutin::show(Ended ended) {
    sounds()->playVoice(charaLines(_charaId).voice_dice_cuttin);
    playAnimation("cutin", false, std::move(ended));
    _figure->playAnimation("in");
}
