#include "Service/Story/TutorialService.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "GameEvents.h"
#include "Native/CommonNativeBridge.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/DataUtil.h"
#include "Service/Shop/Balance.h"
#include "Service/Shop/ShopService.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Events.h"
#include "engine/base/Log.h"
#include "engine/base/Value.h"

using enum TutorialPhase;

bool TutorialService::init() {
    _phase = player().tutorial_phase;
    updatePhaseInfo();
    return true;
}

// param_1: the tickets that the player gets for a piece of furniture.
void TutorialService::raiseTicketsToFurniturePrice(std::vector<TutorialEntity>& lines) const {
    const auto price = static_cast<float>(shop()->getPrice(getTutorialFurniture()).tickets);
    for (TutorialEntity& line : lines) line.param_1 = std::max(line.param_1, price);
}

// Loads what the guide says in this phase. `param_1` is a number in it, such as how many tickets the player gets.
void TutorialService::updatePhaseInfo() {
    _lines = rowsWhere<TutorialEntity>([this](const TutorialEntity& line) { return line.phase == _phase; });
    // The guide gives the player the tickets for a piece of furniture: always enough, even if its price has risen.
    if (_phase == BuyFurniture) raiseTicketsToFurniturePrice(_lines);
    for (TutorialEntity& line : _lines) {
        const std::string number = std::to_string(static_cast<int>(line.param_1));
        line.words = PWUtils::StringUtil::replaceWord(line.words, "%d", number);
        line.words2 = PWUtils::StringUtil::replaceWord(line.words2, "%d", number);
    }
    if (!_lines.empty()) _firstLine = _lines.front();
}

void TutorialService::setPhase(Phase phase) {
    _phase = phase;
    updatePhaseInfo();
    player().tutorial_phase = phase;
    game()->savePlayerData();
}

// Tells the analytics how many new players begin the tutorial, and how many finish it. Called after each phase, but
// each flag is true after only one of them.
static void trackTutorial(bool hasBegun, bool isFinished) {
    namespace device = NativeExt::CommonNativeBridge;
    if (hasBegun) device::trackNewUserFunnel("tutorialStart", "tutorialStart");
    if (isFinished) {
        device::trackNewUserFunnel("tutorialFinish", "tutorialFinish");
        CommonService::sendEventMetaps("tutorialFinish", "tutorialFinish", 1);  // another analytics service
    }
}

// The player has done what the tutorial asks for in the phase `from`, so the next one begins. false: nothing has
// changed, as the tutorial was in another phase already.
bool TutorialService::proceedTutorial(Phase from) {
    // Each screen has a TutorialService of its own, and `_phase` is as it was when the screen opened. If another screen
    // has ended this phase since, only the player's data shows it.
    const bool isInPhase = _phase == from && player().tutorial_phase == from;
    if (!isInPhase) return false;
    const Phase next = nextOf(from);
    const bool isMainTutorialFinished = next == SeeOff;  // what follows is only about the album
    // From now on, the game shows ads, each some time after the last one. There was none yet, but the present time
    // counts as that of one: else the first would come at once.
    if (isMainTutorialFinished) player().last_interstitial_ad_displayed_at = PWUtils::TimeUtil::getNow();
    setPhase(next);
    trackTutorial(/*hasBegun=*/next == Prologue, isMainTutorialFinished);  // tells the analytics
    return true;
}

// The first walk ends with a popup. If the game was closed while the popup was open, the party has arrived, and must
// not walk again.
void TutorialService::skipFinishedWalk() {
    const bool hasArrived = player().yen > 0;
    if (_phase == Walk && hasArrived) proceedTutorial(Walk);
}

void TutorialService::rewindToAlbumTutorial() { setPhase(SeeOff); }

// After the guide's words, a hand mostly points at what the player has to do next. The event of the tutorial's phase
// makes the screen do this. Where the event's name does not tell what the player has to do, a comment does.
void TutorialService::dispatchEvent() const {
    static const std::map<Phase, engine::Event<>> events{
        {CharaSelect, GameEvent::tutorialShowHand},  // reorder the party
        {OpenMap, GameEvent::tutorialConfirmMapPrepare},
        {Map, GameEvent::tutorialShowHand},          // leave the map
        {ThrowDice, GameEvent::tutorialDecideDest},  // tap the die
        {Walk, GameEvent::tutorialWalk},
        {GoHome, GameEvent::tutorialEarnMoney},  // tap the button for the way home
        {OpenShop, GameEvent::tutorialShop},
        {BuyFurniture, GameEvent::tutorialPurchaseFurniture},
        {PlaceFurniture, GameEvent::tutorialMoveFurniture},
        {MeetVisitor, GameEvent::tutorialVisitChara},
        {SeeOff, GameEvent::tutorialRaiseLoveRate},  // despite its name: the player has to close the visitor's popup
        {AlbumPhoto, GameEvent::tutorialMovePhoto},
        {AlbumEnd, GameEvent::tutorialFinished}};
    if (_phase == Album) {  // this event also tells whose album to open
        engine::dispatchEvent(GameEvent::tutorialMoveToAlbum, charaIdInAlbum);
        return;
    }
    const auto event = events.find(_phase);
    if (event == events.end())
        engine::logError("The tutorial has nothing to point at in phase %d", static_cast<int>(_phase));
    else
        engine::dispatchEvent(event->second);
}

// ---- Parameters ----

static std::optional<TutorialEntity> findParameters(TutorialPhase phase) {
    const auto lines = rowsWhere<TutorialEntity>([phase](const TutorialEntity& line) { return line.phase == phase; });
    return lines.empty() ? std::nullopt : std::optional(lines.front());
}

void TutorialService::goToFirstSquare() const {
    const auto parameters = findParameters(OpenMap);
    if (!parameters) return;
    const engine::Vec2 square{parameters->param_1, parameters->param_2};
    player().caravan_pos = PWUtils::StringUtil::getStrFromPos(square);
}

void TutorialService::countFirstStep() const { player().curr_steps = 1; }

void TutorialService::setTicketsOfPhase() const {
    player().ticket = static_cast<int>(_firstLine.param_1);
    notifyBalanceChanged();
}

bool TutorialService::isTutorialItem(const MakeOverItemDTO& item) const {
    const auto parameters = findParameters(BuyFurniture);
    return parameters && item.getCommonMakeOverItemEntity().id == static_cast<int>(parameters->param_2);
}

MakeOverItemDTO TutorialService::getTutorialFurniture() const {
    const auto parameters = findParameters(BuyFurniture);
    if (!parameters) return {};
    return ZutaUtils::DataUtil::getMOItem(MakeOverItemType::Furniture, static_cast<int>(parameters->param_2));
}
