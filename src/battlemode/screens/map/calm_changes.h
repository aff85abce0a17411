#pragma once

// What the player's orders have cost his cities in calm rises from the legions that lie there, once.
void floatCalmChanges();
