#pragma once

// All kinds of parts, for the classes that the build makes of designed items.
#include "engine/ui/button.h"
#include "engine/ui/combo.h"
#include "engine/ui/component.h"
#include "engine/ui/graph.h"
#include "engine/ui/group.h"
#include "engine/ui/image.h"
#include "engine/ui/input.h"
#include "engine/ui/items.h"
#include "engine/ui/list.h"
#include "engine/ui/loader.h"
#include "engine/ui/progress.h"
#include "engine/ui/text.h"
