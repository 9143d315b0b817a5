#pragma once
#include "Module/UI/BaseCsb.h"

// Covers its parent in one colour while that changes what it shows.
class CSCurtain : public BaseCsb {
public:
    enum class Type { Black, White };
    explicit CSCurtain(Type type) : BaseCsb(type == Type::Black ? "cut_brack.csb" : "cut_white.csb") {}

    void playInOutAnimation(Ended covered, Ended gone = {}) {
        playAnimation("in", false, [this, covered, gone] {
            if (covered) covered();
            playAnimation("out", false, [this, gone] {
                if (gone) gone();
                removeFromParent();
            });
        });
    }
};
