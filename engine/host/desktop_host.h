#pragma once

#include <functional>
#include <map>
#include <string_view>

#include "engine/host/host.h"

namespace velomir {

// Plays the phone on a desktop. Pages, clipboard and toasts are real; the rest is a play whose course can be
// chosen, from a test or with VELOMIR_HOST="video=closed network=off":
//   adverts   slow (they are loaded when asked, which takes a moment), failing, ready (always)
//   video     watched, closed, failed, missing (none is ready); otherwise the player decides in `onShowVideo`
//   receipt   first, late (after its video was closed), twice
//   sign-in   done, failed
//   account   the name of whoever signs in
//   store     open, silent (it tells no prices)
//   price     of the subscription, as the store writes it
//   purchase  done, failed, interrupted (the game hears of it at its next start), short (runs for a minute)
//   network   on, off
//   debug     on, off: how the game was built
//   referrer  where the installation came from
class DesktopHost : public Host {
 public:
  DesktopHost();

  std::optional<Value> Call(const std::string& method, const Values& arguments) override;

  void Play(std::string_view script);

  // Asked to show a video for this placement, a view calls EndVideo with "watched", "closed" or "failed".
  // Without a view videos are watched.
  Callback<const std::string&> onShowVideo;
  void EndVideo(std::string_view course);

  // Asked to show the offers of a partner.
  Callback<const std::string&> onShowOffers;
  // As the partner proves to the server what this player has earned.
  std::string ProveOffer(const std::string& id, int diamonds) const;

  // Proves to a server with the same key who has signed in and which videos were watched.
  std::string signInKey;

  // Asked to show a short text for a moment.
  Callback<const std::string&> onToast;

  // What the desktop does for real; tests replace it. Whether something opened the page.
  std::function<bool(const std::string& url)> openPage;
  std::function<void(const std::string& text)> copyText;
  // What the statistics are told, with its values; it goes to the log.
  std::function<void(const std::string& event)> countEvent;

 private:
  using Method = std::function<Value(const Values&)>;

  // A method that answers nothing.
  void Does(const std::string& method, std::function<void(const Values&)> action);

  void AddFacts();
  void AddSignIn();
  void AddPages();
  void AddAdverts();
  void AddPurchases();
  void AddStatistics();

  bool Plays(const std::string& what, std::string_view course) const;
  void Toast(const std::string& text);
  void OpenPage(const std::string& url);
  void OpenStorePage(const std::string& package);
  void SignIn(const std::string& provider);
  void Buy(const std::string& product);
  void LoadAdvert(const std::string& placement);
  bool IsAdvertLoaded(const std::string& placement);
  void ShowVideo(const std::string& placement);
  void AddReceipt();
  static void TellRevenue(const char* type, const std::string& placement);

  std::map<std::string, Method, std::less<>> methods_;
  std::map<std::string, std::string, std::less<>> script_;
  std::map<std::string, double> loaded_;  // adverts, by their placement: when they are
  std::string placement_;                 // of the video that is being shown
  int view_ = 0;                          // the game's name for it
  std::string uid_;                       // the player, as the game's server knows them
};

}  // namespace velomir
