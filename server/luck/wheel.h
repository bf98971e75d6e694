#pragma once
#include "server/Reply.h"

namespace server {

Reply prizesReply();  // what players try on, and choose, before the wheel opens
Reply wheelReply();

}  // namespace server
