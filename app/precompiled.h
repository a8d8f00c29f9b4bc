#pragma once

#include "framework/precompiled.h"
#include "framework/ui/base_ui.h"
