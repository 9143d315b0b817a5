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
    void tap(Vec2 place) { player.tap(place.x, viewSize().height - place.y); }
    bool isAnswered() const { return scene->children().empty(); }

    RefPtr<Scene> scene = make<Scene>();
};

}  // namespace

TEST_F(QuickTapsTest, SayNoYes) {
    for (auto& [yes, make] : questions) {
        open(make());
        player.wait(1);
        const Vec2 place = Driver::placeOf({yes}).value();
        for (double pause : {0.15, 0.3, 0.55}) {
            player.wait(1);
            tap(place);
            open(make());
            for (int i = 0; i < 8; ++i) player.wait(pause), tap(place);
            player.wait(1);
            EXPECT_FALSE(isAnswered()) << yes << " " << pause;
        }
        tap(place);
        player.wait(1);
        EXPECT_TRUE(isAnswered()) << yes;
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
