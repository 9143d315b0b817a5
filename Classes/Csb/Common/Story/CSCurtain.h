#pragma once
#include "Module/UI/BaseCsb.h"

// A black or white curtain. It covers its parent, so that the parent's content can be changed unseen. After its last
// animation it removes itself.
class CSCurtain : public BaseCsb {
public:
    enum class Type { Black, White };
    explicit CSCurtain(Type type) : BaseCsb(type == Type::Black ? "cut_brack.csb" : "cut_white.csb") {}

    void playInAnimation(Ended covered = {}) { leave("in", std::move(covered)); }
    void playOutAnimation(Ended gone = {}) { leave("out", std::move(gone)); }
    void playInOutAnimation(Ended covered, Ended gone = {}) {
        playAnimation("in", false, [this, covered, gone] {
            engine::RefPtr alive(this);  // `covered` may remove the curtain
            if (covered) covered();
            playOutAnimation(gone);
        });
    }
};
