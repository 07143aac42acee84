/*
 * Follows the subagents that a parent session lists and keeps each as either an unread view made
 * from its summary or a fully read child. Syncing decides which ids exist; a read turns a view
 * into a child, and notifications then move that child forward. While a read runs, notifications
 * for its id are queued and applied to the new state before it is installed. Gaps and invalid
 * notifications lead to another read. Callers hear of changes through one callback.
 */
import type { AppServerChildSession } from "#shared/desktop/agent-runtime/sessions.ts"
import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { requestLatestHistoryState } from "../catalogue/latestState.ts"
import type { RpcAppServerConnection } from "../connection/RpcAppServerConnection.ts"
import { keepEntryIdForReplacement } from "../history/keepEntryIdForReplacement.ts"
import { trimReplicaHistory } from "../history/trimReplicaHistory.ts"
import { subagentSessionFromSummary, type SubagentParent } from "../records/subagentSessions.ts"
import { reduceAppServerNotification } from "../replica/reduceAppServerNotification.ts"
import type { AppServerPublicState, AppServerReplicaState } from "../replica/ReplicaState.ts"
import { AttachedChildSession } from "./AttachedChildSession.ts"

/** Completes a newly read state: whole turns, back to an entry that has to be in it. */
export type ReadLatestState = (
  state: AppServerReplicaState,
  connection: RpcAppServerConnection,
  keepEntryId?: string
) => Promise<AppServerReplicaState>

/** A subagent that nobody has looked into. */
export interface UnreadChildSession {
  readonly session: CodeSession
}

export type ChildChange = "created" | "updated" | "deleted"

interface HeardNotification {
  readonly method: string
  readonly params: unknown
}

const logger = getLogger("agent-runtime")

/**
 * The subagents of one session. The session's state lists them; what one of them says is read once
 * somebody looks, or once it waits for the user.
 */
export class AttachedChildSessions {
  readonly #parent: SubagentParent
  readonly #connection: RpcAppServerConnection
  readonly #onChanged: (child: AttachedChildSession | UnreadChildSession, kind: ChildChange) => void
  readonly #latestState: ReadLatestState
  /** Those that the parent lists now. */
  #wanted: ReadonlyMap<string, AppServerChildSession> = new Map()
  readonly #children = new Map<string, AttachedChildSession>()
  readonly #unread = new Map<string, UnreadChildSession>()
  /** What was heard of a child while it is being read, in that order. */
  readonly #reading = new Map<string, HeardNotification[]>()
  /** Their read has to begin again. */
  readonly #stale = new Set<string>()
  /**
   * One promise for each read under way, shared by all who ask for that child meanwhile.
   */
  readonly #inFlight = new Map<string, Promise<void>>()
  #isClosed = false

  constructor({
    parent,
    connection,
    onChanged,
    latestState
  }: {
    readonly parent: SubagentParent
    readonly connection: RpcAppServerConnection
    readonly onChanged: (
      child: AttachedChildSession | UnreadChildSession,
      kind: ChildChange
    ) => void
    readonly latestState: ReadLatestState
  }) {
    this.#parent = parent
    this.#connection = connection
    this.#onChanged = onChanged
    this.#latestState = latestState
  }

  /** Follows what the parent lists. */
  sync(summaries: AppServerPublicState["childSessions"]): void {
    if (this.#isClosed) return
    // Replaced before the callbacks run, so that a listener asking for the list already sees the
    // new one.
    this.#wanted = new Map(summaries.map((summary) => [summary.id, summary]))
    for (const [id, child] of this.#children) {
      if (this.#wanted.has(id)) continue
      this.#children.delete(id)
      child.close()
      this.#onChanged(child, "deleted")
    }
    // An unread view has no publisher to close, so removing and announcing it is enough.
    for (const [id, view] of this.#unread) {
      if (this.#wanted.has(id)) continue
      this.#unread.delete(id)
      this.#onChanged(view, "deleted")
    }
    // Children already read are passed over: their own notifications keep them current, not the
    // summary.
    for (const [id, summary] of this.#wanted) {
      if (!this.#children.has(id)) this.#showUnread(summary)
    }
  }

  #showUnread(summary: AppServerChildSession): void {
    const view = { session: subagentSessionFromSummary(summary, this.#parent) }
    const known = this.#unread.get(summary.id)
    // Returning here also skips the read below, so a blocked subagent whose summary stays the same
    // is not read again at each sync, even if its read failed.
    if (known && isEqual(known.session, view.session)) return
    this.#unread.set(summary.id, view)
    this.#onChanged(view, known ? "updated" : "created")
    // Only its own state says what it waits for.
    if (summary.status.type === "blocked") this.#readInBackground(summary.id)
  }

  /** Whether the notification was about one of the subagents. */
  handle(method: string, params: unknown): boolean {
    const sessionId = isRecord(params) ? params["sessionId"] : undefined
    if (typeof sessionId !== "string") return false
    // This comes before the lookup of the child, since both exist during a repeated read. Applied
    // to the old replica, the notification would be missing from the one that replaces it.
    const queue = this.#reading.get(sessionId)
    if (queue) {
      queue.push({ method, params })
      return true
    }
    const child = this.#children.get(sessionId)
    // There is no replica to apply this notification to, so it is dropped; a read started now
    // fetches the state as a whole.
    if (!child) {
      const summary = this.#wanted.get(sessionId)
      if (summary?.status.type === "blocked") this.#readInBackground(sessionId)
      return summary !== undefined
    }
    const reduced = reduceAppServerNotification(child.replica, method, params)
    // The child keeps its former state until the read is done. The queue is set up at once, so the
    // next notification already waits for the new state.
    if (reduced.type === "gap" || reduced.type === "invalid") this.#readInBackground(sessionId)
    if (reduced.type === "applied" && child.replaceState(reduced.state)) {
      this.#onChanged(child, "updated")
    }
    return true
  }

  /** Nothing for one that the parent doesn't list, or that can't be read. */
  async ensure(sessionId: string): Promise<AttachedChildSession | undefined> {
    // A child already read is returned at once, even while a newer read of it is under way.
    const child = this.#children.get(sessionId)
    if (child) return child
    if (this.#isClosed || !this.#wanted.has(sessionId)) return undefined
    // The read has said in the log why it failed.
    await this.#read(sessionId).catch(() => {})
    // Looked up anew, as the parent may have dropped the subagent during the read, and then
    // nothing was installed.
    return this.#children.get(sessionId)
  }

  /** Also one that could not be read. */
  serves(sessionId: string): boolean {
    return this.#wanted.has(sessionId)
  }

  list(): readonly (AttachedChildSession | UnreadChildSession)[] {
    // Keeps the order of the parent's list and prefers what was read over the summary. After
    // closing, both maps are empty and so is the result.
    return [...this.#wanted.keys()]
      .map((id) => this.#children.get(id) ?? this.#unread.get(id))
      .filter((child) => child !== undefined)
  }

  close(): void {
    // A read still under way sees this when it wants to install its result, and leaves it out.
    this.#isClosed = true
    for (const child of this.#children.values()) child.close()
    this.#children.clear()
    this.#unread.clear()
  }

  /** What the child holds can't be trusted: one more read, also when one is under way. */
  #readAgain(sessionId: string): Promise<void> {
    // Joining the read under way is not enough, as its answer may be older than this request. The
    // mark makes it start over before it finishes, and the caller waits for that same promise.
    if (this.#inFlight.has(sessionId)) this.#stale.add(sessionId)
    return this.#read(sessionId)
  }

  #readInBackground(sessionId: string): void {
    // The failure is already logged, and without a handler it would surface as an unhandled
    // rejection.
    this.#read(sessionId).catch(() => {})
  }

  #read(sessionId: string): Promise<void> {
    const known = this.#inFlight.get(sessionId)
    if (known) return known
    // This runs up to its first await before returning, so the queue exists by then. Its cleanup
    // can only come after that await, and thus after the promise has been stored below.
    const reading = this.#readOnce(sessionId)
    this.#inFlight.set(sessionId, reading)
    return reading
  }

  async #readOnce(sessionId: string): Promise<void> {
    const heard: HeardNotification[] = []
    this.#reading.set(sessionId, heard)
    try {
      let replica = await this.#readReplica(sessionId)
      for (;;) {
        // A mark goes before the queue: nothing is taken from it, and with nothing reduced the
        // branch below reads again. For example, a mark with three notifications waiting drops all
        // three and asks for a new state.
        const isStale = this.#stale.delete(sessionId)
        const next = isStale ? undefined : heard.shift()
        if (!isStale && !next) break
        const reduced = next && reduceAppServerNotification(replica, next.method, next.params)
        if (reduced?.type === "applied") replica = reduced.state
        if (!reduced || reduced.type === "gap" || reduced.type === "invalid") {
          // Emptied in place, because the notification handler pushes into this same array. What
          // was dropped had arrived before the new state is asked for; what comes during that read
          // is queued again.
          heard.length = 0
          replica = await this.#readReplica(sessionId)
        }
      }
      // Nothing is awaited between finding the queue empty and the cleanup below, so no message
      // from the connection can come in between and be lost.
      this.#install(sessionId, replica)
    } catch (error) {
      // A mark left behind would make the next read of this child fetch its state twice.
      this.#stale.delete(sessionId)
      logger.debug(`Could not read subagent ${sessionId}: ${String(error)}`)
      throw error
    } finally {
      this.#reading.delete(sessionId)
      this.#inFlight.delete(sessionId)
    }
  }

  async #readReplica(sessionId: string): Promise<AppServerReplicaState> {
    const state = await requestLatestHistoryState(this.#connection, sessionId)
    const child = this.#children.get(sessionId)
    // On a first read there is no child and so no entry to keep. On a later one the old replica
    // helps to choose how far back the new history has to reach.
    const keepEntryId = child && keepEntryIdForReplacement(child.replica, state)
    return trimReplicaHistory(await this.#latestState(state, this.#connection, keepEntryId))
  }

  #install(sessionId: string, replica: AppServerReplicaState): void {
    // The summary is looked up after the read, so it is the latest one, and a subagent no longer
    // listed is not brought back.
    const summary = this.#wanted.get(sessionId)
    if (this.#isClosed || !summary) return
    const known = this.#children.get(sessionId)
    // The object stays and only its state is replaced, so existing subscriptions go on.
    if (known) {
      if (known.replaceState(replica)) this.#onChanged(known, "updated")
      return
    }
    const child = new AttachedChildSession({
      connection: this.#connection,
      parent: this.#parent,
      replica,
      summary,
      resync: () => this.#readAgain(sessionId)
    })
    this.#children.set(sessionId, child)
    this.#unread.delete(sessionId)
    // Announced as an update, because the subagent was already created for listeners as an unread
    // view.
    this.#onChanged(child, "updated")
  }
}
