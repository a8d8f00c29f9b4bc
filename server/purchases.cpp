#include "server/handlers.h"
#include "server/text.h"

// Purchases in the phone's store.

namespace velomir::server {
namespace {

enum Status { verified, notConfirmed, boughtByOther };

// The store has to say until when a purchase is paid; nothing if it knows of none. Here the played phone
// does, with the key with which it proves sign-ins; for a real store this asks it about the token.
std::optional<int64_t> AskStore(const Request& request, const std::string& order,
                                const std::string& product) {
  const std::string token = request.Text("purchaseToken");
  const size_t end = std::min(token.find('.'), token.size());
  const std::string until = token.substr(0, end), proof = token.substr(std::min(end + 1, token.size()));
  if (!IsSigned(request.game.signInKey, "purchase:" + order + ":" + product + ":" + until, proof)) return {};
  return std::stoll(until);
}

// Clients know what they own from their information only. It arrives first, so that a purchase does what it
// promises from its answer on.
void TellItems(const Request& request) {
  request.TellBefore("S2C_info", {{"basic", {{"IAP_items", OwnedItems(request)}}}});
}

}  // namespace

Json OwnedItems(const Request& request) {
  return request.Db().Rows(
      "SELECT 'desktop' AS platform, id, id AS name, count, expire_time FROM items WHERE player = ?",
      request.Player());
}

Json VerifyPurchase(const Request& request) {
  const std::string order = request.Text("orderId"), product = request.Text("productId");
  const bool isKnown = product == "vip" || product.starts_with("iap_");
  const std::optional<int64_t> paidUntil = isKnown ? AskStore(request, order, product) : std::nullopt;
  if (!paidUntil || *paidUntil < request.Now()) return {{"status", notConfirmed}};
  // Some have no order: their token is as unique.
  const std::string name = order.empty() ? request.Text("purchaseToken") : order;
  const Json owner = request.Db().Row("SELECT player FROM purchases WHERE order_id = ?", name);
  if (!owner.is_null() && owner["player"] != request.Player()) return {{"status", boughtByOther}};
  // The store tells of it again and again: it counts once, and runs on when it was renewed.
  if (owner.is_null())
    request.Db().Run("INSERT INTO purchases VALUES (?, ?, ?, ?)", name, request.Player(), product,
                     request.Now());
  request.Db().Run(
      "INSERT INTO items VALUES (?1, ?2, ?3, ?4) ON CONFLICT DO UPDATE SET count = count + ?3, "
      "expire_time = max(expire_time, ?4)",
      request.Player(), product, owner.is_null() ? 1 : 0, *paidUntil);
  RecordScore(request);  // others may see it now
  TellItems(request);
  return {
      {"status", verified},
      {"IAP_Item", request.Db().Row("SELECT id, count, expire_time FROM items WHERE player = ? AND id = ?",
                                    request.Player(), product)}};
}

Json ConsumeItem(const Request& request) {
  std::string product = request.Text("productId");
  int64_t count = request.Whole("count");
  int changed = 0;
  if (count > 0 && product.starts_with("iap_"))
    changed =
        request.Db().Run("UPDATE items SET count = count - ?1 WHERE player = ?2 AND id = ?3 AND count >= ?1",
                         count, request.Player(), product);
  if (changed == 0) throw Refusal("Item_Missing");
  TellItems(request);
  return {{"productId", product}, {"count", count}, {"status", verified}};
}

}  // namespace velomir::server
