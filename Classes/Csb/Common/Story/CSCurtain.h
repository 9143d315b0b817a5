#pragma once
#include "Module/UI/BaseCsb.h"

// A black or white curtain. It hides its parent while the parent's content changes. `covered` is called when the
// curtain has closed, and `opened` when it has opened. After the last of these calls, the curtain is removed.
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
