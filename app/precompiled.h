#pragma once

#include "app/protocol/info.h"
#include "app/protocol/login.h"
#include "app/session/preferences_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/precompiled.h"
#include "framework/ui/base_ui.h"
