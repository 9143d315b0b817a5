#include "Utils/Util.h"
#include "Service/CommonService.h"
#include "engine/base/Clock.h"
#include "engine/draw/Material.h"
#include "engine/draw/RenderTarget.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include <algorithm>
#include <boost/uuid/random_generator.hpp>
#include <boost/uuid/uuid_io.hpp>
#include <cmath>
#include <random>

using namespace engine;

namespace PWUtils::Util {

static std::array<float, 4> fractions(Color color) {
    return {color.r / 255.f, color.g / 255.f, color.b / 255.f, color.a / 255.f};
}

// One material serves the whole subtree.
static void applyToChildren(Node* node, Material* material) {
    for (auto& child : node->children()) {
        applyToChildren(child.get(), material);
        child->setMaterial(material);
    }
}

std::string createUUID() {
    std::mt19937 generator(randomSeed());
    return to_string(boost::uuids::basic_random_generator<std::mt19937>(generator)());
}

void showPhoto(Node* frame, const std::string& path) {
    Texture* photo = Texture::fromBytes(readPlainFile(path).value_or(Bytes()), path);
    if (!photo) return;
    auto* sprite = make<Sprite>(frameOf(photo));
    Size room = frame->size(), size = photo->size();
    sprite->setScale(std::min(room.width / size.width, room.height / size.height));
    sprite->setPosition({room.width / 2, room.height / 2});
    frame->addChild(sprite);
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

void applyOutlineShaderToChildren(Node* node, Color color, float radius, bool knockout) {
    if (CommonService::isLowMode()) return;
    auto* outline = make<Material>("common_vsh.vert", "outline.frag");
    outline->set("u_outlineColor", fractions(color));
    outline->set("u_radius", radius);
    outline->set("u_knockout", knockout ? 1 : 0);
    outline->set("u_quality", 8);
    applyToChildren(node, outline);
}

void applyGrayShaderToChildren(Node* node, Color color) {
    auto* gray = make<Material>("common_vsh.vert", "gray.frag");
    gray->set("rgba", fractions(color));
    applyToChildren(node, gray);
}

}  // namespace PWUtils::Util
