/** Whether a moment was published at least a day after its date. The index needs exactly these words. */
export const isEarlier = 'status <> 0 AND created_at - moment_time >= 86400000';

/**
 * What has been added to tables since their first version, in this order. Each file keeps how many of
 * these steps it has.
 */
export const additions = ['ALTER TABLE commands ADD COLUMN phone_id TEXT'];

/** Times are epoch milliseconds. Ids are texts but for a member's, which the app wants as a number. */
export const schema = `
CREATE TABLE IF NOT EXISTS accounts (
  uid TEXT PRIMARY KEY,
  phone_number TEXT NOT NULL UNIQUE,
  nick_name TEXT NOT NULL,
  avatar TEXT NOT NULL,
  update_time INTEGER NOT NULL,
  visited_at INTEGER
);

-- Whom a ticket was given to, and the secret that goes with it. The guests' login has no account.
CREATE TABLE IF NOT EXISTS logins (
  ticket TEXT PRIMARY KEY,
  uid TEXT,
  secret TEXT NOT NULL
);
CREATE INDEX IF NOT EXISTS logins_by_uid ON logins (uid);

-- The accounts that people have with other services.
CREATE TABLE IF NOT EXISTS links (
  other_id TEXT PRIMARY KEY,
  uid TEXT NOT NULL
);

-- What is only ever read and changed whole is JSON.
CREATE TABLE IF NOT EXISTS families (
  family_id TEXT PRIMARY KEY,
  created_by TEXT NOT NULL,
  kids TEXT NOT NULL,
  new_avatars TEXT NOT NULL
);

-- No id is given twice: a phone may still remove whom it has known by it.
CREATE TABLE IF NOT EXISTS members (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  family_id TEXT NOT NULL,
  uid TEXT NOT NULL,
  role_type TEXT NOT NULL,
  nickname TEXT NOT NULL,
  created_at INTEGER NOT NULL,
  updated_at INTEGER NOT NULL,
  UNIQUE (family_id, uid)
);
CREATE INDEX IF NOT EXISTS members_by_uid ON members (uid);

-- Who has left a family, by what it called them last. Some are back.
CREATE TABLE IF NOT EXISTS former_members (
  family_id TEXT NOT NULL,
  uid TEXT NOT NULL,
  role_type TEXT NOT NULL,
  nickname TEXT NOT NULL,
  PRIMARY KEY (family_id, uid)
) WITHOUT ROWID;

CREATE TABLE IF NOT EXISTS invitations (
  invite_id TEXT PRIMARY KEY,
  family_id TEXT NOT NULL,
  invited_by TEXT NOT NULL,
  phone_number TEXT,
  role_type TEXT NOT NULL,
  nickname TEXT NOT NULL,
  created_at INTEGER NOT NULL,
  updated_at INTEGER NOT NULL,
  UNIQUE (family_id, phone_number)
);
CREATE INDEX IF NOT EXISTS invitations_by_number ON invitations (phone_number);

-- Their content lies in a folder, each under its id. A file of a moment goes with the moment.
CREATE TABLE IF NOT EXISTS files (
  fid TEXT PRIMARY KEY,
  family_id TEXT,
  moment_id TEXT,
  type TEXT NOT NULL,
  size INTEGER NOT NULL,
  hash TEXT,
  width INTEGER,
  height INTEGER,
  duration INTEGER
);
CREATE INDEX IF NOT EXISTS files_by_family ON files (family_id);
CREATE INDEX IF NOT EXISTS files_by_moment ON files (moment_id, hash);

-- What phones have begun to send. It lies in the same folder, under the id that the file will have.
-- A finished one stays known for a while, so that a phone that has missed the answer can ask again.
CREATE TABLE IF NOT EXISTS uploads (
  upload_id TEXT PRIMARY KEY,
  family_id TEXT NOT NULL,
  moment_id TEXT NOT NULL,
  type TEXT NOT NULL,
  size INTEGER NOT NULL,
  hash TEXT NOT NULL,
  created_at INTEGER NOT NULL
);
CREATE INDEX IF NOT EXISTS uploads_by_family ON uploads (family_id);
CREATE INDEX IF NOT EXISTS uploads_by_moment ON uploads (moment_id, hash);
CREATE INDEX IF NOT EXISTS uploads_by_creation ON uploads (created_at);

-- A deleted moment stays known: status 0, without text and medias. The others have 1 when all their
-- files are there, else 2. The row ids number the moments in the order in which they were published:
-- phones keep them, so the file may not be vacuumed.
CREATE TABLE IF NOT EXISTS moments (
  moment_id TEXT PRIMARY KEY,
  family_id TEXT NOT NULL,
  client_id TEXT,
  uid TEXT NOT NULL,
  status INTEGER NOT NULL,
  moment_time INTEGER NOT NULL,
  rank INTEGER NOT NULL,
  text TEXT NOT NULL,
  medias TEXT NOT NULL,
  next_index INTEGER NOT NULL,
  is_edited INTEGER NOT NULL,
  created_at INTEGER NOT NULL,
  UNIQUE (family_id, rank)
);
CREATE UNIQUE INDEX IF NOT EXISTS moments_by_client_id
  ON moments (family_id, client_id) WHERE status <> 0;
-- Older apps use the names of deleted moments again.
CREATE INDEX IF NOT EXISTS moments_by_name ON moments (family_id, client_id);
CREATE INDEX IF NOT EXISTS moments_by_creation ON moments (family_id, created_at) WHERE status <> 0;
CREATE INDEX IF NOT EXISTS timelines ON moments (family_id, rank) WHERE status <> 0;
CREATE INDEX IF NOT EXISTS publications ON moments (family_id);
-- To count a family's photos without reading its moments.
CREATE INDEX IF NOT EXISTS media_counts
  ON moments (family_id, uid, json_array_length(medias)) WHERE status = 1;
CREATE INDEX IF NOT EXISTS earlier_moments ON moments (family_id, rank, uid) WHERE ${isEarlier};

-- The phones' names for publications that they have given up, some before the moment was created.
CREATE TABLE IF NOT EXISTS withdrawn (
  family_id TEXT NOT NULL,
  client_id TEXT NOT NULL,
  PRIMARY KEY (family_id, client_id)
) WITHOUT ROWID;

-- The codes of the links that open moments to anybody. They stay known when a moment is deleted.
CREATE TABLE IF NOT EXISTS shares (
  moment_id TEXT PRIMARY KEY,
  code TEXT NOT NULL UNIQUE
);

-- The accounts that like a moment, and its comments, both oldest first.
CREATE TABLE IF NOT EXISTS interactions (
  moment_id TEXT PRIMARY KEY,
  likes TEXT NOT NULL,
  comments TEXT NOT NULL,
  last_time INTEGER NOT NULL
);

-- Who is told of a like or comment. A like has no comment's id, and a deleted comment no content.
CREATE TABLE IF NOT EXISTS notices (
  pos INTEGER PRIMARY KEY AUTOINCREMENT,
  family_id TEXT NOT NULL,
  uid TEXT NOT NULL,
  moment_id TEXT NOT NULL,
  from_uid TEXT NOT NULL,
  comment_id TEXT,
  answered_uid TEXT,
  content TEXT,
  created_at INTEGER NOT NULL,
  is_read INTEGER NOT NULL
);
CREATE INDEX IF NOT EXISTS notices_by_uid ON notices (family_id, uid);
CREATE INDEX IF NOT EXISTS unread_notices ON notices (family_id, uid) WHERE is_read = 0;
CREATE INDEX IF NOT EXISTS notices_by_moment ON notices (moment_id);

-- What has happened to moments, for the phones that keep their own copies. Each also has the "phone_id"
-- of the phone that has done it, if that has told.
CREATE TABLE IF NOT EXISTS commands (
  pos INTEGER PRIMARY KEY AUTOINCREMENT,
  family_id TEXT NOT NULL,
  moment_id TEXT NOT NULL,
  action_type TEXT NOT NULL,
  action_uid TEXT NOT NULL,
  action_time INTEGER NOT NULL,
  moment_rank INTEGER NOT NULL
);
CREATE INDEX IF NOT EXISTS commands_by_family ON commands (family_id);
CREATE INDEX IF NOT EXISTS deletions ON commands (family_id) WHERE action_type = 'DELETE';

-- The comments on articles, what phones answer to them, and which phones like them.
CREATE TABLE IF NOT EXISTS article_comments (
  comment_id TEXT PRIMARY KEY,
  item_id TEXT NOT NULL,
  user_name TEXT NOT NULL,
  avatar TEXT,
  message TEXT NOT NULL,
  likes INTEGER NOT NULL,
  create_time INTEGER NOT NULL
);
CREATE TABLE IF NOT EXISTS article_replies (
  reply_id TEXT PRIMARY KEY,
  comment_id TEXT NOT NULL,
  user_name TEXT NOT NULL,
  message TEXT NOT NULL,
  create_time INTEGER NOT NULL
);
CREATE INDEX IF NOT EXISTS article_replies_by_comment ON article_replies (comment_id, create_time);
CREATE TABLE IF NOT EXISTS article_likes (
  comment_id TEXT NOT NULL,
  reader TEXT NOT NULL,
  PRIMARY KEY (comment_id, reader)
);
`;
