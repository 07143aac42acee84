/*
 * Turns what is known of local sessions into messages for pages, along two paths. A page that
 * looks at one session iterates over subscribe, which takes patches from the open session or from
 * what is stored, and has a stored one opened in the background. For the lists, news of stored
 * changes comes in through #hear, waits 100 ms in a timer and leaves through
 * publishSessionUpdated, which drops what equals the last message. Open sessions skip the timer
 * and come in through publishAttachedSession. When too much waits, a general change that names no
 * session is told instead.
 */
import { isDeepStrictEqual } from "node:util"
import { notifications } from "#shared/desktop/agent-runtime/notifications.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { getLogger } from "../../../../base/telemetry/index.ts"
import {
  codeSessionIdOf,
  type AppServerPublicState,
  type AttachedAppServerSession,
  type RpcAppServerConnection,
  type SessionPatches
} from "../../../agent-runtime/index.ts"
import type { AppServerSessionId, LocalBackend, SessionPublishing } from "../LocalBackend.ts"
import { ProcessFollowers } from "./ProcessFollowers.ts"

/** What comes within it is one change. */
const CONFIG_CHANGED_BURST_MS = 100
/**
 * A session pushed out by this limit is told again even if nothing changed, and its deletion is
 * then told as a general change.
 */
const MAX_TRACKED_PUBLISHED_SESSIONS = 1000
const MAX_PENDING_CHANGES = 1000

const logger = getLogger("code-backend")

type Backend = Pick<
  LocalBackend,
  | "appServerSessionId"
  | "attachedSessions"
  | "catalogue"
  | "codeSessionId"
  | "connectionPool"
  | "isClosed"
  | "leases"
  | "notifications"
  | "sessionFor"
  | "spares"
> & {
  readonly creation: Pick<LocalBackend["creation"], "isBeingCreated">
  readonly retirement: Pick<
    LocalBackend["retirement"],
    "releaseArchivedRuntimeIfIdle" | "syncArchived"
  >
}

/** Tells pages of local sessions: one session to whoever follows it, and all changes to the lists. */
export class LocalSessionPublishing implements SessionPublishing {
  readonly #backend: Backend
  /** By session, what was told last. The latest changed at the end. */
  readonly #lastPublishedSession = new Map<string, CodeSession>()
  /** When a session was last changed that could not be opened for somebody who looks at it. */
  readonly #failedViewAttaches = new Map<string, number>()
  /**
   * Counts open subscriptions by the id they were made with. An entry is removed at zero, so its
   * presence alone means that somebody looks.
   */
  readonly #viewers = new Map<string, number>()
  readonly #storedChanges = new Map<string, NodeJS.Timeout>()
  readonly #followers: ProcessFollowers
  /** The project's stamp in each open session, as it was placed last. */
  readonly #stamps = new WeakMap<AttachedAppServerSession, string>()
  #watchesSessionStates = true
  /**
   * The general change that waits for its timer, or null when none does.
   */
  #statesChanged: { timer: NodeJS.Timeout; settled: boolean } | null = null

  constructor(backend: Backend) {
    this.#backend = backend
    // What onMessage returns ends the listening, and ProcessFollowers keeps it for that.
    this.#followers = new ProcessFollowers(backend, (connection) =>
      connection.onMessage(({ method, params }) => this.#hear(method, params))
    )
  }

  /** One session's state as it changes, for one page: until the signal ends it. */
  async *subscribe(sessionId: string, signal?: AbortSignal): AsyncGenerator<SessionPatches, void> {
    this.#viewers.set(sessionId, (this.#viewers.get(sessionId) ?? 0) + 1)
    let patches: AsyncIterator<SessionPatches> | undefined
    // A generator that waits for its next event can't be ended itself.
    const stop = () => void patches?.return?.()
    signal?.addEventListener("abort", stop, { once: true })
    try {
      const followed = await this.#patchesOf(sessionId)
      patches = followed
      // An abort during the await above found no patches to end, and one from before the listener
      // was added never reaches it, so both are made good here.
      if (signal?.aborted) stop()
      yield* followed
    } finally {
      signal?.removeEventListener("abort", stop)
      // The entry is there because this subscription counted itself in before the try. With two
      // viewers the first to leave sets 1, and the second removes the entry.
      const others = this.#viewers.get(sessionId)! - 1
      if (others > 0) this.#viewers.set(sessionId, others)
      else this.#viewers.delete(sessionId)
    }
  }

  isViewed(codeSessionId: string): boolean {
    return this.#viewers.has(codeSessionId)
  }

  /**
   * Opens what somebody looks at, so that their first message doesn't wait for it. A subagent runs in its
   * parent's session and is never opened by itself.
   */
  warmViewed(codeSessionId: string, { session }: Pick<AppServerPublicState, "session">): void {
    const { attachedSessions, leases } = this.#backend
    if (leases.isLocked(session.id as AppServerSessionId, codeSessionId)) return
    // An opening that failed is tried again only after the session has changed: a failure noted at
    // updatedAt 5 stops further tries at 5, but not at 6.
    if (this.#failedViewAttaches.get(codeSessionId) === session.updatedAt) return
    const warm = () =>
      attachedSessions.warm(codeSessionId, "view", (error) => {
        this.#failedViewAttaches.set(codeSessionId, session.updatedAt)
        logger.debug(`Session ${codeSessionId} is shown as it was stored: ${String(error)}`)
      })
    if (session.parentSessionId === undefined) warm()
    else {
      // A parent alone doesn't make it a subagent, so this is asked first. If the question fails,
      // the session is opened as if it were none.
      attachedSessions.isSubagent(codeSessionId).then(
        (isSubagent) => isSubagent || warm(),
        () => warm()
      )
    }
  }

  /**
   * Invalidates before it reads, so that warmViewed judges by the state as it is stored now. A
   * session that can't be read stays unopened.
   */
  warmFreed(codeSessionId: string): void {
    if (!this.isViewed(codeSessionId)) return
    this.#backend.catalogue.invalidatePersistedSession(codeSessionId)
    this.#backend.catalogue.readLocalSession(codeSessionId).then(
      ({ state }) => this.warmViewed(codeSessionId, state),
      () => {}
    )
  }

  /**
   * Takes the open session before the stored one. Failures are logged and not thrown, which lets
   * publishStoredOnce drop the promise.
   */
  async publishSession(sessionId: string): Promise<void> {
    const { attachedSessions, catalogue, sessionFor } = this.#backend
    try {
      const session =
        attachedSessions.get(sessionId) ?? (await catalogue.readLocalSession(sessionId))
      // Known by the runtime's id alone until now.
      const id =
        "appServerIds" in session ? session.codeSessionId : codeSessionIdOf(session.state.session)
      this.publishSessionUpdated(sessionFor(session.state, session.projectId, id))
    } catch (error) {
      logger.debug(`Could not publish session ${sessionId}: ${String(error)}`)
    }
  }

  async publishAttachedSession(
    active: AttachedAppServerSession,
    change: { readonly projectChanged: boolean }
  ): Promise<void> {
    const { attachedSessions, catalogue, creation, retirement, sessionFor, spares } = this.#backend
    const { codeSessionId } = active
    catalogue.invalidatePersistedSession(codeSessionId)
    // #isMoved has to come first: it also records the stamp. Behind projectChanged it would be
    // skipped, and a later call would compare with an outdated stamp. Placing takes time, so
    // whether this is still the open session is checked after it.
    if (this.#isMoved(active) || change.projectChanged) await this.#place(active)
    // One that is just being opened is told of once it is there.
    if (attachedSessions.get(codeSessionId) !== active) return
    if (creation.isBeingCreated(codeSessionId) || spares.isSpare(codeSessionId)) return
    this.publishSessionUpdated(sessionFor(active.state, active.projectId, codeSessionId))
    if (active.state.session.archivedAt != null) {
      await retirement.releaseArchivedRuntimeIfIdle(codeSessionId)
    }
  }

  publishSessionUpdated(session: CodeSession): void {
    const published = this.#lastPublishedSession
    const last = published.get(session.id)
    if (last && isDeepStrictEqual(last, session)) return
    // A Map keeps a key's place when its value is replaced, so the entry is taken out first to
    // land at the end. That keeps the first key the one changed longest ago, which is the one
    // dropped at the limit.
    if (last) published.delete(session.id)
    else if (published.size >= MAX_TRACKED_PUBLISHED_SESSIONS) {
      published.delete(published.keys().next().value!)
    }
    published.set(session.id, session)
    this.#backend.notifications.publish({ type: "session_updated", data: session })
  }

  /**
   * The first report starts the timer and later ones don't extend it: reports at 0, 40 and 90 ms
   * give one message at about 100 ms, with the state read then.
   */
  publishStoredOnce(sessionId: string): void {
    const pending = this.#storedChanges
    if (pending.has(sessionId) || this.#backend.isClosed()) return
    if (pending.size >= MAX_PENDING_CHANGES) {
      // Lists are read anew as a whole then.
      this.publishSessionStatesChangedOnce()
      return
    }
    const publish = () => {
      // Taken out before the read, so that a change reported during it gets a timer of its own.
      pending.delete(sessionId)
      if (this.#backend.isClosed()) return
      this.#backend.catalogue.invalidatePersistedSession(sessionId)
      void this.publishSession(sessionId)
    }
    pending.set(sessionId, setTimeout(publish, CONFIG_CHANGED_BURST_MS).unref())
  }

  /** Says that much has changed, without saying what. */
  publishSessionStatesChangedOnce(settledChanged = false): void {
    if (this.#statesChanged) {
      // Once true it stays true for this burst: calls with false, true and false give one message
      // with settledChanged.
      this.#statesChanged.settled ||= settledChanged
      return
    }
    const publish = () => {
      const settled = this.#statesChanged?.settled
      // Cleared before the checks, so that a message dropped by them doesn't keep later ones from
      // being scheduled.
      this.#statesChanged = null
      if (this.#backend.isClosed() || !this.#watchesSessionStates) return
      const data = settled ? { settledChanged: true } : {}
      this.#backend.notifications.publish({ type: "session_states_changed", data })
    }
    const timer = setTimeout(publish, CONFIG_CHANGED_BURST_MS).unref()
    this.#statesChanged = { timer, settled: settledChanged }
  }

  /** Whether this app hears of sessions that others run. */
  async setWatchSessionStates(enabled: boolean): Promise<void> {
    // Set before the request, because #watchStates sends this field. Without an open catalogue
    // connection it is just kept, for listenToSessionStates to use.
    this.#watchesSessionStates = enabled
    const catalogue = this.#backend.connectionPool.liveCatalogue()
    if (catalogue?.isOpen() && !this.#backend.isClosed()) await this.#watchStates(catalogue)
  }

  listenToSessionStates(connection: RpcAppServerConnection): void {
    if (!this.#watchesSessionStates) return
    this.#watchStates(connection).catch((error: unknown) =>
      logger.warn(`Sessions of others are not followed: ${String(error)}`)
    )
  }

  followProcessChanges(connection: RpcAppServerConnection): void {
    this.#followers.followProcessChanges(connection)
  }

  releaseProcessFollower(connection: RpcAppServerConnection, knownProcessId?: number): void {
    this.#followers.releaseProcessFollower(connection, knownProcessId)
  }

  /**
   * Also cancels a stored change that still waits. Viewers are left alone, as each open
   * subscription counts itself out.
   */
  forget(codeSessionId: string): void {
    this.#lastPublishedSession.delete(codeSessionId)
    this.#failedViewAttaches.delete(codeSessionId)
    clearTimeout(this.#storedChanges.get(codeSessionId))
    this.#storedChanges.delete(codeSessionId)
  }

  /**
   * Only what waits now is cancelled. A timer started later finds the backend closed when it
   * fires, provided isClosed says so by then.
   */
  close(): void {
    this.#followers.clearProcessFollowers()
    for (const timer of this.#storedChanges.values()) clearTimeout(timer)
    this.#storedChanges.clear()
    clearTimeout(this.#statesChanged?.timer)
    this.#statesChanged = null
  }

  /**
   * Looks for a live child first, then for an open session, and last in the store.
   */
  async #patchesOf(sessionId: string): Promise<AsyncIterableIterator<SessionPatches>> {
    const { attachedSessions, catalogue } = this.#backend
    const child = await attachedSessions.liveChild(sessionId)
    if (child) return child.subscribe()
    const active = attachedSessions.get(sessionId)
    if (active) return attachedSessions.subscribe(active.codeSessionId, active.state)
    const { codeSessionId, state } = await catalogue.readLocalSession(sessionId)
    // Not awaited: the page begins with the stored state while the session is being opened.
    this.warmViewed(codeSessionId, state)
    return attachedSessions.subscribe(codeSessionId, state)
  }

  async #watchStates(connection: RpcAppServerConnection): Promise<void> {
    await connection.request("session/states/watch", { enabled: this.#watchesSessionStates })
  }

  /** It stays where it was while nobody can say where it belongs. */
  async #place(active: AttachedAppServerSession): Promise<void> {
    try {
      active.setProject(await this.#backend.catalogue.listedProjectIdOf(active))
    } catch (error) {
      logger.debug(`Session ${active.codeSessionId} could not be placed: ${String(error)}`)
    }
  }

  #isMoved(active: AttachedAppServerSession): boolean {
    // Null stands in for a missing project, as undefined would give no text and look like a
    // session not seen before. The first call for an open session therefore returns false, and
    // later ones true when the text differs.
    const stamp = JSON.stringify(active.state.session.project ?? null)
    const last = this.#stamps.get(active)
    this.#stamps.set(active, stamp)
    return last !== undefined && last !== stamp
  }

  /** What a process tells of sessions, also of those that others work with. */
  #hear(method: string, params: unknown): void {
    if (method !== "session/stored/updated" && method !== "session/states/updated") return
    // Params that don't fit the schema give undefined here and are ignored.
    const news = notifications[method].safeParse(params).data
    if (!news) return
    const id = this.#backend.codeSessionId(news.sessionId)
    const isOpenHere = this.#backend.attachedSessions.get(id) !== undefined
    const change = "change" in news ? news.change : undefined
    // Deletion and archiving are handled for open sessions too; other news is left to them.
    if (change === "deleted") this.#tellDeleted(id)
    else if (change === "archived" || change === "unarchived") this.#syncArchived(id, change)
    // An open session tells of itself.
    else if (!isOpenHere) this.publishStoredOnce(id)
  }

  #syncArchived(id: string, change: "archived" | "unarchived"): void {
    this.#backend.retirement
      .syncArchived(id, change === "archived")
      .catch((error: unknown) => logger.debug(`Could not read session ${id}: ${String(error)}`))
  }

  #tellDeleted(codeSessionId: string): void {
    // Read before forget removes it, since the message carries the session as it was last told. If
    // it was never told, the lists get a general change.
    const last = this.#lastPublishedSession.get(codeSessionId)
    this.forget(codeSessionId)
    this.#backend.catalogue.invalidatePersistedSession(codeSessionId)
    if (last) this.#backend.notifications.publish({ type: "session_deleted", data: last })
    else this.publishSessionStatesChangedOnce()
  }
}
