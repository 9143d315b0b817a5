#pragma once
#include "Module/UI/BasePopup.h"

// The party's leader has something to say: that the road ends here for now, that an event is still being prepared, or
// that a review would be welcome. From the second time on, the player can ask not to be asked again.
class CSPopupReview : public BasePopup {
public:
    enum class Type { ComingSoon, EventStandby, Review };

    explicit CSPopupReview(Type type);
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    void review();
    void never();

    Type _type;
};
