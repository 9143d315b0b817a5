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

void showPhoto(Node* frame, const std::string& path) {
    Texture* photo = Texture::fromBytes(readPlainFile(path).value_or(Bytes()), path);
    if (!photo) return;
    auto* sprite = make<Sprite>(frameOf(photo));
    constexpr float border = 8;
    Size room = frame->size(), size = photo->size();
    float scale = std::min((room.width - 2 * border) / size.width, (room.height - 2 * border) / size.height);
    auto* paper = make<Panel>();
    paper->setSize({size.width * scale + 2 * border, size.height * scale + 2 * border});
    paper->setBackground({});
    paper->setTouchEnabled(false);
    for (Node* part : {static_cast<Node*>(paper), static_cast<Node*>(sprite)}) {
        part->setAnchor({0.5f, 0.5f});
        part->setPosition({room.width / 2, room.height / 2});
        frame->addChild(part);
    }
    sprite->setScale(scale);
}

void saveNodes(const std::vector<Node*>& nodes, Rect area, const std::string& file,
               std::function<void(bool, const std::string&)> saved) {
    constexpr Color clear{0, 0, 0, 0}, white;
    Size size{std::ceil(area.width), std::ceil(area.height)};
    auto* picture = make<RenderTarget>(size, file.ends_with(".png") ? clear : white);
    Transform toArea;
    toArea.tx = -area.x;
    toArea.ty = -area.y;
    for (Node* node : nodes) picture->draw(node, toArea * node->toWorld());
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
