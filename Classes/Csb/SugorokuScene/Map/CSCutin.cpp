#include "Csb/SugorokuScene/Map/CSCutin.h"

void CSCutin::play(std::function<void()> onCovered, std::function<void()> onEnded) {
    playAnimation("in", [this, onCovered = std::move(onCovered), onEnded = std::move(onEnded)] {
        if (onCovered) onCovered();
        uncover([this, onEnded] { finish(onEnded); });
    });
}

void CSCutin::finish(const std::function<void()>& onEnded) {
    engine::RefPtr<Node> alive = this;  // `onEnded` may remove this node
    if (onEnded) onEnded();
    removeFromParent();
}
