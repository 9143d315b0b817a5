#include "Csb/Common/FigureCard.h"
#include "Csb/Common/RealChara.h"
#include "Csb/Common/SubChara.h"
#include "Element/Sugoroku/SGChara.h"
#include "Module/UI/TableViewWick.h"
#include "Utils/MathUtil.h"
#include "Utils/Util.h"

using namespace engine;

// All stand on their feet and are about as tall.
static Node* figureOf(const ARImageDTO& who) {
    if (who.type == ARImageDTO::Type::Empty) return nullptr;
    if (who.type == ARImageDTO::Type::StoryChara) {
        constexpr float scale = 0.56f, waist = 250;
        auto* figure = make<RealChara>(who.storyCharaSeq);
        figure->setScale(scale);
        figure->setY(waist * scale);
        return figure;
    }
    BaseChara* figure = who.type == ARImageDTO::Type::Chara
                            ? static_cast<BaseChara*>(make<SGChara>(who.charaType, who.clothesId))
                            : make<SubChara>(static_cast<int>(who.subCharaType) + 1);
    figure->gotoFrameAndPause(0);
    return figure;
}

bool FigureCard::init() {
    BaseCsb::init();
    auto* area = need<Widget>(getCsb(), "Clipping");
    area->setSwallowingTouches(false);
    area->onTouch([this](Widget* touched, TouchPhase phase) {
        constexpr float farthest = 20;
        if (phase != TouchPhase::Ended || touched->touchStart().distance(touched->touchLocation()) > farthest) return;
        if (auto run = onTap) run();
    });
    setSize(getSize());
    setWho(_who);
    setLook(Look::Plain);
    return true;
}

void FigureCard::setWho(const ARImageDTO& who) {
    _who = who;
    Node* place = need(getCsb(), "Clipping/chara_node");
    place->removeAllChildren();
    if (Node* figure = figureOf(who)) place->addChild(figure);
}

void FigureCard::setLook(Look look) {
    constexpr const char* looks[] = {"01", "02", "03", "04"};
    playAnimation(looks[static_cast<int>(look)]);
    if (look == Look::Locked)
        PWUtils::Util::applyGrayShaderToChildren(need(getCsb(), "Clipping/chara_node"),
                                                 Color::fromFloats(0.6f, 0.533f, 0.6f));
}

void layOutCards(ScrollView* list, const std::vector<FigureCard*>& cards) {
    constexpr float margin = 20;
    list->removeAllChildren();
    if (cards.empty()) return;
    Size card = cards[0]->size();
    float columns = std::floor((list->size().width + margin) / (card.width + margin));
    float sides = (list->size().width - columns * (card.width + margin) + margin) / 2;
    auto* grid = make<TableViewWick>();
    grid->setSize(list->size());
    grid->setMargin(margin, margin, sides, sides);
    grid->rowMargin = grid->columnMargin = margin;
    for (FigureCard* each : cards) {
        auto* cell = make<Panel>();
        cell->setSize(card);
        cell->addChild(each);
        each->setRotation(PWUtils::MathUtil::getRandomReal(-1.5f, 1.5f));
        grid->pushBackCustomItem(cell);
    }
    list->setInnerSize(grid->size());
    list->addChild(grid);
    list->jumpTo(0);
}
