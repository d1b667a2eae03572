#pragma once

// What most sources of the game read, compiled once for all of them. Whatever stands here rebuilds the whole game when it
// changes. No source relies on it: CI builds without, too.

#include <algorithm>
#include <array>
#include <cmath>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "app/parameter/master/Data.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/cc/BuilderNode.h"
