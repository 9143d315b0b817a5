#pragma once
#include "Module/UI/BasePopup.h"

// The party's leader says that there are no more boards yet, or that an event is still being prepared, or asks for a
// review in the store; from the second time on, the player can refuse for good.
class CSPopupReview : public BasePopup {
public:
    enum class Type { ComingSoon, EventStandby, Review };

    explicit CSPopupReview(Type type);
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    static void showOnlyOkButton(engine::Node* window);
    void openReviewPage();
    void declineReviewForGood();

    Type _type;
};
