#include "server/schema.h"

namespace velomir::server {

const std::vector<const char*> kSchemaSteps = {R"(

-- Days are numbered by the server's clock unless a column says otherwise; times are Unix seconds.
-- Dollars and special coins are kept in ten-thousandths.

CREATE TABLE players (
  id INTEGER PRIMARY KEY,
  uid TEXT NOT NULL UNIQUE,
  secret TEXT NOT NULL,                      -- digest of the text that proves later logins
  joined INTEGER REFERENCES players,         -- a former guest's account, where its login leads
  joined_time INTEGER NOT NULL DEFAULT 0,    -- when the guest became part of it
  installation TEXT NOT NULL DEFAULT '',     -- random name of the game on the device
  device TEXT NOT NULL DEFAULT '',           -- the phone that has the last preferences, or 'none'
  preferences_version INTEGER NOT NULL DEFAULT 1, -- grows each time they are stored; 0 is none
  firebase_token TEXT NOT NULL DEFAULT '',

  reg_time INTEGER NOT NULL,
  login_cnt INTEGER NOT NULL DEFAULT 0,
  login_days INTEGER NOT NULL DEFAULT 0,
  login_day INTEGER NOT NULL DEFAULT -1,     -- the last one with a login
  seen INTEGER NOT NULL DEFAULT 0,           -- time of the last sign of life
  started INTEGER NOT NULL DEFAULT 0,        -- when they last opened the game anew, on any phone
  online INTEGER NOT NULL DEFAULT 0,         -- seconds spent in the game, with those saved by adverts
  shared_days INTEGER NOT NULL DEFAULT 0,    -- on which both were active, of those who were two players once
  videos INTEGER NOT NULL DEFAULT 0,         -- watched on all days
  active_days INTEGER NOT NULL DEFAULT 0,
  trial_got INTEGER NOT NULL DEFAULT 0,

  credit INTEGER NOT NULL DEFAULT 0 CHECK (credit >= 0),
  usd INTEGER NOT NULL DEFAULT 0 CHECK (usd >= 0),
  pp INTEGER NOT NULL DEFAULT 0 CHECK (pp >= 0),
  earned INTEGER NOT NULL DEFAULT 0,         -- what the friend gets for their videos, in hundredths of credits
  order_news INTEGER NOT NULL DEFAULT 0,     -- grows when one of their orders moves on

  invite_code TEXT NOT NULL UNIQUE,
  invited_by INTEGER REFERENCES players,
  invited_time INTEGER NOT NULL DEFAULT 0,
  invited_earned INTEGER NOT NULL DEFAULT 0, -- `earned` when the friend's code was entered
  friend_since INTEGER NOT NULL DEFAULT 0,   -- from their first video on: others can be invented
  befriended INTEGER NOT NULL DEFAULT 0,     -- when the inviter was paid for the player
  commission INTEGER NOT NULL DEFAULT 0,     -- credits that the friend has been paid for this player

  -- What others read. Invitation codes are nobody else's business.
  name TEXT AS (iif(nick = '', invented_name, nick)),
  first_name TEXT AS (iif(nick = '', invented_name, substr(nick, 1, instr(nick || ' ', ' ') - 1))),
  invented_name TEXT AS ('Player ' || (1000 + id * 7919 % 9000)),
  nick TEXT NOT NULL DEFAULT '',
  icon TEXT NOT NULL DEFAULT '',
  sex TEXT NOT NULL DEFAULT '',
  birth TEXT NOT NULL DEFAULT '',            -- the month that the player stated, "2001-07"
  mobile TEXT NOT NULL DEFAULT '',
  email TEXT NOT NULL DEFAULT '',
  redeem_email TEXT NOT NULL DEFAULT '',
  personal_time INTEGER NOT NULL DEFAULT 0   -- when they last changed these
);
CREATE INDEX players_by_friend ON players (invited_by, friend_since) WHERE invited_by IS NOT NULL;
CREATE INDEX players_by_account ON players (joined) WHERE joined IS NOT NULL;

-- Accounts of other services, each of which leads to one player.
CREATE TABLE identities (
  identity TEXT PRIMARY KEY,                 -- the service and its name for the account, "google:123"
  player INTEGER NOT NULL REFERENCES players
) WITHOUT ROWID;
CREATE INDEX identities_by_player ON identities (player);

CREATE TABLE preferences (
  player INTEGER NOT NULL REFERENCES players,
  name TEXT NOT NULL,
  value TEXT NOT NULL,                       -- JSON, as the player sent it
  PRIMARY KEY (player, name)
) WITHOUT ROWID;

-- What the server itself has seen of each player.
CREATE TABLE days (
  player INTEGER NOT NULL REFERENCES players,
  day INTEGER NOT NULL,
  videos INTEGER NOT NULL DEFAULT 0,
  needed INTEGER,                            -- so many make it an active day, whatever the tables ask for later
  spent INTEGER NOT NULL DEFAULT 0,          -- videos that have paid for a reward
  operations INTEGER NOT NULL DEFAULT 0,     -- the room that the kept answers take: see TakeRoom
  PRIMARY KEY (player, day)
) WITHOUT ROWID;

-- Logins and tasks ask for their sums, which take no longer after years.
CREATE TRIGGER day_comes AFTER INSERT ON days WHEN new.videos > 0 BEGIN
  UPDATE players SET videos = videos + new.videos,
    active_days = active_days + (new.videos >= ifnull(new.needed, 1)) WHERE id = new.player;
END;
CREATE TRIGGER day_changes AFTER UPDATE OF videos, needed ON days BEGIN
  UPDATE players SET videos = videos + new.videos - old.videos, active_days = active_days
    + (new.videos >= ifnull(new.needed, 1)) - (old.videos >= ifnull(old.needed, 1)) WHERE id = new.player;
END;
CREATE TRIGGER day_goes AFTER DELETE ON days WHEN old.videos > 0 BEGIN
  UPDATE players SET videos = videos - old.videos,
    active_days = active_days - (old.videos >= ifnull(old.needed, 1)) WHERE id = old.player;
END;

-- Rewarded videos that were watched to their end, by digests of the names that their network gave them.
CREATE TABLE videos (
  id INTEGER PRIMARY KEY,
  player INTEGER NOT NULL REFERENCES players,
  cents INTEGER NOT NULL                     -- that it has brought for Google Play; -1 is a whole card
);
-- Collected cards are counted by the index alone.
CREATE INDEX videos_by_player ON videos (player, cents);

-- Every change of a balance; those of past days are joined.
CREATE TABLE bookings (
  id INTEGER PRIMARY KEY,
  player INTEGER NOT NULL REFERENCES players,
  time INTEGER NOT NULL,                     -- when the balance changed, however long ago it was earned
  day INTEGER NOT NULL,                      -- whose limits it counts for; mostly one of the login_days
  currency TEXT NOT NULL,
  change INTEGER NOT NULL,
  balance INTEGER NOT NULL,
  source TEXT NOT NULL,
  took INTEGER NOT NULL DEFAULT 1,           -- of what bounds all of its kind: won challenges, seconds away, luck
  by_video INTEGER NOT NULL DEFAULT 0,       -- a video paid for it
  count INTEGER NOT NULL DEFAULT 1           -- of the changes that it stands for
);
CREATE INDEX bookings_by_source ON bookings (player, source, day, currency);
CREATE INDEX bookings_by_time ON bookings (player, currency, time);

-- The first answer to each message that moved value; its repeats get the same, as long as a phone may ask again.
CREATE TABLE operations (
  id INTEGER PRIMARY KEY,
  player INTEGER NOT NULL REFERENCES players,
  op TEXT NOT NULL,
  type TEXT NOT NULL,
  day INTEGER NOT NULL,
  answer TEXT NOT NULL,                      -- JSON: the data, or a text that says why it was refused
  balances TEXT NOT NULL                     -- JSON: what was told before it
);
CREATE UNIQUE INDEX operations_by_name ON operations (player, op);

-- Most of them book diamonds, such as those of played cards. Of these each day has one text: for each a digest of its
-- name, and the balance that it was answered.
CREATE TABLE credit_operations (
  id INTEGER PRIMARY KEY,
  player INTEGER NOT NULL REFERENCES players,
  day INTEGER NOT NULL,
  answers TEXT NOT NULL
);
CREATE UNIQUE INDEX credit_operations_by_day ON credit_operations (player, day);

-- What players do once or a few times a day. Those of long ago are one line with day 0.
CREATE TABLE events (
  player INTEGER NOT NULL REFERENCES players,
  name TEXT NOT NULL,
  day INTEGER NOT NULL,
  time INTEGER NOT NULL,
  count INTEGER NOT NULL DEFAULT 1
);
CREATE INDEX events_by_name ON events (player, name, day, time, count);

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
  status INTEGER NOT NULL DEFAULT 0,
  status_time INTEGER NOT NULL DEFAULT 0,
  reason TEXT NOT NULL DEFAULT '',           -- why it was refused
  due INTEGER NOT NULL DEFAULT 0,            -- until then it is sent, or its price goes back
  item INTEGER NOT NULL DEFAULT 0,
  price INTEGER NOT NULL,                    -- in the currency that paid for it
  active_days INTEGER NOT NULL DEFAULT 0,    -- which the order has taken
  needed_videos INTEGER NOT NULL DEFAULT 0,  -- what a cash card asked for
  needed_days INTEGER NOT NULL DEFAULT 0,
  -- Each of two players who became one had this card or a dearer one: what opened it opens no further ones.
  is_double INTEGER NOT NULL DEFAULT 0,
  amount REAL NOT NULL,
  currency TEXT NOT NULL,
  country TEXT NOT NULL,
  provider TEXT NOT NULL DEFAULT '',         -- whom the money goes through: "PayPal", or the shop of a gift card
  type TEXT NOT NULL DEFAULT '',
  email TEXT NOT NULL,
  mailbox TEXT NOT NULL DEFAULT '',          -- to which the e-mail address leads
  mobile TEXT NOT NULL DEFAULT ''
);
CREATE INDEX orders_by_player ON orders (player, kind);
CREATE INDEX orders_by_item ON orders (kind, item, day);
CREATE INDEX orders_by_mailbox ON orders (mailbox, day);
CREATE INDEX orders_by_due ON orders (due) WHERE status IN (0, 2);

-- All but the refused ones: what players have had, and what counts against them.
CREATE VIEW valid_orders AS SELECT * FROM orders WHERE status NOT IN (-1, -2);

-- Those that whoever runs the server has yet to send.
CREATE VIEW waiting_orders AS
  SELECT id, datetime(due, 'unixepoch') AS due, iif(kind = 'cash' OR type = 'PP', 'payment', 'gift card') AS kind,
    provider, amount, currency, country, email
  FROM orders WHERE status IN (0, 2) ORDER BY orders.due;

-- Whoever runs the server sets the status. A refused order gives its price back, once.
CREATE TRIGGER order_status BEFORE UPDATE OF status ON orders WHEN new.status NOT IN (-2, -1, 0, 1, 2, 3) BEGIN
  SELECT raise(ABORT, 'An order is in process (0), pending (2), sent (1), paid (3), refused (-2) or a violation (-1).');
END;
CREATE TRIGGER refused_order_is_over BEFORE UPDATE OF status ON orders
WHEN old.status IN (-1, -2) AND new.status NOT IN (-1, -2) BEGIN
  SELECT raise(ABORT, 'A refused order stays refused: its price was given back.');
END;
CREATE TRIGGER refused_order_gives_back AFTER UPDATE OF status ON orders
WHEN new.status IN (-1, -2) AND old.status NOT IN (-1, -2) AND new.price > 0 BEGIN
  UPDATE players SET credit = credit + iif(new.kind = 'gift', new.price, 0),
    usd = usd + iif(new.kind = 'cash', new.price, 0), pp = pp + iif(new.kind = 'PP', new.price, 0)
    WHERE id = new.player;
  INSERT INTO bookings (player, time, day, currency, change, balance, source)
    SELECT id, unixepoch(), login_day,
      CASE new.kind WHEN 'gift' THEN 'credit' WHEN 'cash' THEN 'usd' ELSE 'pp' END, new.price,
      CASE new.kind WHEN 'gift' THEN credit WHEN 'cash' THEN usd ELSE pp END, 'refused order'
    FROM players WHERE id = new.player;
END;
CREATE TRIGGER order_news AFTER UPDATE OF status ON orders WHEN new.status != old.status BEGIN
  -- No two of a player's at once: phones know by it what they have told.
  UPDATE orders SET status_time =
    max(unixepoch(), (SELECT max(status_time) + 1 FROM orders WHERE player = new.player)) WHERE id = new.id;
  UPDATE players SET order_news = order_news + 1 WHERE id = new.player;
END;
-- Players read it on one line.
CREATE TRIGGER short_reason BEFORE UPDATE OF reason ON orders WHEN length(new.reason) > 50 BEGIN
  SELECT raise(ABORT, 'A reason has 50 letters at most.');
END;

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
  collected INTEGER NOT NULL DEFAULT 0       -- when; 0 while it waits
);
CREATE INDEX prizes_by_player ON prizes (player, collected);

-- Guests can be invented, and so can the time for which they play. A watched video, a purchase and an account of
-- another service can't. Whatever others see without asking comes from these.
CREATE VIEW known_players AS SELECT id FROM players
  WHERE EXISTS (SELECT 1 FROM identities WHERE player = players.id)
  OR EXISTS (SELECT 1 FROM purchases WHERE player = players.id)
  OR EXISTS (SELECT 1 FROM days WHERE player = players.id AND videos > 0);

CREATE TABLE scores (
  season INTEGER NOT NULL,
  player INTEGER NOT NULL REFERENCES players,
  score INTEGER NOT NULL,
  time INTEGER NOT NULL,
  PRIMARY KEY (season, player)
) WITHOUT ROWID;
CREATE INDEX scores_by_place ON scores (season, score DESC, time, player);
CREATE INDEX scores_by_player ON scores (player, score);

-- How many players have a score of each level: places are found without counting everybody.
CREATE TABLE score_levels (
  season INTEGER NOT NULL,
  level INTEGER NOT NULL,                    -- twenty points each, up to the 5000th
  players INTEGER NOT NULL,
  PRIMARY KEY (season, level)
) WITHOUT ROWID;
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

CREATE TABLE purchases (
  order_id TEXT PRIMARY KEY,
  player INTEGER NOT NULL REFERENCES players,
  product TEXT NOT NULL,
  time INTEGER NOT NULL
);
CREATE INDEX purchases_by_player ON purchases (player);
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

-- The tables that games have been given, while claims of their rows may still come.
CREATE TABLE past_tables (
  version TEXT PRIMARY KEY,
  document TEXT NOT NULL,
  replaced INTEGER NOT NULL DEFAULT 0        -- when others took their place; 0 for the current ones
) WITHOUT ROWID;

)"};

}  // namespace velomir::server
