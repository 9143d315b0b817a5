#pragma once
#include "Module/UI/BaseCsb.h"

// Hides its parent while that changes. Each function removes the curtain after its last animation.
class CSCurtain : public BaseCsb {
public:
    enum class Type { Black, White };
    explicit CSCurtain(Type type) : BaseCsb(type == Type::Black ? "cut_brack.csb" : "cut_white.csb") {}

    void playInAnimation(Ended covered = {}) { leave("in", std::move(covered)); }
    void playOutAnimation(Ended opened = {}) { leave("out", std::move(opened)); }
    void playInOutAnimation(Ended covered, Ended opened = {}) {
        playAnimation("in", [this, covered, opened] {
            engine::RefPtr keepAlive(this);  // `covered` may remove the curtain from its parent
            if (covered) covered();
            playOutAnimation(opened);
        });
    }
};
