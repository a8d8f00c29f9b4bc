#include "server/handlers.h"

// Purchases in the store. This server has no store to ask: it takes each receipt once, as the desktop's store
// plays one.

namespace velomir::server {
namespace {

constexpr int64_t notVerified = 1;
constexpr int64_t subscriptionDays = 30;

}  // namespace

Json OwnedItems(const Request& request) {
  return request.Db().Rows(
      "SELECT 'desktop' AS platform, id, id AS name, count, expire_time FROM items WHERE player = ?",
      request.Player());
}

Json VerifyPurchase(const Request& request) {
  std::string order = request.Text("orderId"), product = request.Text("productId");
  bool known = product == "vip" || product.starts_with("iap_");
  if (order.empty() || request.Text("purchaseToken").empty() || !known) return {{"status", notVerified}};
  Json owner = request.Db().Row("SELECT player FROM purchases WHERE order_id = ?", order);
  if (!owner.is_null() && owner["player"] != request.Player()) return {{"status", notVerified}};
  // The store may hand over a receipt again; it counts once.
  if (owner.is_null()) {
    request.Db().Run("INSERT INTO purchases VALUES (?, ?, ?, ?)", order, request.Player(), product,
                     request.Now());
    request.Db().Run(
        "INSERT INTO items VALUES (?1, ?2, 1, ?3 + ?4) ON CONFLICT DO UPDATE SET count = count + 1, "
        "expire_time = max(expire_time, ?3) + ?4",
        request.Player(), product, request.Now(), subscriptionDays * daySeconds);
  }
  // Clients know what they own from their information only.
  Json items = OwnedItems(request), bought;
  for (const Json& item : items)
    if (item["id"] == product) bought = item;
  request.TellAfter("S2C_info", {{"basic", {{"IAP_items", items}}}});
  return {{"status", 0}, {"IAP_Item", bought}};
}

Json ConsumeItem(const Request& request) {
  std::string product = request.Text("productId");
  int64_t count = request.Whole("count");
  int changed = 0;
  if (count > 0 && product.starts_with("iap_"))
    changed =
        request.Db().Run("UPDATE items SET count = count - ?1 WHERE player = ?2 AND id = ?3 AND count >= ?1",
                         count, request.Player(), product);
  if (changed == 0) throw Refusal("You don't have this item.");
  return {{"productId", product}, {"count", count}, {"status", 0}};
}

}  // namespace velomir::server
