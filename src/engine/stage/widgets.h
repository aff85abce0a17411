#pragma once
// All that screens are made of.
#include "engine/stage/animation_widget.h"
#include "engine/stage/controls.h"
#include "engine/stage/image.h"
#include "engine/stage/layout.h"
#include "engine/stage/scroll_view.h"
#include "engine/stage/text.h"
#include "engine/stage/text_input.h"
#include "engine/stage/video_player.h"
