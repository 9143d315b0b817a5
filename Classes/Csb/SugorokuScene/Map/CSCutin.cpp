#include "Csb/SugorokuScene/Map/CSCutin.h"

void CSCutin::play(Ended covered, Ended ended) {
    auto end = [this, ended = std::move(ended)] {
        engine::RefPtr<Node> alive = this;  // `ended` may remove this node
        if (ended) ended();
        removeFromParent();
    };
    playAnimation("in", false, [this, covered = std::move(covered), end] {
        if (covered) covered();
        open(end);
    });
}
