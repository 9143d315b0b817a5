#include "Csb/QuizeScene/CSPopupQuizePic.h"
#include "engine/draw/Sprite.h"

using namespace engine;

// From easy to hard, with two, three and four choices.
static constexpr const char* pictureLayouts[] = {"popup_Quize_pic.csb", "popup_Quize_pic_2.csb",
                                                 "popup_Quize_pic_3.csb"};

CSPopupQuizePic::CSPopupQuizePic(QuizeService* quiz)
    : BasePopupAnswer(pictureLayouts[static_cast<int>(quiz->getDifficulty())], quiz) {}

void CSPopupQuizePic::showChoice(int index, Node* place, const std::string& choice) {
    Node* frame = need(place, std::string("pic_") + letters[index]);
    auto* picture = make<Sprite>(choice);
    if (!picture) return;
    const Size frameSize = frame->size(), size = picture->size();
    const float scaleToWidth = frameSize.width / size.width, scaleToHeight = frameSize.height / size.height;
    picture->setScale(std::min(scaleToWidth, scaleToHeight));
    picture->setPosition({frameSize.width / 2, frameSize.height / 2});
    frame->addChild(picture);
}
