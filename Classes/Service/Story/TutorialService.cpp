#include "Service/Story/TutorialService.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "GameEvents.h"
#include "Native/CommonNativeBridge.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/DataUtil.h"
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

void TutorialService::updatePhaseInfo() {
    _lines = rowsWhere<TutorialEntity>([this](auto& line) { return line.phase == _phase; });
    const auto price =
        static_cast<float>(_phase == BuyFurniture ? shop()->getPrice(getTutorialFurniture()).tickets : 0);
    for (TutorialEntity& line : _lines) {
        line.param_1 = std::max(line.param_1, price);  // the gift is enough, also when the piece has become dearer
        const std::string number = std::to_string(static_cast<int>(line.param_1));
        line.words = PWUtils::StringUtil::replaceWord(line.words, "%d", number);
        line.words2 = PWUtils::StringUtil::replaceWord(line.words2, "%d", number);
    }
    if (!_lines.empty()) _info = _lines.front();
}

void TutorialService::setPhase(Phase phase) {
    _phase = phase;
    updatePhaseInfo();
    player().tutorial_phase = phase;
    game()->savePlayerData();
}

bool TutorialService::proceedTutorial(Phase from) {
    if (_phase != from || player().tutorial_phase != from) return false;
    // A newcomer throws first, and sees an ad later.
    if (nextOf(from) == SeeOff) player().last_interstitial_ad_displayed_at = PWUtils::TimeUtil::getNow();
    setPhase(nextOf(from));
    auto report = [](const char* step) { NativeExt::CommonNativeBridge::trackNewUserFunnel(step, step); };
    if (_phase == Prologue) report("tutorialStart");
    if (_phase == SeeOff) {
        report("tutorialFinish");
        CommonService::sendEventMetaps("tutorialFinish", "tutorialFinish", 1);
    }
    return true;
}

// The first money is stored as soon as the party reaches it, but the phase lasts until the notice of it has closed.
void TutorialService::catchUp() {
    if (_phase == Walk && player().yen > 0) proceedTutorial(Walk);
}

void TutorialService::rewindToAlbumTutorial() { setPhase(SeeOff); }

void TutorialService::dispatchEvent() const {
    static const std::map<Phase, engine::Event<>> events{{CharaSelect, GameEvent::tutorialShowHand},
                                                         {OpenMap, GameEvent::tutorialConfirmMapPrepare},
                                                         {Map, GameEvent::tutorialShowHand},
                                                         {ThrowDice, GameEvent::tutorialDecideDest},
                                                         {Walk, GameEvent::tutorialWalk},
                                                         {GoHome, GameEvent::tutorialEarnMoney},
                                                         {OpenShop, GameEvent::tutorialShop},
                                                         {BuyFurniture, GameEvent::tutorialPurchaseFurniture},
                                                         {PlaceFurniture, GameEvent::tutorialMoveFurniture},
                                                         {MeetVisitor, GameEvent::tutorialVisitChara},
                                                         {SeeOff, GameEvent::tutorialRaiseLoveRate},
                                                         {AlbumPhoto, GameEvent::tutorialMovePhoto},
                                                         {AlbumEnd, GameEvent::tutorialFinished}};
    if (_phase == Album) return engine::dispatchEvent(GameEvent::tutorialMoveToAlbum, charaIdInAlbum);
    auto event = events.find(_phase);
    if (event == events.end())
        engine::logError("The tutorial has nothing to point at in phase %d", static_cast<int>(_phase));
    else
        engine::dispatchEvent(event->second);
}

// ---- What the phases bring ----

// A phase's first line holds its parameters.
static std::optional<TutorialEntity> firstLineOf(TutorialPhase phase) {
    const auto lines = rowsWhere<TutorialEntity>([phase](auto& line) { return line.phase == phase; });
    return lines.empty() ? std::nullopt : std::optional(lines.front());
}

void TutorialService::goToFirstSquare() const {
    if (auto line = firstLineOf(OpenMap))
        player().caravan_pos =
            PWUtils::StringUtil::getStrFromPos({static_cast<float>(line->param_1), static_cast<float>(line->param_2)});
}

void TutorialService::countOneStep() const { player().curr_steps = 1; }

void TutorialService::giveTickets() const { player().ticket = static_cast<int>(_info.param_1); }

bool TutorialService::isTutorialItem(const MakeOverItemDTO& item) const {
    const auto line = firstLineOf(BuyFurniture);
    return line && item.getCommonMakeOverItemEntity().id == static_cast<int>(line->param_2);
}

MakeOverItemDTO TutorialService::getTutorialFurniture() const {
    const auto line = firstLineOf(BuyFurniture);
    if (!line) return {};
    return ZutaUtils::DataUtil::getMOItem(MakeOverItemType::Furniture, static_cast<int>(line->param_2));
}
