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

// Shows all of the line but its cut-in picture.
void StoryScene::setStage(const CommonStoryEntity& line) {
    _stage->updateBg(line);
    if (!line.bg_effect.empty()) _stage->doSceneEffect(line.bg_effect);
    _stage->updateCharaState(line);
    _stage->updateConversationWin(line);
    if (!getStorySvc()->isSameCharaSpeaking()) _stage->changeWinByChara(line);
}

static std::optional<CSCurtain::Type> curtainOf(const std::string& effect, bool isBack) {
    const std::string ending = isBack ? "_in" : "_out";
    if (effect == "white" + ending) return CSCurtain::Type::White;
    if (effect == "black" + ending) return CSCurtain::Type::Black;
    return {};
}

// Shows a line of the story, which is a text or a film. `isBack`: the player has gone back to this line.
void StoryScene::applyEffect(bool isBack) {
    const CommonStoryEntity current = getStorySvc()->getStoryInfo();
    if (StoryLine::isMovie(current)) {
        if (!isBack) playVideo(current);  // going back only leads to texts, and skips films
        return;
    }
    // A line only says which poses change. When the player goes back, getPastStoryInfo() has all poses of that moment.
    const CommonStoryEntity line = isBack ? getStorySvc()->getPastStoryInfo() : current;
    const std::optional<CSCurtain::Type> curtain = curtainOf(line.bg_effect, isBack);  // hides a change of scenery
    if (curtain)
        showLineBehindCurtain(make<CSCurtain>(*curtain), line);
    else
        showLine(line);
}

void StoryScene::showLineBehindCurtain(CSCurtain* curtain, const CommonStoryEntity& line) {
    need<Widget>(curtain->getCsb(), "Panel")->setTouchEnabled(true);
    addChild(curtain);
    curtain->playInOutAnimation([this, line] { showLine(line); });
}

// ---- Films ----

// While a film plays, a white veil covers the stage behind it. `left`: the display's left edge. It is below 0 on a wide
// display, as the scene's content begins at 0, further right.
static Panel* createVeil(float left) {
    constexpr Color white;
    auto* veil = make<Panel>();
    veil->setBackground(white);
    veil->setSize(viewSize());
    veil->setX(left);
    veil->setOpacity(0);
    veil->setTouchEnabled(true);  // keeps touches from the stage behind
    return veil;
}

static PWVideoPlayer* createFilm(const std::string& file, float left) {
    auto* film = make<PWVideoPlayer>();
    film->setEncryptVideoWithFile(file);
    film->setAnchor({0, 0});
    film->setPosition({left, 0});
    return film;
}

// Some lines of a story have a film in place of text. The player sees
//
//     a white veil, which fades in over the stage with the previous line
//     the film in front of the veil, while the stage behind changes to the next line
//     the next line, when the film has ended and the veil fades out
void StoryScene::playVideo(const CommonStoryEntity& line) {
    _stage->updateBg(line);
    const bool hasFilm = !line.phrase.empty();  // for a film, `phrase` is the name of its file
    if (!hasFilm) return;                       // the line only changes the background
    pauseLines();                               // a tap must not show the next line now

    const float displayLeft = -getWrapNode()->position().x;  // below 0 if the display is wider than the stage
    Panel* veil = createVeil(displayLeft);
    addChild(veil);
    PWVideoPlayer* film = createFilm(getStorySvc()->getMovieFilePath(), displayLeft);  // the film of this line
    film->onFinishVideo = [this, veil, film] {
        film->removeFromParent();
        onVideoEnded(veil);
    };
    addChild(film);

    constexpr int veilOpacity = 204;
    constexpr float fadeInSeconds = 0.2f;
    auto onPlaying = whileAlive(this, [this] { showNextLineBehindFilm(); });
    auto playFilm = [film, onPlaying] { film->showAndPlay(onPlaying); };
    veil->run(sequence({fadeTo(fadeInSeconds, veilOpacity), call(playFilm)}));
}

void StoryScene::showNextLineBehindFilm() {
    const bool isLastLine = getStorySvc()->isLastSeqInCurrPhase();
    if (!isLastLine) setStage(getStorySvc()->getNextStoryInfo());
}

// The story goes on after a film. The veil is the white panel between the film and the stage.
void StoryScene::onVideoEnded(Panel* veil) {
    const bool isStoryOver = getStorySvc()->isLastSeqVideo();
    if (isStoryOver) return showNextLine();  // leaves this screen, with the veil still over the stage

    constexpr float fadeOutSeconds = 0.5f;
    auto goOn = [this, veil] {
        veil->removeFromParent();
        showNextLine();
    };
    veil->run(sequence({fadeOut(fadeOutSeconds), call(goOn)}));
}

// ---- The next screen ----

static SceneStackInfo eventScreen(SceneType type) {
    const int eventId = origin().param(ParamType::EventId);  // 0 for the story of a collaboration
    const bool hasClosed = eventId != 0 && !events()->isEventMapOpen(eventId);
    return hasClosed ? EventInfoScene::at(eventId) : SceneStackInfo(type);
}

static CSStoryListScene::ListType tabOf(StoryType type) {
    using enum CSStoryListScene::ListType;
    if (type == StoryType::Chara) return Chara;
    if (type == StoryType::Event || type == StoryType::Casino) return Event;
    return Goal;
}

// The screen that follows the story: usually the one from which the player came, the story's origin.
static SceneStackInfo nextScreen() {
    using enum SceneType;
    constexpr auto white = TransitionPW::Type::White;
    const StoryType type = origin().storyType;
    switch (origin().originScene) {
    case Sugoroku:  // another story or the roulette may come before the board
        return scenes()->prepareSceneBeforeBoard().value_or(SceneStackInfo(Sugoroku));
    case Title: return SceneStackInfo(TutorialRoulette);  // only the prologue has the title as its origin
    case StoryList: return SceneStackInfo(StoryList, white, tabOf(type));
    case EventInfo: return EventInfoScene::at(origin().param(ParamType::EventId));
    case EventSugoroku:
    case DungeonDiceBattle:
    case DungeonSugoroku: return eventScreen(origin().originScene);
    case Casino: return SceneStackInfo(casino()->isInCasinoTerm() ? Casino : Sugoroku);
    case Exchange:
    case DebugMenu: return SceneStackInfo(origin().originScene);
    default:
        // At present, all stories come from the screens above. The callback of a story from another screen would have
        // to open the next screen itself: so `None` tells moveToNextScene() to open none.
        if (origin().callback) return SceneStackInfo(None);
        return SceneStackInfo(origin().originScene);
    }
}

// Called at the end of the story, which mostly leads back to where the player has opened it.
void StoryScene::moveToNextScene() {
    // First, the callback can mark the story as seen. Otherwise, nextScreen() could choose the same story again.
    notify(origin().callback);
    const SceneStackInfo next = nextScreen();
    const bool hasCallbackOpenedScreen = next.type == SceneType::None;
    if (hasCallbackOpenedScreen) return;

    // If the story leads back to the previous screen, the player finds its list scrolled as before. Any other screen
    // opens anew.
    const SceneType previous = scenes()->getPrevSceneType();
    const bool isReturn = next.type == previous && SceneManager::traitsOf(previous).canReturn();
    if (isReturn)
        returnTo(next);
    else
        moveToNextSceneWithSceneStackInfo(next);
}

// Opens the screen with its list scrolled as before, and removes it from the back stack: otherwise its own button
// "back" would lead to itself.
void StoryScene::returnTo(const SceneStackInfo& screen) {
    moveBack([screen](const SceneStackInfo& previousEntry) {
        SceneStackInfo entry = screen;
        entry.scrolled = previousEntry.scrolled;
        return entry;
    });
}
