#include "Element/Ad/CSAdBuilding.h"
#include "Csb/Common/Game/WebPageOffer.h"
#include "Module/UI/TapGuard.h"

using namespace engine;

bool CSAdBuilding::init() {
    BaseCsb::init();
    playAnimation("wait", true);
    if (auto* collision = dynamic_cast<Widget*>(getCsb()->child("collision")))
        onTapInList(collision, [this] { offerWebPage(this, _ad.description, _ad.link); });
    return true;
}

float CSAdBuilding::getHeight() const { return need(getCsb(), "img")->size().height; }
