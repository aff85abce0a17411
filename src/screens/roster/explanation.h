#pragma once
#include "ui/base_ui.h"
#include "ui/guid_view.h"

// All but a part of the screen darkens, and a text tells what it is for. With the next tap it is over, and `next` runs.
GuidView& explain(BaseUI& screen, Node& part, const std::string& text, Callback<> next);
