#pragma once
// Lets the driver's scripts show any view of the game by itself:
//
//     language zh_CN                                    before the first view or scene; else the system's
//     iphone                                            once the game has started: what only that phone has, as the check of the player's identity
//     view 1 type=1 message="March at dawn?"            on top, with a bag; words with blanks stand in quotation marks
//     full 4                                            in place of all that is open
//     buy 37                                            the bill for a product of the shop; then "tap btn_sign" or "tap btn_win"
//     close                                             the top one
//     toast Not enough coins                            on the top one; "notice": at the edge of the screen
//     help 6                                            step by step, over what lies in front; its number in PanelTab
//     point btn_ok Press here                           the spotlight
//
// Numbers and "true" or "false" go into the bag as such, unless they stand in quotation marks. Messages and offers
// take what they say from the bag, too.
void addGallery();

void prepareViews(); // texts and tables, a camera and a manager, as every scene with views has them
