#include "Csb/QuizeScene/BasePopupAnswer.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/base/Frame.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

static constexpr char letters[] = "ABCD";

static void playSound(const char* name) { SoundManager::getInstance()->playEffect(name); }

// One for each difficulty.
static constexpr const char* textLayouts[] = {"popup_Quize_text.csb", "popup_Quize_text_2.csb",
                                              "popup_Quize_text_3.csb"};
static constexpr const char* pictureLayouts[] = {"popup_Quize_pic.csb", "popup_Quize_pic_2.csb",
                                                 "popup_Quize_pic_3.csb"};

BasePopupAnswer::BasePopupAnswer(std::string file, QuizeService* quiz)
    : BasePopup(std::move(file)), _quiz(quiz), _timeLeft(quiz->getTimeLimit()) {}

bool BasePopupAnswer::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    _timer = make<RadialProgress>(loadPicture("Quize_timer_circle.png"));
    _timer->setAnchor({0.5f, 0.5f});
    _timer->setPosition(need(window, "Quize_timer_7")->position());
    window->addChild(_timer);

    for (auto& choice : _quiz->getChoiceList()) {
        const int index = static_cast<int>(_places.size());
        _places.push_back(need(window, std::string("Q_") + letters[index] + "_node"));
        showChoice(index, _places.back(), choice);
    }
    return true;
}

void BasePopupAnswer::addBtnEvent() {
    for (int i = 0; i < static_cast<int>(_places.size()); ++i)
        addButton(i, getCsb(), std::string("//btn_Q_") + letters[i], [this, i] { onTap(i); });
}

void BasePopupAnswer::show(std::function<void()> shown) {
    BasePopup::show([this, shown = std::move(shown)] {
        setUpdating(true);
        if (shown) shown();
    });
}

// ---- The clock ----

void BasePopupAnswer::update(float seconds) {
    constexpr int framesPerTick = 15;
    constexpr float tooLate = 0.1f;
    _timeLeft -= seconds;
    const float limit = _quiz->getTimeLimit();
    _timer->setPercent(limit > 0 ? 100 - _timeLeft * 100 / limit : 100);
    if (++_framesSinceTick == framesPerTick) {
        _framesSinceTick = 0;
        playSound(Sound::tick);
    }
    if (_timeLeft < tooLate) disableButtons();
    if (_timeLeft < 0) onTimeUp();
}

void BasePopupAnswer::onTimeUp() {
    setUpdating(false);
    playSound(Sound::wrong);
    dimAllBut(-1);
    auto* timeUp = addPart<SimpleCsb>(this, need(getCsb(), "Goal_popup_BG/node_Quize_timeup"), "Quize_timeup.csb");
    timeUp->getCsb()->setVisible(true);
    timeUp->playAnimation("in", false, [this] { close(true); });
}

// ---- The answer ----

void BasePopupAnswer::disableButtons() {
    for (int i = 0; i < static_cast<int>(_places.size()); ++i)
        if (Button* button = getButton(i)) button->setEnabled(false);
}

void BasePopupAnswer::dimAllBut(int index) {
    constexpr int dim = 85;
    for (int i = 0; i < static_cast<int>(_places.size()); ++i)
        if (i != index) _places[i]->setOpacity(dim);
}

void BasePopupAnswer::onTap(int index) {
    setUpdating(false);
    disableButtons();
    dimAllBut(index);
    const auto answer = _quiz->getAnswerTypeWithTapIndex(index);
    _quiz->loadAnswerData(answer);

    auto showMark = [this, index, isRight = answer == QuizeService::AnswerType::Right] {
        playSound(isRight ? Sound::right : Sound::wrong);
        Node* place = need(_places[index], std::string("node_Quize_answer_") + letters[index]);
        auto* mark = addPart<SimpleCsb>(this, place, "Quize_answer.csb");
        mark->getCsb()->setVisible(true);
        mark->playAnimation(isRight ? "in_01" : "in_02", false, [this] { close(false); });
    };
    scheduleOnce(this, "markShowDelay", showMark, 0.5f);
}

void BasePopupAnswer::close(bool isTimeUp) {
    auto leave = [this, isTimeUp] {
        fireAfterFrameCount(10, [this] { _timer->setVisible(false); });
        hide([this, isTimeUp] { onHide(isTimeUp); });
    };
    scheduleOnce(this, "popupHideDelay", leave, 0.5f);
}

// ---- What the choices are ----

CSPopupQuizeText::CSPopupQuizeText(QuizeService* quiz)
    : BasePopupAnswer(textLayouts[static_cast<int>(quiz->getDifficulty())], quiz) {}

void CSPopupQuizeText::showChoice(int index, Node* place, const std::string& choice) {
    // The third of three choices stands in the label of the second.
    const int label = index == 2 && getDifficulty() == QuizeDifficulty::Middle ? 2 : index + 1;
    need<Text>(place, "Text_0" + std::to_string(label))->setText(choice);
}

CSPopupQuizePic::CSPopupQuizePic(QuizeService* quiz)
    : BasePopupAnswer(pictureLayouts[static_cast<int>(quiz->getDifficulty())], quiz) {}

void CSPopupQuizePic::showChoice(int index, Node* place, const std::string& choice) {
    Node* frame = need(place, std::string("pic_") + letters[index]);
    auto* picture = make<Sprite>(choice);
    if (!picture) return;
    picture->setScale(
        std::min(frame->size().width / picture->size().width, frame->size().height / picture->size().height));
    picture->setPosition({frame->size().width / 2, frame->size().height / 2});
    frame->addChild(picture);
}
