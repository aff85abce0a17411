#pragma once
// Lets the driver's scripts fight battles:
//
//     own troop=115 general=8 open=4 money=900 medal=300   the player has them from now on; open: missions that are won in France
//     own troop=104 level=4 health=35 taught               the troops' levels, from 0, and health; "guided": there are no tours;
//                                                          "taught": nor does anything open by itself before a battle
//     own signed=4                                         days of the roll call so far
//     own dawn                                             the next day begins
//     own gingerbread=1460 eggs=20                         for festivals
//     own packs=37,38 days=17 offer=106                    bought in the shop ("bought": all that it has); so long ago the player began;
//                                                          the short offer that runs
//     own others=2                                         missions that are won with the Coalition
//     fight 0 3 1 troops=0,1 leader=8 seed=7               campaign, mission, difficulty; all of them counted from 0
//     fight 0 3 1 usual                                    with all that a player owns by then: "wargame careers" tells, and has to come first
//     fight 0 3 1 nostory                                  without its opening
//     fight 0 3 1 continue                                 from its record
//     city attack city=46 troops=104,115 generals=5        France against Austria, with what the table has built there; or "defend".
//                                                          country, against, enemies and led (their generals) are for others
//     tile 6003                                            brings the tile into view and taps it
//     put 104 0 6003                                       a unit of the table, of that country, on that tile; it may act at once
//     morale 6003 0                                        of who stands there
//     give 500 100 100 30                                  money, wood, iron and honour
//     end won                                              the battle is over, as it stands; or "lost"
//     units                                                prints who stands where
void addFight();
