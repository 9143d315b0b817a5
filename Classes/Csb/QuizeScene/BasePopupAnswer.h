#pragma once
#include "Module/UI/BasePopup.h"
#include "Service/Story/QuizeService.h"

namespace engine {
class RadialProgress;
}

// The base of the popups in which the player answers a quiz: two to four choices, depending on the difficulty, and a
// countdown, which pauses while another popup covers them.
class BasePopupAnswer : public BasePopup {
public:
    BasePopupAnswer(std::string file, QuizeService* quiz);
    bool init() override;
    void show(std::function<void()> onShown = {}) override;
    void update(float seconds) override;

    std::function<void(bool isTimeUp)> onHide;

protected:
    static constexpr char letters[] = "ABCD";  // the names of the choices in the layouts

    void addBtnEvent() override;
    // `choice`: a text or the file of a picture.
    virtual void showChoice(int index, engine::Node* place, const std::string& choice) = 0;
    QuizeDifficulty getDifficulty() const { return _quiz->getDifficulty(); }

private:
    static std::string getButtonPath(int index) { return std::string("//btn_Q_") + letters[index]; }
    bool isCovered() const;
    void addTimer();
    void tick(float seconds);
    void onTap(int index);
    void onTimeUp();
    void markAnswer(int index, bool isRight);
    void dimAllChoicesBut(int index);  // -1 darkens all
    void disableButtons();
    void close(bool isTimeUp);  // after a moment, in which the player sees the result
    void playClosing(bool isTimeUp);

    engine::RefPtr<QuizeService> _quiz;
    std::vector<engine::Node*> _choices;
    engine::RadialProgress* _timer = nullptr;
    float _secondsLeft = 0, _secondsSinceTick = 0;
};
