#include "Scene/Story/StoryScene.h"
#include "Csb/StoryListScene/CSStoryListScene.h"
#include "GameManager.h"
#include "Module/UI/PWVideoPlayer.h"
#include "Scene/Event/EventInfoScene.h"
#include "SceneManager.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Event/EventService.h"
#include "Service/Story/StoryInvokeService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/ZutaUtils.h"
#include "engine/draw/View.h"
#include "engine/scene/Action.h"
#include "engine/ui/Panel.h"

using namespace engine;
using StoryType = StorySceneOrigin::StoryType;
using ParamType = StorySceneOrigin::ParamType;

static const SceneManager::Builder story(SceneType::Story, {.canReturn = SceneManager::never},
                                         [](const SceneStackInfo&) { return make<StoryScene>(); });

static const StorySceneOrigin& origin() { return stories()->getSceneOriginInfo(); }

void StoryScene::initUI() {
    SceneWick::initUI();
    _stage = setScreen(make<CSStoryScene>());
}

void StoryScene::onEnter() {
    StoryBaseScene::onEnter();
    if (origin().storyType == StoryType::Event)
        ZutaUtils::Sound::playBGM(events()->getEventStoryBGM(origin().param(ParamType::StoryId)), Sound::roomMusic);
    else
        sounds()->playBackgroundMusic(Sound::roomMusic);
}

// ---- The next line ----

void StoryScene::updateStage(const CommonStoryEntity& line) {
    setStage(line);
    _stage->updateCutinImg(line.cutin_image_path);
}

void StoryScene::setStage(const CommonStoryEntity& line) {
    _stage->updateBg(line);
    if (!line.bg_effect.empty()) _stage->doSceneEffect(line.bg_effect);
    _stage->updateCharaState(line);
    _stage->updateConversationWin(line);
    if (!getStorySvc()->isSameCharaSpeaking()) _stage->changeWinByChara(line);
}

// The curtain that covers the screen while the scene behind it changes.
static std::optional<CSCurtain::Type> curtainOf(const std::string& effect, bool isBack) {
    if (effect == (isBack ? "white_in" : "white_out")) return CSCurtain::Type::White;
    if (effect == (isBack ? "black_in" : "black_out")) return CSCurtain::Type::Black;
    return {};
}

void StoryScene::applyEffect(bool isBack) {
    const bool isMovie = StoryLine::isMovie(getStorySvc()->getStoryInfo());
    if (isMovie && !isBack) return playVideo();
    if (isMovie) return;
    const CommonStoryEntity line = isBack ? getStorySvc()->getPastStoryInfo() : getStorySvc()->getStoryInfo();
    if (auto type = curtainOf(line.bg_effect, isBack))
        showLineBehind(make<CSCurtain>(*type), line);
    else
        showLine(line);
}

void StoryScene::showLineBehind(CSCurtain* curtain, const CommonStoryEntity& line) {
    need<Widget>(curtain->getCsb(), "Panel")->setTouchEnabled(true);
    addChild(curtain);
    curtain->playInOutAnimation([this, line] { showLine(line); });
}

// ---- Films ----

void StoryScene::playVideo() {
    _stage->updateBg(getStorySvc()->getStoryInfo());
    if (getStorySvc()->getStoryInfo().phrase.empty()) return;
    holdLines();

    constexpr int veiled = 204;
    const float left = -getWrapNode()->position().x;  // veil and video extend beyond the design width
    auto* veil = make<Panel>();
    veil->setBackground(Color());
    veil->setSize(viewSize());
    veil->setX(left);
    veil->setOpacity(0);
    veil->setTouchEnabled(true);
    addChild(veil);
    auto* film = make<PWVideoPlayer>();
    film->setEncryptVideoWithFile(getStorySvc()->getMovieFilePath());
    film->setAnchor({0, 0});
    film->setPosition({left, 0});
    addChild(film);

    film->onFinishVideo = [this, veil, film] {
        film->removeFromParent();
        if (getStorySvc()->isLastSeqVideo()) return readOn();
        veil->run(sequence({fadeOut(0.5f), call([this, veil] {
                                veil->removeFromParent();
                                readOn();
                            })}));
    };
    // Prepare the next line, so that it is ready when the film ends.
    auto prepareNext = whileAlive(this, [this] {
        if (!getStorySvc()->isLastSeqInCurrPhase()) setStage(getStorySvc()->getNextStoryInfo());
    });
    veil->run(sequence({fadeTo(0.2f, veiled), call([film, prepareNext] { film->showAndPlay(prepareNext); })}));
}

// ---- The way back ----

static SceneStackInfo eventScreen(SceneType whileOpen) {
    const int event = origin().param(ParamType::EventId);  // 0 for the story of a collaboration
    return event == 0 || events()->isEventMapOpen(event) ? SceneStackInfo(whileOpen) : EventInfoScene::at(event);
}

static CSStoryListScene::ListType tabOf(StoryType type) {
    using enum CSStoryListScene::ListType;
    if (type == StoryType::Chara) return Chara;
    return type == StoryType::Event || type == StoryType::Casino ? Event : Goal;
}

static SceneStackInfo nextScreen() {
    using enum SceneType;
    constexpr auto white = TransitionPW::Type::White;
    const StoryType type = origin().storyType;
    switch (origin().originScene) {
    case Sugoroku: return scenes()->getSceneStackInfoBeforeBoard().value_or(SceneStackInfo(Sugoroku));
    case Title: return SceneStackInfo(TutorialRoulette);
    case StoryList: return SceneStackInfo(StoryList, white, tabOf(type));
    case EventInfo: return EventInfoScene::at(origin().param(ParamType::EventId));
    case EventSugoroku:
    case DungeonDiceBattle:
    case DungeonSugoroku: return eventScreen(origin().originScene);
    case Casino: return SceneStackInfo(casino()->isInCasinoTerm() ? Casino : Sugoroku);
    case Exchange:
    case DebugMenu: return SceneStackInfo(origin().originScene);
    default: return SceneStackInfo(origin().callback ? None : origin().originScene);
    }
}

void StoryScene::moveToNextScene() {
    notify(origin().callback);
    const SceneStackInfo next = nextScreen();  // which may be another story, but not the one that has just been told
    if (next.type == SceneType::None) return;
    const SceneType before = scenes()->getPrevSceneType();
    if (next.type != before || !SceneManager::traitsOf(before).canReturn())
        return moveToNextSceneWithSceneStackInfo(next);
    // A story that returns to its starting screen goes back in the stack, so that this screen's own "back" works.
    moveBack([next](const SceneStackInfo& left) {
        SceneStackInfo entry = next;
        entry.scrolled = left.scrolled;
        return entry;
    });
}
