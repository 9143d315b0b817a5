#include "Csb/SugorokuScene/Map/CSCutin.h"

void CSCutin::play(Ended covered, Ended ended) {
    playAnimation("in", false, [this, covered = std::move(covered), ended = std::move(ended)] {
        if (covered) covered();
        open([this, ended] {
            engine::RefPtr<Node> alive = this;
            if (ended) ended();
            removeFromParent();
        });
    });
}
