#include "Utils/Util.h"
#include "engine/base/Clock.h"
#include "engine/draw/RenderTarget.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/ui/Button.h"
#include "engine/ui/Panel.h"
#include <algorithm>
#include <boost/uuid/random_generator.hpp>
#include <boost/uuid/uuid_io.hpp>
#include <cmath>
#include <random>

using namespace engine;

namespace PWUtils::Util {

std::string createUUID() {
    std::mt19937 generator(randomSeed());
    return to_string(boost::uuids::basic_random_generator<std::mt19937>(generator)());
}

// Before the player shares a photo, a popup shows it like a print, on white paper that is a little larger.
void showPhoto(Node* frame, const std::string& path) {
    constexpr float borders = 2 * 8;  // how much larger: 8 on each side
    constexpr Color white;
    Texture* photo = Texture::fromBytes(readPlainFile(path).value_or(Bytes()), path);
    if (!photo) return;
    const Size available = frame->size();
    const Size size = photo->size();
    const float scaleToWidth = (available.width - borders) / size.width;
    const float scaleToHeight = (available.height - borders) / size.height;
    const float scale = std::min(scaleToWidth, scaleToHeight);

    auto* paper = make<Panel>();
    paper->setSize({size.width * scale + borders, size.height * scale + borders});
    paper->setBackground(white);
    paper->setTouchEnabled(false);
    auto* sprite = make<Sprite>(frameOf(photo));
    sprite->setScale(scale);

    auto addToMiddle = [frame, available](Node* node) {
        node->setAnchor({0.5f, 0.5f});
        node->setPosition({available.width / 2, available.height / 2});
        frame->addChild(node);
    };
    addToMiddle(paper);
    addToMiddle(sprite);
}

// Saves a picture for the player to share: what these nodes show in `area` of the screen, without others, such as
// buttons.
void saveNodes(const std::vector<Node*>& nodes, Rect area, const std::string& file,
               std::function<void(bool isSaved, const std::string& path)> saved) {
    constexpr Color transparent{0, 0, 0, 0}, white;
    const Size size{std::ceil(area.width), std::ceil(area.height)};
    const bool isPng = file.ends_with(".png");
    auto* picture = make<RenderTarget>(size, isPng ? transparent : white);  // a JPEG cannot be transparent
    Transform fromScreenToPicture;
    fromScreenToPicture.tx = -area.x;
    fromScreenToPicture.ty = -area.y;
    for (Node* node : nodes) picture->draw(node, fromScreenToPicture * node->toWorld());
    picture->save(file, std::move(saved));
}

bool createImgFromBase64(Button* button, const std::string& base64, const std::string& frameName) {
    Texture* picture = Texture::fromBytes(fromBase64(base64).value_or(Bytes()), frameName);
    if (!picture) return false;
    addPicture(frameName, picture);
    button->setPictures(frameName, frameName, frameName);
    return true;
}

}  // namespace PWUtils::Util
