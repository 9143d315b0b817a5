#pragma once
#include "Csb/StoryScene/BaseStoryCsb.h"
#include "Scene/SceneWick.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/base/Frame.h"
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
        _hasLines = !_service->isLastSeqInCurrPhase();
        if (!_hasLines) return;
        proceedToNextSeq();
        _isTapEnabled = true;
    }
    // A story without lines leaves at once, but only after the transition has ended.
    void onEnterTransitionDidFinish() override {
        SceneWick::onEnterTransitionDidFinish();
        if (!_hasLines) proceedToNextSeq();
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
    bool isTapEnabled() const { return _isTapEnabled; }
    void setTapEnabled(bool enabled) { _isTapEnabled = enabled; }

    // Ignores taps, back and skip until the scene itself proceeds, while something else is being shown.
    void holdLines() { _isHeld = true; }
    void proceedToNextSeq() {
        _isHeld = false;
        if (_isFinished || showEffectAndReturnIfNeeded()) return;
        _service->incSeqIndex();
        applyEffect(false);
    }
    void backToPrevSeq() {
        if (_isFinished || _isHeld || _service->isFirstSeq()) return;
        _service->decSeqIndex();
        applyEffect(true);
    }
    void skipSeq() {
        if (_isFinished || _isHeld) return;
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
        _isFinished = true;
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
        // Ignore taps for a moment, so that quick taps do not skip a line.
        _isTapEnabled = false;
        constexpr float shortestTime = 0.5f;
        engine::scheduleOnce(this, "preventTapWhile", shortestTime, [this] { _isTapEnabled = true; });
    }

private:
    void onScreenTapBegan() {
        if (!_isTapEnabled || _isHeld) return;
        sounds()->playEffect(Sound::tap);
        proceedToNextSeq();
    }

    engine::RefPtr<Service> _service = engine::make<Service>();
    BaseStoryCsb* _screen = nullptr;
    bool _hasLines = false, _isTapEnabled = false, _isHeld = false, _isFinished = false;
};
