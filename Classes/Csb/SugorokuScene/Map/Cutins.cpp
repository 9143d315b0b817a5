#include "Csb/SugorokuScene/Map/Cutins.h"
#include "SoundManager.h"

using namespace engine;

void CSCutin::play(std::function<void()> covered, std::function<void()> ended) {
    playAnimation("in", false, [this, covered = std::move(covered), ended = std::move(ended)] {
        if (covered) covered();
        playAnimation("out", false, [this, ended] {
            RefPtr<Node> alive = this;
            if (ended) ended();
            removeFromParent();
        });
    });
}

void CSCutinBlomp::play(std::function<void()> covered, std::function<void()> ended) {
    SoundManager::getInstance()->playVoice("23_06");
    auto* whale = make<SimpleCsb>("cut_blomp_only.csb");
    need(getCsb(), "blomp")->addChild(whale);
    whale->playAnimation("in");
    CSCutin::play(std::move(covered), std::move(ended));
}

void CSCutinTandy::play(std::function<void()> covered, std::function<void()> ended) {
    SoundManager::getInstance()->playEffect("51b68c6250cad18626c3bf6bea5b0067737ea648.png");
    auto opened = [covered = std::move(covered)] {
        if (covered) covered();
        SoundManager::getInstance()->playEffect("27e07c19daf80e07d08fa10815f39896e2cf6532.png");
    };
    CSCutin::play(std::move(opened), std::move(ended));
}
