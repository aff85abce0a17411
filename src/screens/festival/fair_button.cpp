#include "screens/festival/fair_button.h"

#include "profile/festival.h"
#include "ui/beckon.h"

REGISTER_COMPONENT(FairButton)

namespace {
bool guestWaits()
{
    const ExChangeConfig& guest = winterFair.wares.at(0);
    return winterFair.isThere(guest) && winterFair.balance >= guest.mExpendCount;
}
}

void FairButton::onStart() { run(call()); }

Steps FairButton::call()
{
    for (;;) {
        co_await seconds(5);
        if (guestWaits() || winterFair.waits()) co_await beckon(node().at("sign"), false);
    }
}
