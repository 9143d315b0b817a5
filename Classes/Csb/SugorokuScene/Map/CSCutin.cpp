#include "Csb/SugorokuScene/Map/CSCutin.h"

// Covers the board, calls `onCovered`, uncovers the board, calls `onEnded`, and removes this node.
void CSCutin::play(std::function<void()> onCovered, std::function<void()> onEnded) {
    auto finish = [this, onEnded = std::move(onEnded)] {
        engine::RefPtr<Node> alive = this;  // `onEnded` may remove this node
        if (onEnded) onEnded();
        removeFromParent();
    };
    playAnimation("in", [this, onCovered = std::move(onCovered), finish] {
        if (onCovered) onCovered();
        uncover(finish);
    });
}
