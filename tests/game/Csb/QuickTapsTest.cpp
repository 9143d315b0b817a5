#include "Csb/Common/Game/CSPopupAlert.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "Csb/RoomScene/CSPopupRoomRemoveAll.h"
#include "Csb/RoomSelectScene/CSPopupRoomSelectLock.h"
#include "Csb/SlotScene/CSPopupUltraFever.h"
#include "Scene/CasinoGame.h"

using namespace engine;

namespace {

// Popups that ask, each with the button that says yes.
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
    void tap(Vec2 place, float seconds = 0.05f) {
        const Vec2 fromTop{place.x, viewSize().height - place.y};
        player.drag(fromTop, fromTop, seconds);
    }
    bool isAnswered() const { return scene->children().empty(); }

    RefPtr<Scene> scene = make<Scene>();
};

}  // namespace

TEST_F(QuickTapsTest, SayYesOnlyWhenTheyGoOnForLongerThanItTakesToSeeTheQuestion) {
    constexpr double seen = 1.9;
    const struct {
        float touch;
        double pause;
    } hands[] = {{0.05f, 0.15}, {0.05f, 0.3}, {0.05f, 0.55}, {0.5f, 0.4}, {1, 0.4}};
    for (auto& [yes, make] : questions) {
        open(make());
        player.wait(1);
        const Vec2 place = Driver::placeOf({yes}).value();
        for (auto [touch, pause] : hands) {
            player.wait(2);
            tap(place, touch);
            open(make());
            const double opened = deviceTime();
            for (; deviceTime() + pause + touch < opened + seen; tap(place, touch)) player.wait(pause);
            EXPECT_FALSE(runningScene()->children().front()->isIgnoringTouches())
                << yes << " " << touch << " " << pause;
            for (int more = 0; more < 2; ++more) player.wait(pause), tap(place, touch);
            player.wait(1);
            EXPECT_TRUE(isAnswered()) << yes << " " << touch << " " << pause;
        }
    }
}

// Who knows the question taps where its yes will be, before that can be pushed.
TEST_F(QuickTapsTest, MayAnswerAQuestionThatWasThereBefore) {
    open(make<CSPopupSelect>("?"));
    player.wait(1);
    const Vec2 yes = Driver::placeOf({"//btn_R//btn"}).value();
    tap({yes.x, yes.y + 100});
    open(make<CSPopupSelect>("?"));
    for (int i = 0; i < 4; ++i) player.wait(0.1), tap(yes);
    player.wait(1);
    EXPECT_TRUE(isAnswered());
}
