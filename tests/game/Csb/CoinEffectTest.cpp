#include "Csb/Common/Shop/CoinEffect.h"
#include "SampleGame.h"
#include "Service/Casino/CasinoService.h"
#include <algorithm>

using namespace engine;

static auto countFallingCoins(Node* machine) { return std::ranges::count_if(machine->children(), &Node::isVisible); }

TEST_F(SampleGame, CoinsFallFromTheSlotMachineAfterAWin) {
    RefPtr<Scene> scene = make<Scene>();
    replaceScene(scene);
    step(0);
    Node* machines[] = {make<Node>(), make<Node>()};
    RefPtr<CoinEffect> effect;
    for (Node* machine : machines) {
        scene->addChild(machine);
        effect = make<CoinEffect>(machine, 5);
    }
    EXPECT_EQ(machines[0]->children().size(), 0);
    EXPECT_EQ(machines[1]->children().size(), 5);

    Driver player;
    effect->playEffect(PicType::Skull);
    player.wait(0.5);
    EXPECT_EQ(countFallingCoins(machines[1]), 0);
    effect->playEffect(PicType::Triple6);
    float longestWait = game()->getCasinoSvc()->getPictureInfo(PicType::Triple6).drop_interval;
    for (float waited = 0; waited < longestWait && !countFallingCoins(machines[1]); waited += 0.1f) player.wait(0.1);
    EXPECT_GT(countFallingCoins(machines[1]), 0);
    effect->stopEffect();
    player.wait(longestWait);
    EXPECT_EQ(countFallingCoins(machines[1]), 0);
}
