#pragma once
#include <string>
#include <vector>

// The whole program: opens the window, plays, and answers with the status for the system. What is broken or missing ends it with a
// message in the log and in the window.
int playGame(const std::vector<std::string>& arguments);
