#pragma once

#include <optional>
#include <string>
#include <unordered_map>

#include "server/request.h"

namespace velomir::server {

// Works a request and returns the answer's data. Refusals are thrown; they undo what the handler stored.
using Handler = Json (*)(const Request&);

// What a message does decides what becomes of one that a phone has kept.
struct Work {
  enum Kind {
    gives,       // worked once, for its own time: a repeat gets the first answer
    takes,       // the same, unless the player has started the game anew since: then it lapses
    sets,        // the newest wins, or it counts only once by itself; a repeat is worked anew
    asks,        // changes nothing; a repeat is worked anew
    unanswered,  // has no S2C_ twin
  };
  Handler handle;
  Kind kind = gives;
};

extern const std::unordered_map<std::string, Work> kHandlers;

// Refuses what this server knows, but doesn't have.
Json NotOffered(const Request& request);

// login.cpp
Json Login(const Request& request);
Json Heartbeat(const Request& request);

// trial.cpp
Json ReduceTrialTime(const Request& request);

// accounts.cpp
Json SignIn(const Request& request);

// joining.cpp
Json JoinPreferencesLate(const Request& request);

// info.cpp
Json Info(const Request& request);
Json SetPersonal(const Request& request);

// preferences.cpp
Json SavePreferences(const Request& request);
Json GetPreferences(const Request& request);
// What a device hadn't told before the player went on with another one.
Json JoinKeptPreferences(const Request& request);
// That phone has the player's latest ones, or none has. All others read them anew before they go on.
void NotePreferences(const Request& request, int64_t player, const std::string& phone);
// Whether a game can have stored so much.
bool FitsRecord(const Json& preferences);
// As they were handed in.
Json StoredPreferences(const Request& request, int64_t player);
// Whoever has gone on with another device must not lose what they did there, nor see here what was before:
// this one has to log in again. So has a connection that the same device has replaced by another.
bool LeaveToOtherDevice(const Request& request);
Json GetCounter(const Request& request);
Json AddCounter(const Request& request);

// claims.cpp
Json UpdateCredit(const Request& request);
Json UpdateSpecCoin(const Request& request);

// videos.cpp
Json WatchVideo(const Request& request);

// offers.cpp
Json EarnOffer(const Request& request);

// check_in.cpp
Json DailyCheckIn(const Request& request);
Json DailySignIn(const Request& request);

// ranking.cpp
Json Ranking(const Request& request);
void RecordScore(const Request& request);  // enters the stored best score
void TellRanking(const Request& request);  // sends the ranking, which nobody asks for

// raffle.cpp
Json RaffleState(const Request& request);
Json RaffleHistory(const Request& request);
Json BuyTickets(const Request& request);
Json FreeTicket(const Request& request);
Json CollectPrize(const Request& request);

// invitation.cpp
Json EnterInviteCode(const Request& request);
Json WakeUp(const Request& request);
Json CollectCommission(const Request& request);
Json FriendsInfo(const Request& request);

// redeem.cpp
Json GiftList(const Request& request);
Json GiftCountries(const Request& request);
Json RedeemGift(const Request& request);
Json RedeemCash(const Request& request);
Json ExchangeCredits(const Request& request);
Json RedeemSpecCoin(const Request& request);
Json RedeemHistory(const Request& request);
// How many cards were redeemed today, when the counter is one of cards: those the server counts by itself.
std::optional<int64_t> CountCards(const Request& request, const std::string& counter);

// purchases.cpp
Json VerifyPurchase(const Request& request);
Json ConsumeItem(const Request& request);
Json OwnedItems(const Request& request);

// device.cpp
Json ReportReferrer(const Request& request);
void KeepReferrer(const Request& request);  // once the player is known
Json ReportAdvert(const Request& request);
Json ReportEvents(const Request& request);
Json ReportStatus(const Request& request);
Json AddReminder(const Request& request);
Json ClearReminders(const Request& request);

}  // namespace velomir::server
