#include "Csb/DiceBattle/CSPopupDoubleDice.h"
#include "DataModel/Shop/GoodsCode.h"
#include "Service/Shop/ItemService.h"
#include "Service/Shop/ItemUtil.h"

CSPopupDoubleDice::CSPopupDoubleDice(std::int64_t owned)
    : CSPopupUseItem(
          {.owned = owned,
           .picture = "BG_line_dungeon_2dice.png",
           .question = "２倍サイコロを使用しますか？",
           .explanation = "２倍サイコロを使用すると\n同時に２個サイコロを振れます。",
           .textWithoutItem = ZutaUtils::ItemUtil::getItemName(GoodsCode::doubleDice) + "を\n所持していません。"}) {}
