#include "Csb/SugorokuScene/Map/CSCutinBlomp.h"
#include "Module/UI/SimpleCsb.h"
#include "SoundManager.h"

using namespace engine;

void CSCutinBlomp::showWhale() {
    constexpr const char* voiceOfWhale = "35_21";
    sounds()->playVoice(voiceOfWhale);
    auto* whale = make<SimpleCsb>("cut_blomp_only.csb");
    need(getCsb(), "blomp")->addChild(whale);
    whale->playAnimation("in");
}

void CSCutinBlomp::doChangePosAnimation(std::function<void()> onCovered, std::function<void()> onEnded) {
    showWhale();
    play(std::move(onCovered), std::move(onEnded));
}

void CSCutinBlomp::coverUntilSceneChanges(std::function<void()> onCovered) {
    showWhale();
    playAnimation("in", std::move(onCovered));
}
