#pragma once

// What nearly every file needs, compiled once for all. A file still includes whatever it uses: CI builds
// without this.
#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
