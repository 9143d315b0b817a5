#pragma once
#include "engine/io/Files.h"

inline engine::Bytes bytes(const std::string& text) { return {text.begin(), text.end()}; }
