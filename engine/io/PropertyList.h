#pragma once
#include "engine/base/Value.h"
#include <optional>
#include <string>

namespace engine {

// Reads a property list: a sprite sheet, particle settings or rows of data. Returns nullopt, and logs the reason, for a
// missing or broken file.
std::optional<Value> readPropertyList(const std::string& file);

}  // namespace engine
