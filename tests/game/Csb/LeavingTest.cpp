#include "Csb/Common/Game/BusyScreen.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "GameEvents.h"
#include "SampleGame.h"
#include "Scene/SceneWick.h"
#include "tests/Finger.h"

using namespace engine;

namespace {

// What taps hit while a popup closes or a widget disappears. The screen and the popup in front of it each have a widget
// at the same place, which counts its taps. The member `row` is the widget of the popup.
class LeavingTest : public SampleGame {
protected:
    LeavingTest() {
        replaceScene(scene);
        step(0);
        addTarget(scene, tapsBehind);
        openPopup(scene, popup);
        row = addTarget(popup, tapsOnRow);
        driver.wait(1);
    }

    static Widget* addTarget(Node* parent, int& taps) {
        auto* target = make<Widget>();
        target->setSize({100, 100});
        target->setPosition(position);
        target->setTouchFunction([&taps](Widget*, TouchPhase phase) { taps += phase == TouchPhase::Ended; });
        parent->addChild(target);
        return target;
    }
    void tap() {
        finger.down(position);
        finger.up();
    }

    static constexpr Vec2 position{60, 1000};
    RefPtr<SceneWick> scene = make<SceneWick>();
    RefPtr<CSPopupAlert> popup = make<CSPopupAlert>(CSPopupAlert::BtnType::Ok, "?");
    Widget* row = nullptr;
    int tapsBehind = 0, tapsOnRow = 0;
    Finger finger;
    Driver driver;
};

}  // namespace

TEST_F(LeavingTest, APopupThatIsClosingSwallowsTouchesAndReactsToNone) {
    tap();
    EXPECT_EQ(tapsOnRow, 1);
    finger.down(position);
    int hidden = 0;
    popup->hide([&] { ++hidden; });
    finger.up();
    tap();
    popup->hide();
    driver.wait(1);
    EXPECT_EQ(tapsOnRow, 1);
    EXPECT_EQ(tapsBehind, 0);
    EXPECT_EQ(hidden, 1);
    tap();
    EXPECT_EQ(tapsBehind, 1);
}

TEST_F(LeavingTest, AWidgetThatHasFadedOutCannotBeTappedUntilItIsVisibleAgain) {
    row->setOpacity(0);
    tap();
    EXPECT_EQ(tapsOnRow, 1);
    row->run(fadeTo(0.1f, 0));
    driver.wait(0.2);
    tap();
    EXPECT_EQ(tapsOnRow, 1);
    row->setOpacity(255);
    tap();
    EXPECT_EQ(tapsOnRow, 2);
}

TEST_F(LeavingTest, ATouchTapsNothingWhenAPopupOpensOverItMeanwhile) {
    finger.down(position);
    openPopup(row, make<CSPopupSelect>("?"));
    finger.up();
    EXPECT_EQ(tapsOnRow, 0);
}

TEST_F(LeavingTest, APopupOpensOnceAndClosesWithItsOpener) {
    RefPtr question = make<CSPopupSelect>("?"), again = make<CSPopupSelect>("?");
    openPopup(row, question);
    openPopup(row, again);
    EXPECT_NE(question->parent(), nullptr);
    EXPECT_EQ(again->parent(), nullptr);
    popup->hide();
    RefPtr late = make<CSPopupAlert>(CSPopupAlert::BtnType::Ok, "?");
    openPopup(row, late);
    EXPECT_EQ(late->parent(), nullptr);
    driver.wait(1);
    EXPECT_EQ(question->parent(), nullptr);
}

TEST_F(LeavingTest, TouchesWorkAgainWhenTheLastBusyScreenHasEnded) {
    auto first = BusyScreen::cover(scene), second = BusyScreen::cover(scene);
    first = nullptr;
    EXPECT_FALSE(isInputEnabled());
    dispatchEvent(GameEvent::serverOnFailedRequest);  // another screen's request
    EXPECT_FALSE(isInputEnabled());
    second->end();
    EXPECT_TRUE(isInputEnabled());
    // A BusyScreen that has ended does not end a later one when it is deleted.
    auto third = BusyScreen::cover(scene);
    second = nullptr;
    EXPECT_FALSE(isInputEnabled());
    third = nullptr;
    EXPECT_TRUE(isInputEnabled());
}
