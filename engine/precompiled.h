#pragma once

// What nearly every file of the layer reads, read once by the build. Files still include what they use.
#include <fmt/core.h>

#include <algorithm>
#include <any>
#include <cmath>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/callback.h"
#include "engine/base/event.h"
#include "engine/base/fields.h"
#include "engine/base/global.h"
#include "engine/base/log.h"
#include "engine/base/math.h"
