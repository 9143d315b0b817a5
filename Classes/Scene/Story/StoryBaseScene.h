#pragma once
#include "Csb/StoryScene/BaseStoryCsb.h"
#include "Module/UI/ReadingTime.h"
#include "Scene/SceneWick.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/scene/Touch.h"

// The base of the scenes in which characters speak. Each tap shows the next line from the service, until the last has
// been passed. Subclasses add what happens between and after the lines.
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
        if (!_service->isLastSeqInCurrPhase()) readOn();
    }
    // A story without lines leaves at once, but only after the transition has ended.
    void onEnterTransitionDidFinish() override {
        SceneWick::onEnterTransitionDidFinish();
        if (!_service->hasBegun()) readOn();
    }

protected:
    using Line = decltype(std::declval<Service>().getStoryInfo());

    // To be called from initUI().
    template <class Screen> Screen* setScreen(Screen* screen) {
        addChild(screen);
        screen->playAnimation("wait", true);
        screen->onTapBack = [this] { backToPrevSeq(); };
        screen->onTapSkip = [this] { skipSeq(); };
        _screen = screen;
        return screen;
    }
    Service* getStorySvc() const { return _service; }

    // While something else is being shown, taps, back and skip are ignored.
    void holdLines() {
        _state = State::Held;
        _screen->setNextVisible(false);
    }
    void releaseLines() {
        if (_state == State::Held) _state = State::Reading;
        _screen->setNextVisible(true);
    }
    // Releases the lines and shows the next one.
    void readOn() {
        releaseLines();
        proceedToNextSeq();
    }
    void proceedToNextSeq() {
        if (_state != State::Reading || showEffectAndReturnIfNeeded()) return;
        _service->incSeqIndex();
        applyEffect(false);
    }
    void backToPrevSeq() {
        if (_state != State::Reading || _service->isFirstSeq()) return;
        _service->decSeqIndex();
        applyEffect(true);
    }
    void skipSeq() {
        if (_state != State::Reading) return;
        _service->goToLastSeq();
        showEffectAndReturnIfNeeded();
    }

    // Lets the scene show something instead of the next line. Returns true when it did.
    virtual bool showEffectAndReturnIfNeeded() {
        if (!_service->isStoryFinished()) return false;
        finishStory();
        return true;
    }
    void finishStory() {
        _state = State::Finished;
        postStoryFinished();
    }
    virtual void postStoryFinished() = 0;
    virtual void applyEffect(bool isBack) {
        showLine(isBack ? _service->getPastStoryInfo() : _service->getStoryInfo());
    }
    virtual bool canShowBackBtn() const { return !_service->isFirstSeq(); }
    virtual void updateStage(const Line& line) = 0;  // shows the line's speakers, place and text

    void showLine(const Line& line) {
        _screen->setBackBtnVisible(canShowBackBtn());
        updateStage(line);
        if (!line.voice_path.empty()) sounds()->playVoice(line.voice_path);
        ReadingTime::begin(this);
    }

private:
    enum class State { Reading, Held, Finished };

    void onScreenTapBegan() {
        if (_state != State::Reading || !ReadingTime::isOver(this)) return;
        sounds()->playEffect(Sound::tap);
        proceedToNextSeq();
    }

    engine::RefPtr<Service> _service = engine::make<Service>();
    BaseStoryCsb* _screen = nullptr;
    State _state = State::Held;  // until the first line
};
