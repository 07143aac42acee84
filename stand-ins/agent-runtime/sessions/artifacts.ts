/*
 * Recognizes pull and merge request links, and stores each with a subscription as one JSON record
 * under the conversation it came from. Adding goes from parsing the link, through a check for a
 * duplicate, to writing the record and then announcing it to the session's followers. The
 * remaining functions read, write and look up those records, and share the `artifact` table as
 * their only state.
 */
import { randomUUID } from "node:crypto"
import type {
  AppServerArtifact,
  AppServerSubscription
} from "#shared/desktop/agent-runtime/sideWork.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import type { HomeDatabase } from "../home/HomeDatabase.ts"
import type { LiveSession } from "./LiveSession.ts"

export interface StoredArtifact {
  readonly artifact: AppServerArtifact
  readonly subscription: AppServerSubscription
  /** The user doesn't want to see it. */
  readonly isDismissed?: boolean
}

/** "…/owner/name/pull/12" and "…/group/name/-/merge_requests/12". */
const PULL_REQUEST = /^https:\/\/([^/]+)\/(.+?)\/(?:pull|-\/merge_requests)\/(\d+)/

/** Lists a pull or merge request with the session that it came of. */
export function addArtifact(
  session: LiveSession,
  { externalUrl, displayTitle }: { readonly externalUrl: string; readonly displayTitle?: string }
): void {
  const { runtime, record, conversation } = session
  // A link whose path is `acme/app/pull/12/files` gives the repository `acme/app` and the number
  // "12", and `url` ends right after the 12. Links to different tabs of one request are therefore
  // stored alike.
  const [url, host, repository, number] = PULL_REQUEST.exec(externalUrl) ?? []
  // Without a match all four names are undefined, and the link is passed over silently.
  if (url === undefined) return
  const isMergeRequest = externalUrl.includes("/-/merge_requests/")
  const externalKey = `${host}/${repository}#${number}`
  const stored = readArtifacts(runtime.database, conversation)
  // Dismissed records are in this list too, so a request that the user dismissed isn't listed anew
  // when its link turns up again.
  if (stored.some(({ artifact }) => artifact.externalKey === externalKey)) return

  // The settings are copied into the record now; changing them later doesn't alter what is already
  // stored.
  const defaults = session.readSettings().settings.pull_requests
  const artifact: AppServerArtifact = {
    id: randomUUID(),
    sessionId: record.id,
    kind: "pull_request",
    provider: isMergeRequest ? "gitlab" : "github",
    externalKey,
    externalUrl: url,
    displayTitle: displayTitle ?? null,
    discoveredAt: Date.now(),
    details: {
      [isMergeRequest ? "mergeRequestIid" : "pullRequestNumber"]: Number(number),
      isAutoMergeEnabled: defaults.auto_merge,
      state: "open"
    }
  }
  const subscription: AppServerSubscription = {
    externalKey,
    enabled: defaults.auto_fix,
    archiveOnMerge: defaults.archive_on_merge,
    archiveOnMergeByDefault: defaults.archive_on_merge,
    state: "active"
  }
  // Stored before it is announced, so that whoever reacts to the news by reading finds the record.
  writeArtifact(runtime.database, conversation, { artifact, subscription })
  const news = { sessionId: record.id, kind: "created" as const, artifact }
  runtime.announce("catalogue", "artifacts/updated", news, session.followers())
}

/** The first found first, also those that were dismissed. */
export function readArtifacts(
  database: HomeDatabase,
  conversation: string
): readonly StoredArtifact[] {
  // Conversations are matched by their own key rather than by session id, so the list survives a
  // change of id. `rowid` gives the order of insertion.
  const sql = "SELECT record FROM artifact WHERE conversation = ? ORDER BY rowid"
  return database
    .all(sql, conversation)
    .map(({ record }) => JSON.parse(String(record)) as StoredArtifact)
}

export function writeArtifact(
  database: HomeDatabase,
  conversation: string,
  stored: StoredArtifact
): void {
  // The update on conflict keeps the existing row and with it its `rowid`, so a changed artifact
  // holds its place in the list. Only the record is replaced, not the conversation.
  const sql = `INSERT INTO artifact VALUES (?, ?, ?)
    ON CONFLICT (id) DO UPDATE SET record = excluded.record`
  database.run(sql, stored.artifact.id, conversation, JSON.stringify(stored))
}

export function requireArtifact(
  stored: readonly StoredArtifact[],
  isWanted: (artifact: AppServerArtifact) => boolean
): StoredArtifact {
  const found = stored.find(({ artifact }) => isWanted(artifact))
  if (!found) throw new RequestFailed("not_found", "No such pull request")
  return found
}
