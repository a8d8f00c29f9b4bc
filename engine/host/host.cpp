#include "engine/host/host.h"

#include "engine/base/global.h"
#include "engine/base/main_queue.h"
#include "engine/host/desktop_host.h"

namespace velomir {
namespace {

struct Slot {
  Owned<Host> host;
};

}  // namespace

Host& Host::Current() {
  auto& host = Globals::Get<Slot>().host;
  if (!host) host.reset(new DesktopHost);
  return *host;
}

void Host::Use(Owned<Host> host) {
  Globals::Get<Slot>().host = std::move(host);
}

void Host::Answer(std::string name, std::string text) {
  MainQueue::Post([name = std::move(name), text = std::move(text)] { Current().onAnswer(name, text); });
}

}  // namespace velomir
