#include "server/schema.h"

namespace velomir::server {

const std::vector<const char*> kSchemaSteps = {R"(

-- Days are counted from 1970 in UTC unless a column says otherwise; times are Unix seconds.
-- Dollars and special coins are kept in ten-thousandths.

CREATE TABLE players (
  id INTEGER PRIMARY KEY,
  uid TEXT NOT NULL UNIQUE,
  secret TEXT NOT NULL,                      -- digest of the text that proves later logins
  invite_code TEXT NOT NULL UNIQUE,
  reg_time INTEGER NOT NULL,
  login_cnt INTEGER NOT NULL DEFAULT 0,
  login_days INTEGER NOT NULL DEFAULT 0,
  login_day INTEGER NOT NULL DEFAULT -1,     -- the last one with a login
  seen INTEGER NOT NULL DEFAULT 0,           -- time of the last sign of life
  online INTEGER NOT NULL DEFAULT 0,         -- seconds spent in the game, with those saved by adverts
  trial_got INTEGER NOT NULL DEFAULT 0,

  credit INTEGER NOT NULL DEFAULT 0 CHECK (credit >= 0),
  usd INTEGER NOT NULL DEFAULT 0 CHECK (usd >= 0),
  pp INTEGER NOT NULL DEFAULT 0 CHECK (pp >= 0),
  earned INTEGER NOT NULL DEFAULT 0,         -- all credits ever received

  invited_by INTEGER REFERENCES players,
  invited_time INTEGER NOT NULL DEFAULT 0,
  invited_earned INTEGER NOT NULL DEFAULT 0, -- `earned` when the friend's code was entered
  commission INTEGER NOT NULL DEFAULT 0,     -- credits that the friend has been paid for this player

  mobile TEXT NOT NULL DEFAULT '',
  firebase_token TEXT NOT NULL DEFAULT '',
  sex TEXT NOT NULL DEFAULT '',
  nick TEXT NOT NULL DEFAULT '',
  redeem_email TEXT NOT NULL DEFAULT '',
  email TEXT NOT NULL DEFAULT '',
  icon TEXT NOT NULL DEFAULT ''
);
CREATE INDEX players_by_friend ON players (invited_by) WHERE invited_by IS NOT NULL;

CREATE TABLE preferences (
  player INTEGER NOT NULL REFERENCES players,
  name TEXT NOT NULL,
  value TEXT NOT NULL,                       -- JSON, as the player sent it
  PRIMARY KEY (player, name)
) WITHOUT ROWID;

-- Every change of a balance.
CREATE TABLE bookings (
  id INTEGER PRIMARY KEY,
  player INTEGER NOT NULL REFERENCES players,
  time INTEGER NOT NULL,
  day INTEGER NOT NULL,                      -- whose limits it counts for; mostly one of the login_days
  currency TEXT NOT NULL,
  change INTEGER NOT NULL,
  balance INTEGER NOT NULL,
  source TEXT NOT NULL
);
CREATE INDEX bookings_by_source ON bookings (player, source, day);
CREATE INDEX bookings_by_time ON bookings (player, currency, time);

-- The first answer to each message that moved value; its repeats get the same.
CREATE TABLE operations (
  player INTEGER NOT NULL REFERENCES players,
  op TEXT NOT NULL,
  type TEXT NOT NULL,
  answer TEXT NOT NULL,
  PRIMARY KEY (player, op)
) WITHOUT ROWID;

-- What players do once or a few times a day.
CREATE TABLE events (
  player INTEGER NOT NULL REFERENCES players,
  name TEXT NOT NULL,
  day INTEGER NOT NULL,
  time INTEGER NOT NULL
);
CREATE INDEX events_by_name ON events (player, name, day);

CREATE TABLE counters (
  player INTEGER NOT NULL REFERENCES players,
  name TEXT NOT NULL,
  day INTEGER NOT NULL,                      -- 0 for those that never start anew
  cnt INTEGER NOT NULL,
  PRIMARY KEY (player, name, day)
) WITHOUT ROWID;

CREATE TABLE orders (
  id INTEGER PRIMARY KEY,
  player INTEGER NOT NULL REFERENCES players,
  time INTEGER NOT NULL,
  day INTEGER NOT NULL,
  kind TEXT NOT NULL,                        -- 'gift', 'cash' or 'PP'
  status INTEGER NOT NULL DEFAULT 0,         -- -2 failed, -1 violation, 0 processing, 1 succeeded, 2 pending
  item INTEGER NOT NULL DEFAULT 0,
  price INTEGER NOT NULL,                    -- in the currency that paid for it
  amount REAL NOT NULL,
  currency TEXT NOT NULL,
  country TEXT NOT NULL,
  provider TEXT NOT NULL DEFAULT '',
  type TEXT NOT NULL DEFAULT '',
  email TEXT NOT NULL,
  mobile TEXT NOT NULL DEFAULT ''
);
CREATE INDEX orders_by_player ON orders (player, kind);
CREATE INDEX orders_by_item ON orders (kind, item, day);

CREATE TABLE draws (
  id INTEGER PRIMARY KEY,
  reveal_time INTEGER NOT NULL DEFAULT 0     -- 0 while tickets are on sale
);
CREATE TABLE tickets (
  draw INTEGER NOT NULL REFERENCES draws,
  player INTEGER NOT NULL REFERENCES players,
  source TEXT NOT NULL,                      -- 'free', 'advert' or the number of the offer
  tickets INTEGER NOT NULL,
  day INTEGER NOT NULL,
  time INTEGER NOT NULL
);
CREATE INDEX tickets_by_draw ON tickets (draw, player);
CREATE INDEX tickets_by_player ON tickets (player, source, day);
CREATE TABLE prizes (
  id INTEGER PRIMARY KEY,
  draw INTEGER NOT NULL REFERENCES draws,
  player INTEGER NOT NULL REFERENCES players,
  place INTEGER NOT NULL,
  type INTEGER NOT NULL,                     -- 2 credits, 3 dollars
  value INTEGER NOT NULL,
  tickets INTEGER NOT NULL,
  time INTEGER NOT NULL,
  collected INTEGER NOT NULL DEFAULT 0
);
CREATE INDEX prizes_by_player ON prizes (player, collected);

CREATE TABLE scores (
  season INTEGER NOT NULL,
  player INTEGER NOT NULL REFERENCES players,
  score INTEGER NOT NULL,
  time INTEGER NOT NULL,
  PRIMARY KEY (season, player)
) WITHOUT ROWID;

CREATE TABLE purchases (
  order_id TEXT PRIMARY KEY,
  player INTEGER NOT NULL REFERENCES players,
  product TEXT NOT NULL,
  time INTEGER NOT NULL
);
CREATE TABLE items (
  player INTEGER NOT NULL REFERENCES players,
  id TEXT NOT NULL,
  count INTEGER NOT NULL,
  expire_time INTEGER NOT NULL,
  PRIMARY KEY (player, id)
) WITHOUT ROWID;

CREATE TABLE reminders (
  player INTEGER NOT NULL REFERENCES players,
  type TEXT NOT NULL,
  title TEXT NOT NULL,
  content TEXT NOT NULL,
  start INTEGER NOT NULL,
  end INTEGER NOT NULL,
  interval INTEGER NOT NULL,
  PRIMARY KEY (player, type)
) WITHOUT ROWID;

CREATE TABLE statistics (
  player INTEGER NOT NULL REFERENCES players,
  name TEXT NOT NULL,
  value TEXT NOT NULL,
  PRIMARY KEY (player, name)
) WITHOUT ROWID;

)",
                                               R"(

ALTER TABLE players ADD birth TEXT NOT NULL DEFAULT '';  -- the month that the player stated, "2001-07"
)",
                                               R"(

ALTER TABLE players ADD COLUMN identity TEXT;                     -- the outside account that leads here
ALTER TABLE players ADD COLUMN joined INTEGER REFERENCES players; -- a former guest's account, where its login leads
ALTER TABLE players ADD COLUMN device INTEGER NOT NULL DEFAULT 0; -- whose login stored the last preferences
CREATE UNIQUE INDEX players_by_identity ON players (identity) WHERE identity IS NOT NULL;

)",
                                               R"(

-- Whoever runs the server sets the status of an order. One that failed gives its price back.
CREATE TRIGGER failed_order AFTER UPDATE OF status ON orders
WHEN new.status = -2 AND old.status != -2 AND new.price > 0 BEGIN
  UPDATE players SET credit = credit + iif(new.kind = 'gift', new.price, 0),
    usd = usd + iif(new.kind = 'cash', new.price, 0), pp = pp + iif(new.kind = 'PP', new.price, 0)
    WHERE id = new.player;
  INSERT INTO bookings (player, time, day, currency, change, balance, source)
    SELECT id, unixepoch(), unixepoch() / 86400,
      CASE new.kind WHEN 'gift' THEN 'credit' WHEN 'cash' THEN 'usd' ELSE 'pp' END, new.price,
      CASE new.kind WHEN 'gift' THEN credit WHEN 'cash' THEN usd ELSE pp END, 'failed order'
    FROM players WHERE id = new.player;
END;

)",
                                               R"(

-- Or it would be given back twice.
CREATE TRIGGER failed_order_is_over BEFORE UPDATE OF status ON orders
WHEN old.status = -2 AND new.status != -2 BEGIN
  SELECT raise(ABORT, 'A failed order stays failed: its price was given back.');
END;

)",
                                               R"(

-- Rewarded videos that were watched to their end, by the names that their network gave them.
CREATE TABLE videos (
  id TEXT PRIMARY KEY,
  player INTEGER NOT NULL REFERENCES players,
  scene TEXT NOT NULL,                       -- the offer
  time INTEGER NOT NULL
) WITHOUT ROWID;

-- What the server itself has seen of each player.
CREATE TABLE days (
  player INTEGER NOT NULL REFERENCES players,
  day INTEGER NOT NULL,
  videos INTEGER NOT NULL DEFAULT 0,
  PRIMARY KEY (player, day)
) WITHOUT ROWID;

)",
                                               R"(

ALTER TABLE days ADD COLUMN spent INTEGER NOT NULL DEFAULT 0;    -- videos that have paid for a reward
ALTER TABLE days ADD COLUMN seconds INTEGER NOT NULL DEFAULT 0;  -- in the game

ALTER TABLE bookings ADD COLUMN by_video INTEGER NOT NULL DEFAULT 0;   -- a video paid for it

ALTER TABLE players ADD COLUMN installation TEXT NOT NULL DEFAULT '';  -- random name of the game on the device
ALTER TABLE players ADD COLUMN befriended INTEGER NOT NULL DEFAULT 0;  -- when the inviter was paid for the player
UPDATE players SET befriended = invited_time WHERE invited_by IS NOT NULL;
-- From here on, earned counts the credits that videos have paid for.

ALTER TABLE orders ADD COLUMN mailbox TEXT NOT NULL DEFAULT '';        -- to which the e-mail address leads
UPDATE orders SET mailbox = lower(email);
CREATE INDEX orders_by_mailbox ON orders (mailbox, day);

)",
                                               R"(

-- How many players have a score of each level: places are found without counting everybody.
CREATE TABLE score_levels (
  season INTEGER NOT NULL,
  level INTEGER NOT NULL,                    -- twenty points each, up to the 5000th
  players INTEGER NOT NULL,
  PRIMARY KEY (season, level)
) WITHOUT ROWID;
INSERT INTO score_levels SELECT season, min(score / 20, 5000) AS level, count(*) FROM scores GROUP BY season, level;
CREATE TRIGGER score_comes AFTER INSERT ON scores BEGIN
  INSERT INTO score_levels VALUES (new.season, min(new.score / 20, 5000), 1)
    ON CONFLICT DO UPDATE SET players = players + 1;
END;
CREATE TRIGGER score_changes AFTER UPDATE ON scores BEGIN
  UPDATE score_levels SET players = players - 1 WHERE season = old.season AND level = min(old.score / 20, 5000);
  INSERT INTO score_levels VALUES (new.season, min(new.score / 20, 5000), 1)
    ON CONFLICT DO UPDATE SET players = players + 1;
END;
CREATE TRIGGER score_goes AFTER DELETE ON scores BEGIN
  UPDATE score_levels SET players = players - 1 WHERE season = old.season AND level = min(old.score / 20, 5000);
END;
CREATE INDEX scores_by_place ON scores (season, score DESC, time, player);

-- What a guest takes along to an account.
CREATE INDEX players_by_account ON players (joined) WHERE joined IS NOT NULL;
CREATE INDEX scores_by_player ON scores (player);
CREATE INDEX videos_by_player ON videos (player);
CREATE INDEX purchases_by_player ON purchases (player);

)",
                                               R"(

-- Players see how their orders stand, since when, and why one was refused. From here on an order is in process
-- (0), sent (1), paid (3) or refused (-2).
ALTER TABLE orders ADD COLUMN reason TEXT NOT NULL DEFAULT '';
ALTER TABLE orders ADD COLUMN status_time INTEGER NOT NULL DEFAULT 0;
ALTER TABLE players ADD COLUMN order_news INTEGER NOT NULL DEFAULT 0;  -- grows when one of their orders moves on

CREATE TRIGGER order_status BEFORE UPDATE OF status ON orders WHEN new.status NOT IN (0, 1, 3, -2) BEGIN
  SELECT raise(ABORT, 'An order is in process (0), sent (1), paid (3) or refused (-2).');
END;
CREATE TRIGGER order_news AFTER UPDATE OF status ON orders WHEN new.status != old.status BEGIN
  UPDATE orders SET status_time = unixepoch() WHERE id = new.id;
  UPDATE players SET order_news = order_news + 1 WHERE id = new.player;
END;

)",
                                               R"(

-- Until then an order is sent, or its price goes back.
ALTER TABLE orders ADD COLUMN due INTEGER NOT NULL DEFAULT 0;
UPDATE orders SET due = time + iif(kind = 'PP', 3, 7) * 86400;
CREATE INDEX orders_by_due ON orders (due) WHERE status = 0;
CREATE VIEW waiting_orders AS
  SELECT id, datetime(due, 'unixepoch') AS due, kind, provider, amount, currency, country, email
  FROM orders WHERE status = 0 ORDER BY orders.due;

)",
                                               R"(

-- The active days that an order has taken. So far these were 14 for each dollar.
ALTER TABLE orders ADD COLUMN active_days INTEGER NOT NULL DEFAULT 0;
UPDATE orders SET active_days = round(14 * iif(kind = 'gift', amount, price / 10000.0))
  WHERE kind IN ('gift', 'cash');

)",
                                               R"(

ALTER TABLE players ADD COLUMN joined_time INTEGER NOT NULL DEFAULT 0; -- when the guest became part of the account

-- Limits count for the day on which the player logged in for it. So far these days were counted from the player's
-- first one.
ALTER TABLE players ADD COLUMN login_day_before INTEGER NOT NULL DEFAULT -1;  -- the last one before login_day
UPDATE players SET login_day_before = login_day - 1;
UPDATE bookings SET day = time / 86400 WHERE day BETWEEN 1 AND 10000;

-- What a cash card asked for. So far this was the same for everybody.
ALTER TABLE orders ADD COLUMN needed_videos INTEGER NOT NULL DEFAULT 0;
ALTER TABLE orders ADD COLUMN needed_days INTEGER NOT NULL DEFAULT 0;
UPDATE orders SET needed_days = 7, needed_videos = CASE item WHEN 1 THEN 140 WHEN 2 THEN 400 WHEN 3 THEN 800
  WHEN 4 THEN 1340 WHEN 5 THEN 2000 WHEN 6 THEN 2800 WHEN 7 THEN 3740 ELSE 4800 END WHERE kind = 'PP';

-- Of those who were two players once.
ALTER TABLE players ADD COLUMN shared_days INTEGER NOT NULL DEFAULT 0;  -- on which both were active
ALTER TABLE players ADD COLUMN used_videos INTEGER NOT NULL DEFAULT 0;  -- for cash cards that both had
ALTER TABLE players ADD COLUMN used_days INTEGER NOT NULL DEFAULT 0;    -- active ones, for the same

)",
                                               R"(

-- Each of two players who became one had this card or a dearer one: what opened it opens no further ones. Before, the
-- players held this.
ALTER TABLE orders ADD COLUMN is_double INTEGER NOT NULL DEFAULT 0;
ALTER TABLE players DROP COLUMN used_videos;
ALTER TABLE players DROP COLUMN used_days;

)",
                                               R"(

-- Whom the money goes through: "PayPal", or the shop of a gift card.
UPDATE orders SET provider = iif(type = 'AWS', 'Amazon', 'PayPal') WHERE provider = '';
DROP VIEW waiting_orders;
CREATE VIEW waiting_orders AS
  SELECT id, datetime(due, 'unixepoch') AS due, iif(provider = 'PayPal', 'payment', 'gift card') AS kind, provider,
    amount, currency, country, email
  FROM orders WHERE status = 0 ORDER BY orders.due;

-- Players read it on one line.
CREATE TRIGGER short_reason BEFORE UPDATE OF reason ON orders WHEN length(new.reason) > 50 BEGIN
  SELECT raise(ABORT, 'A reason has 50 letters at most.');
END;

)",
                                               R"(

-- The tables that games have been given, while claims of their rows may still come.
CREATE TABLE past_tables (
  version TEXT PRIMARY KEY,
  document TEXT NOT NULL,
  replaced INTEGER NOT NULL DEFAULT 0        -- when others took their place; 0 for the current ones
) WITHOUT ROWID;

)",
                                               R"(

-- First answers are kept only as long as a phone may ask again.
ALTER TABLE operations RENAME TO past_operations;
CREATE TABLE operations (
  id INTEGER PRIMARY KEY,
  player INTEGER NOT NULL REFERENCES players,
  op TEXT NOT NULL,
  type TEXT NOT NULL,
  day INTEGER NOT NULL,
  answer TEXT NOT NULL                       -- JSON: the data, or a text that says why it was refused
);
INSERT INTO operations (player, op, type, day, answer)
  SELECT player, op, type, unixepoch() / 86400,
    iif(answer ->> '$.err' IS NULL, answer -> '$.data', answer -> '$.err') FROM past_operations;
CREATE UNIQUE INDEX operations_by_name ON operations (player, op);
DROP TABLE past_operations;
ALTER TABLE days ADD COLUMN operations INTEGER NOT NULL DEFAULT 0;     -- whose answers were kept

-- The name that others read. Invitation codes are nobody else's business.
ALTER TABLE players ADD COLUMN name TEXT AS (iif(nick = '', 'Player ' || (1000 + id * 7919 % 9000), nick));

-- Friends count from their first video on: others can be invented.
ALTER TABLE players ADD COLUMN friend_since INTEGER NOT NULL DEFAULT 0;
UPDATE players SET friend_since = max(invited_time, 1) WHERE invited_by IS NOT NULL
  AND (befriended > 0 OR EXISTS (SELECT 1 FROM days WHERE player = players.id AND videos > 0));
DROP INDEX players_by_friend;
CREATE INDEX players_by_friend ON players (invited_by, friend_since) WHERE invited_by IS NOT NULL;

-- No round gives more: a perfect one with the rocket and a subscription.
DELETE FROM scores WHERE score > 4990 * 3.5;

)",
                                               R"(

-- Others see only those who are known to play.
DELETE FROM scores WHERE player IN (SELECT id FROM players WHERE identity IS NULL
  AND NOT EXISTS (SELECT 1 FROM purchases WHERE player = players.id)
  AND NOT EXISTS (SELECT 1 FROM days WHERE player = players.id AND videos > 0));

ALTER TABLE operations ADD COLUMN balances TEXT NOT NULL DEFAULT '[]';   -- JSON: what was told before the answer
ALTER TABLE players ADD COLUMN started INTEGER NOT NULL DEFAULT 0;       -- when they last opened the game anew
ALTER TABLE players ADD COLUMN personal_time INTEGER NOT NULL DEFAULT 0; -- when they last changed their profile

)"};

}  // namespace velomir::server
