// The game: marshal [--package FOLDER]... The package lies beside the program's own folder when nothing is said.
#include "start/program.h"

int main(int count, char** arguments) { return playGame({arguments + 1, arguments + count}); }
