#include "screens/social/server_question.h"

#include "engine/scene/world.h"
#include "foundation/types.h"
#include "ui/busy.h"

namespace {
class Messenger : public Component {};
}

void ServerQuestion::ask(const char* servlet, const HttpUtils::Query& query, HttpUtils::httpCallBack heard, const Button* button)
{
    if (button) Busy::begin(*button);
    Node& messenger = Node::make("Messenger");
    surviveScenes(messenger);
    const std::string address = HttpUtils::serverAddress() + "/zemWeb/servlet/" + servlet;
    HttpUtils::GET(messenger.add<Messenger>(), address, query,
                   [heard = std::move(heard), button = Handle<Button>(button),
                    messenger = Handle<Node>(messenger)](bool arrived, const std::string& reply) {
                       Busy::end(button);
                       destroy(*messenger);
                       heard(arrived && !HttpUtils::isWebPage(reply), reply);
                   });
}
