#pragma once
#include "DataModel/Party/CharaType.h"
#include "Module/UI/BaseCsb.h"

// One of the five hearts that stroking fills.
class CSPopupRCHeart : public BaseCsb {
public:
    explicit CSPopupRCHeart(engine::Node* drawn) : BaseCsb("popup_RC_heart.csb", drawn) {}
    void updateUI(CharaType chara);

    void playDefault();
    void playFilled();
    void playKickOut();
    void playHeartGet(Ended ended) { fill("in", std::move(ended)); }
    void playLoveRateUp(Ended ended = {}) { fill("up", std::move(ended)); }

private:
    void fill(const std::string& animation, Ended ended);

    bool _isFilled = false;
};
