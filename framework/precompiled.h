#pragma once

#include "engine/precompiled.h"
#include "framework/core/module.h"
