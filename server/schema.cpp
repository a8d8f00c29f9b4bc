#include "server/schema.h"

namespace velomir {

const std::array<const char*, 1> schemaSteps = {R"(

CREATE TABLE players (
  id INTEGER PRIMARY KEY,
  uid TEXT NOT NULL UNIQUE,
  secret TEXT NOT NULL,            -- digest of the text that proves later logins
  invite_code TEXT NOT NULL UNIQUE,
  reg_time INTEGER NOT NULL,
  login_cnt INTEGER NOT NULL DEFAULT 0,
  login_days INTEGER NOT NULL DEFAULT 0,
  login_day INTEGER NOT NULL DEFAULT -1,   -- last day with a login, counted from 1970
  credit INTEGER NOT NULL DEFAULT 0 CHECK (credit >= 0),
  usd INTEGER NOT NULL DEFAULT 0 CHECK (usd >= 0),  -- ten-thousandths of a dollar
  pp INTEGER NOT NULL DEFAULT 0 CHECK (pp >= 0),    -- ten-thousandths of a coin
  mobile TEXT NOT NULL DEFAULT '',
  invited INTEGER NOT NULL DEFAULT 0,
  firebase_token TEXT NOT NULL DEFAULT '',
  redeem_cnt INTEGER NOT NULL DEFAULT 0,
  sex TEXT NOT NULL DEFAULT '',
  nick TEXT NOT NULL DEFAULT '',
  redeem_email TEXT NOT NULL DEFAULT '',
  email TEXT NOT NULL DEFAULT '',
  icon TEXT NOT NULL DEFAULT ''
);

CREATE TABLE preferences (
  player INTEGER NOT NULL REFERENCES players,
  name TEXT NOT NULL,
  value TEXT NOT NULL,             -- JSON, as the player sent it
  PRIMARY KEY (player, name)
) WITHOUT ROWID;

-- Every change of a balance.
CREATE TABLE bookings (
  id INTEGER PRIMARY KEY,
  player INTEGER NOT NULL REFERENCES players,
  time INTEGER NOT NULL,
  currency TEXT NOT NULL,
  change INTEGER NOT NULL,
  balance INTEGER NOT NULL,
  source TEXT NOT NULL
);
CREATE INDEX bookings_by_player ON bookings (player, currency, source, time);

-- The first answer to each message that moved value; its repeats get the same.
CREATE TABLE operations (
  player INTEGER NOT NULL REFERENCES players,
  op TEXT NOT NULL,
  type TEXT NOT NULL,
  answer TEXT NOT NULL,
  PRIMARY KEY (player, op)
) WITHOUT ROWID;

)"};

}  // namespace velomir
