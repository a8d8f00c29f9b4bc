#include "app/support/played_game.h"

#include <boost/asio/post.hpp>
#include <chrono>
#include <filesystem>
#include <future>

#include "app/base/settings.h"
#include "app/boot/app_main.h"
#include "app/protocol/profile.h"
#include "app/session/common_data_helper.h"
#include "app/support/shown_screens.h"
#include "engine/base/main_queue.h"
#include "engine/files/files.h"
#include "engine/frame/engine.h"
#include "framework/core/dispatcher.h"
#include "framework/net/app_global.h"
#include "framework/net/ws_net_mgr.h"
#include "framework/platform/channel.h"
#include "framework/ui/ui_mgr.h"
#include "places/places.h"
#include "server/files.h"
#include "support/noon.h"
#include "support/run_until.h"

namespace velomir {

nlohmann::json PlayedServer::ReadTables() {
  nlohmann::json tables = server::ReadJsonFile(InAssets("tables.json"));
  tables["EverydayDiamondNew"][0]["everydayLimit"] = 1'000'000;
  tables["EverydayDiamondNew"][0]["showCoverReward"] = PlayedServer::kClaim;
  return tables;
}

nlohmann::json PlayedServer::ReadOperation() {
  nlohmann::json operation = server::ReadJsonFile(InAssets("operation.json"));
  operation["server"]["country"] = "US";
  operation["conf"]["day_begins"] = 0;  // at the players' midnight, unless a test moves them
  return operation;
}

PlayedServer::PlayedServer() : PlayedServer(ReadOperation()) {}

PlayedServer::PlayedServer(const nlohmann::json& operation, const nlohmann::json& tables)
    : tables_(tables),
      game_(database_, tables_, operation),
      listener_(context_, 0, game_,
                server::FrameCipher(Settings::Read().cipherKey, Settings::Read().cipherVector)) {
  game_.signInKey = Settings::Read().signInKey;
  game_.clock.shift = kNoon - std::time(nullptr);
  thread_ = std::thread([this] { context_.run(); });
}

PlayedServer::~PlayedServer() {
  if (IsSilent()) GoOn();  // a test may have failed between them
  context_.stop();
  thread_.join();
}

void PlayedServer::Do(const std::function<void(server::Game&)>& change) {
  std::promise<void> isDone;
  boost::asio::post(context_, [&] {
    change(game_);
    isDone.set_value();
  });
  isDone.get_future().wait();
}

void PlayedServer::Pause() {
  silence_.lock();
  boost::asio::post(context_, [this] { const std::lock_guard wait(pause_); });
}

PlayedGame::PlayedGame(const std::string& serverUrl) {
  setenv("VELOMIR_SERVER", serverUrl.c_str(), 1);
  setenv("VELOMIR_HOST", "adverts=ready", 1);
}

PlayedGame::~PlayedGame() {
  Globals::Clear();
  unsetenv("VELOMIR_SERVER");
  unsetenv("VELOMIR_HOST");
}

void PlayedGame::Start() {
  MainLauncher::Main();
}

void PlayedGame::Kill() {
  auto left = std::make_unique<TemporaryFolder>();
  for (const auto& file : std::filesystem::directory_iterator(DataFolder())) {
    const auto copy = left->path / file.path().filename();
    // Files may be exchanged meanwhile, so their size and content are asked for at once.
    if (file.is_regular_file()) {
      if (const auto content = ReadFile(file)) WriteFile(copy, *content);
      continue;
    }
    std::error_code ignored;
    std::filesystem::copy(file, copy, std::filesystem::copy_options::recursive, ignored);
  }
  // It stays the same phone.
  std::error_code isNew;
  std::filesystem::copy_file(DataFolder().string() + ".phone", left->path.string() + ".phone", isNew);
  Globals::Clear();
  MainQueue::Clear();
  SetDataFolder(left->path);
  disk_ = std::move(left);
}

void PlayedGame::TakeOtherPhone() {
  Kill();
  std::swap(disk_, otherDisk_);
  if (!disk_) disk_ = std::make_unique<TemporaryFolder>();
  SetDataFolder(disk_->path);
}

bool PlayedGame::PlayUntil(const std::function<bool()>& condition) {
  using std::chrono::steady_clock;
  auto before = steady_clock::now();
  return RunUntil([&] {
    // Ten times as fast as in the game, and no faster: server and disk live in real time.
    const std::chrono::duration<float> passed = steady_clock::now() - before;
    before = steady_clock::now();
    Engine::Get().Step(std::min(passed.count() * 10, 0.05f));
    return condition();
  });
}

bool PlayedGame::PlayUntilStarted() {
  return PlayUntil([] { return AppGlobal::Get().IsGameStart; });
}

bool PlayedGame::TellAge() {
  C2S_set_personal age;
  age.data.birth = "1990-05";
  WSNetMgr::Instance()->Send(age);
  return PlayUntil([] { return CommonDataHelper::Instance()->IsGiftsSwitchOn(); });
}

bool PlayedGame::SignIn() {
  Channel::Current().googleLogin();
  return PlayUntil([] {
    SayYesWhenAsked();
    const AppGlobal& state = AppGlobal::Get();
    return state.IsGameStart && state.IsLoginSucceed && CommonDataHelper::Instance()->IsPlatformLoggedIn();
  });
}

void PlayedGame::CloseGreetings() {
  for (int quiet = 0; quiet < 4; ++quiet) {
    Play(0.5f);
    if (!UIMgr::Instance()->GetFrontDialog()) continue;
    Raise(AppMsg::KeyCode_Escape);
    quiet = 0;
  }
}

void PlayedGame::Play(float seconds) {
  for (; seconds > 0; seconds -= 0.05f) Engine::Get().Step(0.05f);
}

}  // namespace velomir
