#include "Csb/SugorokuScene/Map/CSCutinBlomp.h"
#include "Module/UI/SimpleCsb.h"
#include "SoundManager.h"

using namespace engine;

void CSCutinBlomp::swallow() {
    constexpr const char* voiceOfWhale = "35_21";
    sounds()->playVoice(voiceOfWhale);
    auto* whale = make<SimpleCsb>("cut_blomp_only.csb");
    need(getCsb(), "blomp")->addChild(whale);
    whale->playAnimation("in");
}

void CSCutinBlomp::doChangePosAnimation(Ended covered, Ended ended) {
    swallow();
    play(std::move(covered), std::move(ended));
}

void CSCutinBlomp::carryOff(Ended covered) {
    swallow();
    playAnimation("in", false, std::move(covered));
}
