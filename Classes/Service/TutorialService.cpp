#include "Service/TutorialService.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/PlayerVisitCharaEntity.h"
#include "DataModel/Rows.h"
#include "Native/CommonNativeBridge.h"
#include "Service/CommonService.h"
#include "Service/DataUtil.h"
#include "Service/SugorokuService.h"
#include "Utils/StringUtil.h"
#include "engine/base/Events.h"
#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include <algorithm>

static GameManager* game() { return GameManager::getInstance(); }

bool TutorialService::init() {
    _phase = Phase(game()->_playerEntity.tutorial_phase);
    updatePhaseInfo();
    return true;
}

void TutorialService::updatePhaseInfo() {
    _lines = rowsWhere<TutorialEntity>([this](auto& line) { return line.phase == _phase; });
    for (TutorialEntity& line : _lines) {
        const std::string number = std::to_string(static_cast<int>(line.param_1));
        line.words = PWUtils::StringUtil::replaceWord(line.words, "%d", number);
        line.words2 = PWUtils::StringUtil::replaceWord(line.words2, "%d", number);
    }
    if (!_lines.empty()) _info = _lines.front();
}

void TutorialService::setPhase(Phase phase) {
    _phase = phase;
    updatePhaseInfo();
    game()->_playerEntity.tutorial_phase = phase;
    game()->savePlayerData();
}

bool TutorialService::proceedTutorial(int from) {
    if (_phase != from || game()->_playerEntity.tutorial_phase != from) return false;
    setPhase(Phase(from + 1));
    auto report = [](const char* step) { NativeExt::CommonNativeBridge::trackNewUserFunnel(step, step); };
    if (_phase == Prologue) report("tutorialStart");
    if (_phase == SeeOff) {
        report("tutorialFinish");
        CommonService::sendEventMetaps("tutorialFinish", "tutorialFinish", 1);
    }
    return true;
}

bool TutorialService::proceedTutorial(int from, const std::function<void()>& deed) {
    Transaction together;
    deed();
    const bool isProceeded = proceedTutorial(from);
    return together.commit() == 0 && isProceeded;
}

static bool hasStrokedAVisitor() {
    return std::ranges::any_of(allRows<PlayerVisitCharaEntity>(), &PlayerVisitCharaEntity::isLoveFilled);
}

// Older builds stored a deed and its step apart, and a deed cannot be done twice.
void TutorialService::catchUp() {
    if (_phase == Roulette && game()->getSugorokuSvc()->isGoal(SugorokuService::tutorialDestination))
        proceedTutorial(Roulette);
    if (_phase == Walk && game()->_playerEntity.yen > 0) proceedTutorial(Walk);
    if (_phase == BuyFurniture && getTutorialFurniture().isPurchased) proceedTutorial(BuyFurniture);
    if (_phase == MeetVisitor && hasStrokedAVisitor()) proceedTutorial(MeetVisitor);

    // The walk leads from the first square to the money, without which no visitor can be met.
    if (_phase == Walk) goToFirstSquare();
    const std::int64_t lacking = game()->getRoomParam().minimum_chara_visit_money - game()->_playerEntity.yen;
    if (_phase > Walk && _phase < SeeOff && lacking > 0) game()->increaseYen(lacking, false);
}

void TutorialService::rewindToAlbumTutorial() { setPhase(SeeOff); }

void TutorialService::dispatchEvent() const {
    static const std::map<Phase, const char*> events{{CharaSelect, "SHOW_HAND"},
                                                     {OpenMap, "CONFIRM_MAP_PREPARE"},
                                                     {Map, "SHOW_HAND"},
                                                     {ThrowDice, "DECIDE_DEST"},
                                                     {Walk, "WALK"},
                                                     {GoHome, "EARN_MONEY"},
                                                     {OpenShop, "SHOP"},
                                                     {BuyFurniture, "PURCHASE_FURNITURE"},
                                                     {PlaceFurniture, "MOVE_FURNITURE"},
                                                     {MeetVisitor, "VISIT_CHARA"},
                                                     {SeeOff, "RAISE_LOVE_RATE"},
                                                     {Album, "MOVE_TO_ALBUM"},
                                                     {AlbumPhoto, "MOVE_PHOTO"},
                                                     {AlbumEnd, "FINISHED"}};
    if (_phase == Roulette) return;  // it leads on by itself
    auto event = events.find(_phase);
    if (event == events.end())
        engine::logError("The tutorial has nothing to point at in phase %d", _phase);
    else if (_phase == Album)
        engine::dispatchEvent(event->second, engine::Value(charaIdInAlbum));
    else
        engine::dispatchEvent(event->second);
}

// ---- What the phases bring ----

// It has the phase's numbers.
static std::optional<TutorialEntity> firstLineOf(TutorialService::Phase phase) {
    const auto lines = rowsWhere<TutorialEntity>([phase](auto& line) { return line.phase == phase; });
    return lines.empty() ? std::nullopt : std::optional(lines.front());
}

void TutorialService::goToFirstSquare() const {
    if (auto line = firstLineOf(OpenMap))
        game()->getSugorokuSvc()->setCaravanPos({static_cast<int>(line->param_1), static_cast<int>(line->param_2)});
}

void TutorialService::countOneStep() const { game()->_playerEntity.curr_steps = 1; }

void TutorialService::giveTickets() const { game()->_playerEntity.ticket = static_cast<int>(_info.param_1); }

bool TutorialService::isTutorialItem(const MakeOverItemDTO& item) const {
    const auto line = firstLineOf(BuyFurniture);
    return line && item.getCommonMakeOverItemEntity().id == static_cast<int>(line->param_2);
}

MakeOverItemDTO TutorialService::getTutorialFurniture() const {
    const auto line = firstLineOf(BuyFurniture);
    if (!line) return {};
    return ZutaUtils::DataUtil::getMOItem(MakeOverItemType::Furniture, static_cast<int>(line->param_2));
}
