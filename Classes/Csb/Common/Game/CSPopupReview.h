#pragma once
#include "Module/UI/BasePopup.h"

// A popup in which the party's leader says that the road ends here for now, that an event is still being prepared, or
// that a review would be welcome. From the second request on, the player can decline reviews for good.
class CSPopupReview : public BasePopup {
public:
    enum class Type { ComingSoon, EventStandby, Review };

    explicit CSPopupReview(Type type);
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    static void makeNotice(engine::Node* window);
    void review();
    void never();

    Type _type;
};
