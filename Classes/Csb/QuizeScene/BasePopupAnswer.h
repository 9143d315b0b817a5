#pragma once
#include "Module/UI/BasePopup.h"
#include "Service/Story/QuizeService.h"

namespace engine {
class RadialProgress;
}

// The base of the popups in which the player answers a quiz. Such a popup has two to four choices, depending on the
// difficulty, and a countdown, which pauses while another popup covers the choices. After a tap on a choice, the popup
// marks the choice as right or wrong, and closes.
class BasePopupAnswer : public BasePopup {
public:
    BasePopupAnswer(std::string file, QuizeService* quiz);  // `file`: the popup's layout
    bool init() override;
    void show(std::function<void()> onShown = {}) override;
    void update(float seconds) override;

    // Called when the popup has closed; `isTimeUp`: the player has not answered.
    std::function<void(bool isTimeUp)> onHide;

protected:
    static constexpr char letters[] = "ABCD";  // the names of the choices in the layouts

    void addBtnEvent() override;
    // Shows a choice at `place`, a node of the layout. `choice` is a text or the file of a picture.
    virtual void showChoice(int index, engine::Node* place, const std::string& choice) = 0;
    QuizeDifficulty getDifficulty() const { return _quiz->getDifficulty(); }

private:
    static std::string getButtonPath(int index) { return std::string("//btn_Q_") + letters[index]; }
    bool isCovered() const;                    // returns whether another popup is in front of this one
    void addTimer();                           // adds the clock that shows the remaining time
    void tick(float seconds);                  // called in each frame; plays the sound of the clock four times a second
    void onTap(int index);                     // called for a tap on a choice; checks the answer
    void onTimeUp();                           // called when the countdown has ended; closes the popup
    void markAnswer(int index, bool isRight);  // shows whether the chosen answer was right
    void dimAllChoicesBut(int index);          // darkens all choices except this one; -1 darkens all
    void disableButtons();                     // makes the choices ignore taps from now on
    void close(bool isTimeUp);                 // closes the popup after a moment, so that the player sees the result
    void playClosing(bool isTimeUp);           // closes the popup, and then calls onHide

    engine::RefPtr<QuizeService> _quiz;
    std::vector<engine::Node*> _choices;  // the layout's nodes for the choices
    engine::RadialProgress* _timer = nullptr;
    float _secondsLeft = 0, _secondsSinceTick = 0;
};
