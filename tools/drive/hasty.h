#pragma once
// Finds out for the driver's scripts what comes of a finger that is quicker than the eye:
//
//     hasty .2                   presses every button in reach twice, so many seconds apart, and tells where that ends otherwise than once
//     hasty .2 pairs             every button and then each other one: where the end is neither that of one alone nor that of both at leisure
//     hasty .2 sales             every button and then what has come up by then where something else lay: what he pays for it
//
// Each try happens in a copy of the program, so the script goes on as if nothing had been. See also "wander ... wild".
void addHasty();
