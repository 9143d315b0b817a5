#include "Csb/SugorokuScene/Map/CSCutin.h"

// Covers the board, calls `onCovered`, and uncovers the board again. `onCovered` can move the party or replace the
// board unseen.
void CSCutin::play(std::function<void()> onCovered, std::function<void()> onEnded) {
    playAnimation("in", [this, onCovered = std::move(onCovered), onEnded = std::move(onEnded)] {
        if (onCovered) onCovered();
        uncover([this, onEnded] { finish(onEnded); });
    });
}

void CSCutin::finish(const std::function<void()>& onEnded) {
    engine::RefPtr<Node> alive = this;  // keeps this node, as `onEnded` may remove it
    if (onEnded) onEnded();
    removeFromParent();
}
