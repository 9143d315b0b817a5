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

// The curtain that falls before this line is shown, if there is one. When the player reads on, a line with "..._out"
// has one; when they go back, a line with "..._in".
static std::optional<CSCurtain::Type> curtainOf(const std::string& effect, bool isBack) {
    if (effect == (isBack ? "white_in" : "white_out")) return CSCurtain::Type::White;
    if (effect == (isBack ? "black_in" : "black_out")) return CSCurtain::Type::Black;
    return {};
}

void StoryScene::applyEffect(bool isBack) {
    const bool isMovie = StoryLine::isMovie(getStorySvc()->getStoryInfo());
    if (isMovie) {
        if (!isBack) playVideo();
        return;
    }
    const CommonStoryEntity line = isBack ? getStorySvc()->getPastStoryInfo() : getStorySvc()->getStoryInfo();
    const std::optional<CSCurtain::Type> curtain = curtainOf(line.bg_effect, isBack);
    if (curtain)
        showLineBehind(make<CSCurtain>(*curtain), line);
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
    const bool hasFile = !getStorySvc()->getStoryInfo().phrase.empty();
    if (!hasFile) return;
    pauseLines();

    constexpr int veilOpacity = 204;
    constexpr float fadeInSeconds = 0.2f, fadeOutSeconds = 0.5f;
    const float left = -getWrapNode()->position().x;  // both cover the whole display, not only the design width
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

    auto removeVeil = [this, veil] {
        veil->removeFromParent();
        showNextLine();
    };
    film->onFinishVideo = [this, veil, film, removeVeil] {
        film->removeFromParent();
        const bool endsStory = getStorySvc()->isLastSeqVideo();
        if (endsStory)
            showNextLine();  // leaves the screen, and the veil stays
        else
            veil->run(sequence({fadeOut(fadeOutSeconds), call(removeVeil)}));
    };
    // While the film plays, the stage behind it is set for the next line.
    auto prepareNext = whileAlive(this, [this] {
        if (!getStorySvc()->isLastSeqInCurrPhase()) setStage(getStorySvc()->getNextStoryInfo());
    });
    veil->run(sequence({fadeTo(fadeInSeconds, veilOpacity), call([=] { film->showAndPlay(prepareNext); })}));
}

// ---- The next screen ----

// A screen of the event; if the event has closed during the story, the event's page.
static SceneStackInfo eventScreen(SceneType type) {
    const int eventId = origin().param(ParamType::EventId);  // 0 for the story of a collaboration
    const bool hasClosed = eventId != 0 && !events()->isEventMapOpen(eventId);
    return hasClosed ? EventInfoScene::at(eventId) : SceneStackInfo(type);
}

// The tab of the story list on which these stories stand.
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
    case Sugoroku: return scenes()->prepareSceneBeforeBoard().value_or(SceneStackInfo(Sugoroku));
    case Title: return SceneStackInfo(TutorialRoulette);
    case StoryList: return SceneStackInfo(StoryList, white, tabOf(type));
    case EventInfo: return EventInfoScene::at(origin().param(ParamType::EventId));
    case EventSugoroku:
    case DungeonDiceBattle:
    case DungeonSugoroku: return eventScreen(origin().originScene);
    case Casino: return SceneStackInfo(casino()->isInCasinoTerm() ? Casino : Sugoroku);
    case Exchange:
    case DebugMenu: return SceneStackInfo(origin().originScene);
    default:
        if (origin().callback) return SceneStackInfo(None);  // then the callback opens the next screen
        return SceneStackInfo(origin().originScene);
    }
}

void StoryScene::moveToNextScene() {
    notify(origin().callback);  // first, as it may mark this story as seen: nextScreen() looks for unseen ones
    const SceneStackInfo next = nextScreen();
    if (next.type == SceneType::None) return;

    const SceneType previous = scenes()->getPrevSceneType();
    const bool isReturn = next.type == previous && SceneManager::traitsOf(previous).canReturn();
    if (!isReturn) return moveToNextSceneWithSceneStackInfo(next);
    // Pops the back stack: pushing the screen again would make its "back" lead to itself.
    moveBack([next](const SceneStackInfo& previousEntry) {
        SceneStackInfo entry = next;
        entry.scrolled = previousEntry.scrolled;
        return entry;
    });
}
