#include "Module/UI/Shaders.h"
#include "engine/draw/Material.h"

using namespace engine;

namespace PWUtils::Util {

static std::array<float, 4> fractions(Color color) {
    return {color.r / 255.f, color.g / 255.f, color.b / 255.f, color.a / 255.f};
}

static void applyToChildren(Node* node, Material* material) {
    for (auto& child : node->children()) {
        applyToChildren(child.get(), material);
        child->setMaterial(material);
    }
}

void applyOutlineShaderToChildren(Node* node, Color color, float radius, bool knockout) {
    auto* outline = make<Material>("common_vsh.vert", "outline.frag");
    outline->set("u_outlineColor", fractions(color));
    outline->set("u_radius", radius);
    outline->set("u_knockout", knockout ? 1 : 0);  // 1: draws the outline without the picture
    outline->set("u_quality", 8);  // in how many directions the shader looks for the edge of the picture
    applyToChildren(node, outline);
}

void applyGrayShaderToChildren(Node* node, Color color) {
    auto* gray = make<Material>("common_vsh.vert", "gray.frag");
    gray->set("rgba", fractions(color));
    applyToChildren(node, gray);
}

}  // namespace PWUtils::Util
