#include "Csb/Common/Game/CSPopupAlert.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "Csb/RoomScene/CSPopupRoomRemoveAll.h"
#include "Csb/RoomSelectScene/CSPopupRoomSelectLock.h"
#include "Csb/SlotScene/CSPopupUltraFever.h"
#include "Scene/CasinoGame.h"

using namespace engine;

namespace {

const struct {
    const char* yes;
    BasePopup* (*make)();
} questions[] = {
    {"//btn_R//btn", [] { return static_cast<BasePopup*>(make<CSPopupSelect>("?")); }},
    {"//btn_yes", [] { return static_cast<BasePopup*>(make<CSPopupAlert>(CSPopupAlert::BtnType::YesNo, "?")); }},
    {"//btn_decision",
     [] { return static_cast<BasePopup*>(make<CSPopupAlert>(CSPopupAlert::BtnType::DecideClose, "?")); }},
    {"//btn_yes", [] { return static_cast<BasePopup*>(make<CSPopupRoomSelectLock>(false)); }},
    {"//btn_ok", [] { return static_cast<BasePopup*>(make<CSPopupRoomRemoveAll>()); }},
    {"//btn_2", [] { return static_cast<BasePopup*>(make<CSPopupUltraFever>()); }},
};

// Quick taps must not answer a question that has just appeared under the finger.
class QuickTapsTest : public CasinoGame {
protected:
    QuickTapsTest() {
        casino().ultra_fever_ticket = 1;
        replaceScene(scene);
        player.wait(0.1);
    }
    void open(BasePopup* popup) {
        scene->removeAllChildren();
        scene->addChild(popup);
        popup->show();
    }
    void tap(Vec2 position, float seconds = 0.05f) {
        const Vec2 fromTop{position.x, viewSize().height - position.y};
        player.drag(fromTop, fromTop, seconds);
    }
    bool isAnswered() const { return scene->children().empty(); }

    RefPtr<Scene> scene = make<Scene>();
};

}  // namespace

TEST_F(QuickTapsTest, TapsThatBeganBeforeTheQuestionAnswerItOnlyAfterTwoSeconds) {
    constexpr double almostTwoSeconds = 1.9;
    const struct {
        float touch;   // how long the finger stays down
        double pause;  // between two taps
    } rhythms[] = {{0.05f, 0.15}, {0.05f, 0.3}, {0.05f, 0.55}, {0.5f, 0.4}, {1, 0.4}};
    for (auto& [yes, make] : questions) {
        open(make());
        player.wait(1);
        const Vec2 position = Driver::placeOf({yes}).value();
        for (auto [touch, pause] : rhythms) {
            player.wait(2);
            tap(position, touch);
            open(make());
            const double opened = deviceTime();
            while (deviceTime() + pause + touch < opened + almostTwoSeconds) {
                player.wait(pause);
                tap(position, touch);
            }
            EXPECT_FALSE(runningScene()->children().front()->isIgnoringTouches())
                << yes << " " << touch << " " << pause;
            for (int more = 0; more < 2; ++more) {
                player.wait(pause);
                tap(position, touch);
            }
            player.wait(1);
            EXPECT_TRUE(isAnswered()) << yes << " " << touch << " " << pause;
        }
    }
}

// A player who knows the question taps where "yes" will appear, even before the button works.
TEST_F(QuickTapsTest, QuickTapsAtAnotherPlaceThanBeforeAnswerTheQuestion) {
    open(make<CSPopupSelect>("?"));
    player.wait(1);
    const Vec2 yes = Driver::placeOf({"//btn_R//btn"}).value();
    tap({yes.x, yes.y + 100});
    open(make<CSPopupSelect>("?"));
    for (int i = 0; i < 4; ++i) {
        player.wait(0.1);
        tap(yes);
    }
    player.wait(1);
    EXPECT_TRUE(isAnswered());
}
