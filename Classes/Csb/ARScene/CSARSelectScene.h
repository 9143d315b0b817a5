#pragma once
#include "Csb/Common/FigureCard.h"
#include "Module/UI/BasePopup.h"

// Everybody whom the AR camera can show: on one tab tall, as in the stories, on the other small, as on the board.
class CSARSelectScene : public BaseCsb {
public:
    CSARSelectScene() : BaseCsb("AR_scene_02.csb") {}
    bool init() override;

    std::function<void()> onTapBack;
    std::function<void(const ARImageDTO&)> onSelect;  // somebody, still in the usual clothes

private:
    enum class Tab { Real, SD };
    void setTab(Tab tab);
};

// In which clothes? Then the player chooses somebody else as well, or takes the photo at once.
class CSARSelectPopup : public BasePopup {
public:
    explicit CSARSelectPopup(const ARImageDTO& who) : BasePopup("popup_AR.csb"), _who(who) {}
    bool init() override;

    std::function<void(const ARImageDTO&)> onNext, onDecide;

protected:
    void addBtnEvent() override;

private:
    void select(FigureCard* card, const ARImageDTO& who);
    void updateButton();

    ARImageDTO _who;
    std::vector<FigureCard*> _cards;
    FigureCard* _selected = nullptr;
};
