#pragma once
#include "engine/base/Value.h"
#include <optional>
#include <string>

namespace engine {

// Property lists: sprite sheets, particles, rows of data. Nothing when the file is missing or broken.
std::optional<Value> readPropertyList(const std::string& file);

}  // namespace engine
