#include "Csb/SugorokuScene/Map/CSCutinBlomp.h"
#include "Module/UI/SimpleCsb.h"
#include "SoundManager.h"

using namespace engine;

void CSCutinBlomp::doChangePosAnimation(Ended covered, Ended ended) {
    sounds()->playVoice("23_06");
    auto* whale = make<SimpleCsb>("cut_blomp_only.csb");
    need(getCsb(), "blomp")->addChild(whale);
    whale->playAnimation("in");
    play(std::move(covered), std::move(ended));
}
