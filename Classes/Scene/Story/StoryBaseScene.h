#pragma once
#include "Csb/StoryScene/BaseStoryCsb.h"
#include "Module/UI/ReadingTime.h"
#include "Scene/SceneWick.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/scene/Touch.h"

// The base of scenes in which characters speak: each tap shows the next line that `Service` has loaded.
template <class Service> class StoryBaseScene : public SceneWick {
public:
    bool init() override {
        SceneWick::init();
        _service->loadStoryData();
        auto listener = std::make_unique<engine::TouchListener>();
        listener->began = [this](engine::Touch&) {
            onScreenTapBegan();
            return true;
        };
        setTouchListener(std::move(listener));
        return true;
    }

    void onEnter() override {
        SceneWick::onEnter();
        if (!_service->isLastSeqInCurrPhase()) showNextLine();
    }
    void onEnterTransitionDidFinish() override {
        SceneWick::onEnterTransitionDidFinish();
        const bool hasNoLines = !_service->hasBegun();
        if (hasNoLines) showNextLine();  // leaves the scene, which is not possible in onEnter()
    }

protected:
    using Line = decltype(std::declval<Service>().getStoryInfo());

    // The view on which the lines appear. To be called in initUI().
    template <class Screen> Screen* setScreen(Screen* screen) {
        addChild(screen);
        screen->playAnimation("wait", true);
        screen->onTapBack = [this] { backToPrevSeq(); };
        screen->onTapSkip = [this] { skipSeq(); };
        _screen = screen;
        return screen;
    }
    Service* getStorySvc() const { return _service; }

    // While the player sees something else, such as a question, a tap must not show the next line.
    void pauseLines() {
        _state = State::Paused;
        _screen->setTapHintVisible(false);
    }
    void resumeLines() {
        if (_state == State::Paused) _state = State::Reading;
        _screen->setTapHintVisible(true);
    }
    void showNextLine() {
        resumeLines();
        proceedToNextSeq();
    }
    void proceedToNextSeq() {  // first shows what is due before the line, such as a question
        if (_state != State::Reading) return;
        const bool mustWait = showEffectAndReturnIfNeeded();
        if (mustWait) return;
        _service->incSeqIndex();
        applyEffect(/*isBack=*/false);
    }
    void backToPrevSeq() {
        if (_state != State::Reading || _service->isFirstSeq()) return;
        _service->decSeqIndex();
        applyEffect(/*isBack=*/true);
    }
    void skipSeq() {
        if (_state != State::Reading) return;
        _service->goToLastSeq();
        showEffectAndReturnIfNeeded();
    }

    // Called before each line. True if no line can follow now: because it has shown something else, such as a question,
    // or the story has ended.
    virtual bool showEffectAndReturnIfNeeded() {
        if (!_service->isStoryFinished()) return false;
        finishStory();
        return true;
    }
    void finishStory() {
        _state = State::Finished;
        postStoryFinished();
    }
    virtual void postStoryFinished() = 0;  // leaves the scene after the last line
    virtual void applyEffect(bool isBack) {
        showLine(isBack ? _service->getPastStoryInfo() : _service->getStoryInfo());
    }
    virtual bool canShowBackBtn() const { return !_service->isFirstSeq(); }
    virtual void updateStage(const Line& line) = 0;

    void showLine(const Line& line) {
        _screen->setBackBtnVisible(canShowBackBtn());
        updateStage(line);
        if (!line.voice_path.empty()) sounds()->playVoice(line.voice_path);
        ReadingTime::begin(this);
    }

private:
    enum class State { Reading, Paused, Finished };

    void onScreenTapBegan() {
        if (_state != State::Reading || !ReadingTime::isOver(this)) return;
        sounds()->playEffect(Sound::tap);
        proceedToNextSeq();
    }

    engine::RefPtr<Service> _service = engine::make<Service>();
    BaseStoryCsb* _screen = nullptr;
    State _state = State::Paused;
};
