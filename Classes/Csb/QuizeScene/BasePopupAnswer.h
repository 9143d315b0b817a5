#pragma once
#include "Module/UI/BasePopup.h"
#include "Service/Story/QuizeService.h"

namespace engine {
class RadialProgress;
}

// The base of a quiz's answer popups: two to four choices, depending on the difficulty, and a countdown. The countdown
// pauses while something covers the choices. The popup marks the player's answer as right or wrong, and closes.
class BasePopupAnswer : public BasePopup {
public:
    BasePopupAnswer(std::string file, QuizeService* quiz);
    bool init() override;
    void show(std::function<void()> shown = {}) override;
    void update(float seconds) override;

    std::function<void(bool isTimeUp)> onHide;

protected:
    static constexpr char letters[] = "ABCD";  // the layouts name the choices by these

    void addBtnEvent() override;
    virtual void showChoice(int index, engine::Node* place, const std::string& choice) = 0;
    QuizeDifficulty getDifficulty() const { return _quiz->getDifficulty(); }

private:
    static std::string buttonOf(int index) { return std::string("//btn_Q_") + letters[index]; }
    bool isCovered() const;
    void onTap(int index);
    void onTimeUp();
    void dimAllBut(int index);
    void disableButtons();
    void close(bool isTimeUp);

    engine::RefPtr<QuizeService> _quiz;
    std::vector<engine::Node*> _choices;  // the layout's nodes for the choices
    engine::RadialProgress* _timer = nullptr;
    float _timeLeft = 0, _sinceTick = 0;  // in seconds
};
