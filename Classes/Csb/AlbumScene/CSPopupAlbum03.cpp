#include "Csb/AlbumScene/CSPopupAlbum03.h"
#include "Csb/AlbumScene/CSAlbumListItem.h"
#include "engine/ui/Text.h"

using namespace engine;

void CSPopupAlbum03::updateView(const std::string& title, const std::string& text, const std::string& picture) {
    need<Text>(getCsb(), "Goal_popup_BG/Text_01")->setText(title);
    need<Text>(getCsb(), "Goal_popup_BG/Text_02")->setText(text);
    addPart<CSAlbumListItem>(this, need(getCsb(), "Goal_popup_BG/node_album_list"))->setPresentPopupImage(picture);
}

void CSPopupAlbum03::addBtnEvent() {
    addButton("Goal_popup_BG/btn_close", [this] { hide(); });
}
