/*
 * Takes sessions out of use step by step: it changes seen and archived state in the runtime,
 * closes runtimes nobody needs, and deletes stored sessions. Archive work for one session goes
 * through a queue keyed by its id, and a shared set remembers archived sessions whose runtime
 * could not be closed yet. App requests are counted per session; when the last one ends a timer
 * starts, and its firing tries both to unload the session and to close an archived runtime.
 * Deletion runs in a fixed order: close what is attached, delete in the store, then drop local
 * state and tell listeners.
 */
import { sessionMethods } from "#shared/desktop/agent-runtime/changes.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { getLogger } from "../../../../base/telemetry/index.ts"
import {
  AppServerResponseError,
  KeyedQueue,
  type AttachedAppServerSession,
  type LocalSession
} from "../../../agent-runtime/index.ts"
import { isAppServerNotFound } from "../appServerErrorCode.ts"
import { findSession, readChangedSession } from "../findSession.ts"
import type { AppServerSessionId, LocalBackend, SessionRetirement } from "../LocalBackend.ts"

/** A session that only apps have opened stays open for so long after their last request. */
const MCP_APP_SESSION_IDLE_MS = 5 * 60_000

const logger = getLogger("code-backend")

type Backend = Pick<
  LocalBackend,
  | "appServerSessionId"
  | "attachedSessions"
  | "catalogue"
  | "catalogueConnection"
  | "codeSessionId"
  | "isClosed"
  | "leases"
  | "notifications"
  | "sessionFor"
> & {
  readonly creation: Pick<LocalBackend["creation"], "forget">
  readonly publishing: Pick<LocalBackend["publishing"], "forget" | "publishSessionUpdated">
}

/** Why a stored session has to stay, or what is needed to delete it. */
export type DeletableSession =
  | { readonly reason: "in_use" | "not_found" | "error" }
  | { readonly appServerSessionId: AppServerSessionId; readonly listed: LocalSession }

/** Of the apps in one session's transcript. */
interface McpAppRequests {
  /**
   * The release timer is armed when this falls back to zero, and an archived runtime stays open
   * while it is above zero.
   */
  inFlight: number
  release?: NodeJS.Timeout | undefined
}

/** Puts sessions away: seen, archived, without their runtime, deleted. Whatever still works is left alone. */
export class LocalSessionRetirement implements SessionRetirement {
  readonly #backend: Backend
  readonly #mcpAppSessionIdleMs: number
  /**
   * An id stays in here until its runtime is closed, nothing is attached for it, it is unarchived
   * or it is deleted. A release that finds the session busy leaves the id, so that a later call
   * can try again.
   */
  readonly #archivedRuntimesToRelease = new Set<string>()
  /** Archived or taken back by the runtime, and not yet told to pages. */
  readonly #archivesNotSynced = new Map<string, boolean>()
  /**
   * Keyed by session id, so archiving, syncing and releasing one session follow each other while
   * other sessions don't wait. Work inside it must not await another run for the same id, as that
   * would wait for itself.
   */
  readonly #archiveOrder = new KeyedQueue<string>()
  /**
   * An entry means that a request is running or a release timer is pending. The timer removes its
   * entry when it fires, and the release then takes a present entry as a sign of newer use.
   */
  readonly #mcpAppRequests = new Map<string, McpAppRequests>()
  readonly #mcpAppReleases = new KeyedQueue<string>()

  constructor(backend: Backend, mcpAppSessionIdleMs = MCP_APP_SESSION_IDLE_MS) {
    this.#backend = backend
    this.#mcpAppSessionIdleMs = mcpAppSessionIdleMs
  }

  async updateSeenState(
    id: string,
    method: "session/markSeen" | "session/markUnseen"
  ): Promise<CodeSession> {
    const { connection, appServerSessionId: sessionId } = await findSession(this.#backend, id)
    await connection.request(method, { sessionId })
    return readChangedSession(this.#backend, id)
  }

  /** Sessions that it had started go along, by the ids that pages know. */
  setArchived(id: string, archived: boolean, { requireIdle = false } = {}) {
    // The runtime is asked before anything is marked here. If it refuses, for instance because
    // requireIdle is set and the session works, the error goes to the caller and the local state
    // stays as it was.
    return this.#archiveOrder.run(id, async () => {
      const { connection, appServerSessionId } = await findSession(this.#backend, id)
      const { startedSessions } = await connection.requestParsed(
        "session/archive",
        { sessionId: appServerSessionId, archived, ...(requireIdle && { requireIdle }) },
        sessionMethods["session/archive"].result
      )
      this.#markArchived(id, archived)
      // With requireIdle nothing is stopped on the session's behalf; a plain archive ends its
      // running programs before the runtime is considered for release.
      if (archived && !requireIdle) await this.#stopPrograms(id)
      const session = await readChangedSession(this.#backend, id)
      // The private method is called because this work already holds the queue for the id. If the
      // read above fails, the id stays marked and a later release can still close the runtime.
      await this.#releaseArchivedRuntime(id)
      return {
        ...session,
        startedSessions: { archived: startedSessions.archived.map(this.#backend.codeSessionId) }
      }
    })
  }

  /** The runtime tells of what was asked of it, too: that is still being read, and ends first. */
  syncArchived(id: string, archived: boolean): Promise<CodeSession> {
    // Noted before the read, so that a failed read leaves the entry for syncLeftArchives to try
    // again.
    this.#archivesNotSynced.set(id, archived)
    return this.#archiveOrder.run(id, async () => {
      this.#markArchived(id, archived)
      try {
        const session = await readChangedSession(this.#backend, id)
        this.#archivesNotSynced.delete(id)
        // What was read wins over what was told. If the notice said archived but the session now
        // reads as not archived, the id leaves the set again and the release below does nothing.
        this.#markArchived(id, session.isArchived)
        this.#backend.publishing.publishSessionUpdated(session)
        return session
      } finally {
        // Runs after a failed read as well: the id is then still marked as the notice said, and an
        // archived runtime need not wait for a successful read.
        await this.#releaseArchivedRuntime(id)
      }
    })
  }

  /** Tells what could not be read when it happened. */
  async syncLeftArchives(): Promise<void> {
    // syncArchived sets the same key again during this loop. A Map keeps an existing key in its
    // place, so an entry whose read fails is not visited twice in one pass.
    for (const [id, archived] of this.#archivesNotSynced) {
      await this.syncArchived(id, archived).catch((error: unknown) =>
        logger.debug(`Session ${id} can't be read: ${String(error)}`)
      )
    }
  }

  /** For the storage panel, which never stops work. Gives the sessions that went along. */
  async archiveIfIdle(sessionId: string): Promise<readonly string[]> {
    const listed = await this.#listedSession(sessionId)
    if (listed) {
      const { codeSessionId } = listed
      // Called outside the archive queue, since setArchived enters it for the same id.
      const { startedSessions } = await this.setArchived(codeSessionId, true, { requireIdle: true })
      return startedSessions.archived
    }
    // A session without a list entry can't be read through the catalogue, so its runtime id is
    // derived from the given id and the request goes over the catalogue's connection.
    return this.#archiveOrder.run(sessionId, async () => {
      const connection = await this.#backend.catalogueConnection()
      const { startedSessions } = await connection.requestParsed(
        "session/archive",
        {
          sessionId: this.#backend.appServerSessionId(sessionId),
          archived: true,
          requireIdle: true
        },
        sessionMethods["session/archive"].result
      )
      this.#backend.catalogue.invalidatePersistedSession(sessionId)
      return startedSessions.archived.map(this.#backend.codeSessionId)
    })
  }

  /** For the storage panel, too. False when the session has to stay. */
  async deleteIfIdle(sessionId: string): Promise<boolean> {
    // An idle attached session is closed first; one with an active turn ends the attempt before
    // anything is deleted.
    const { busy } = await this.closeIdleAttached([sessionId])
    if (busy.size > 0) return false
    const stored = await this.deletableStoredSession(sessionId)
    // A session that is already gone counts as deleted and gives true. Both "in_use" and "error"
    // give false, so a failed read never passes for a deletion.
    if ("reason" in stored) return stored.reason === "not_found"
    // Somebody may have opened it meanwhile, and gone on with it.
    if (this.#backend.attachedSessions.get(sessionId)?.hasActiveTurn()) return false
    await this.deleteSession(stored.listed)
    return true
  }

  /**
   * Checks the attached turn first, then reads the session, then looks at the leases, because the
   * lock is looked up by the runtime id that only the read brings. Failures come back as a reason
   * and are not thrown.
   */
  async deletableStoredSession(codeSessionId: string): Promise<DeletableSession> {
    const { attachedSessions, catalogue, leases } = this.#backend
    if (attachedSessions.get(codeSessionId)?.hasActiveTurn()) return { reason: "in_use" }
    try {
      const listed = await catalogue.readLocalSession(codeSessionId)
      const appServerSessionId = listed.state.session.id as AppServerSessionId
      return leases.isLocked(appServerSessionId, codeSessionId)
        ? { reason: "in_use" }
        : { appServerSessionId, listed }
    } catch (error) {
      return { reason: isAppServerNotFound(error) ? "not_found" : "error" }
    }
  }

  /** Before a deletion. Closing a busy one would cancel its turn. */
  async closeIdleAttached(codeSessionIds: readonly string[]): Promise<{
    readonly closed: ReadonlySet<string>
    readonly busy: ReadonlySet<string>
  }> {
    const closed = new Set<string>()
    const busy = new Set<string>()
    for (const id of codeSessionIds) {
      // Ids with nothing attached end up in neither set, so a caller can't take absence from
      // "closed" to mean busy.
      const session = await this.#backend.attachedSessions.settled(id)
      if (!session) continue
      if (session.hasActiveTurn()) {
        busy.add(id)
        continue
      }
      await this.#backend.attachedSessions.closeAttached(id, "other")
      closed.add(id)
    }
    return { closed, busy }
  }

  async deleteSession({ codeSessionId, projectId, state }: LocalSession): Promise<void> {
    const { attachedSessions, sessionFor } = this.#backend
    // The record is built before the deletion, because the notification at the end still has to
    // carry the session.
    const session = sessionFor(state, projectId, codeSessionId)
    await attachedSessions.whileRemoving(
      [codeSessionId],
      async () => {
        // The attached session is closed before its stored data goes. If either step throws,
        // forgetDeletedSession is not reached and nobody is told of a deletion.
        await attachedSessions.closeAttached(codeSessionId, "other")
        await this.deleteFromStore(codeSessionId, state.session.id as AppServerSessionId)
      },
      () => new Set([codeSessionId])
    )
    this.forgetDeletedSession(codeSessionId, session)
  }

  async deleteFromStore(
    codeSessionId: string,
    appServerSessionId: AppServerSessionId
  ): Promise<void> {
    // The catalogue entry and the lease are dropped only after the runtime has confirmed the
    // deletion; a failed request leaves both in place.
    const connection = await this.#backend.catalogueConnection()
    await connection.request("session/delete", { sessionId: appServerSessionId })
    this.#backend.catalogue.invalidatePersistedSession(codeSessionId)
    this.#backend.leases.forget(appServerSessionId)
  }

  /**
   * Clears local traces only, and expects the stored session to be gone already. Without a record
   * the traces go, but no notification is published.
   */
  forgetDeletedSession(codeSessionId: string, deletedSession?: CodeSession): void {
    const { creation, notifications, publishing } = this.#backend
    this.#archivedRuntimesToRelease.delete(codeSessionId)
    this.#archivesNotSynced.delete(codeSessionId)
    publishing.forget(codeSessionId)
    creation.forget(codeSessionId)
    if (deletedSession) notifications.publish({ type: "session_deleted", data: deletedSession })
  }

  /**
   * Marks first and tries at once. If the session is busy the mark remains, and the next call of
   * releaseArchivedRuntimeIfIdle picks it up.
   */
  async releaseWhenIdle(codeSessionId: string): Promise<void> {
    this.#archivedRuntimesToRelease.add(codeSessionId)
    await this.releaseArchivedRuntimeIfIdle(codeSessionId)
  }

  async releaseArchivedRuntimeIfIdle(codeSessionId: string): Promise<void> {
    // A cheap way out for unmarked sessions. The mark is checked again inside the queue, since an
    // unarchive may have run before this work gets its turn.
    if (!this.#archivedRuntimesToRelease.has(codeSessionId)) return
    await this.#archiveOrder.run(codeSessionId, () => this.#releaseArchivedRuntime(codeSessionId))
  }

  /** Opens the session for an app's request, and lets it go some time after the last one. */
  async duringMcpAppRequest<Answer>(
    sessionId: string,
    ask: (session: AttachedAppServerSession) => Promise<Answer>
  ): Promise<Answer> {
    const requests = this.#mcpAppRequests.get(sessionId) ?? { inFlight: 0 }
    this.#mcpAppRequests.set(sessionId, requests)
    clearTimeout(requests.release)
    // Two overlapping requests take the count from 0 to 1 to 2. When the first ends it is 1 and no
    // timer starts; when the second ends it is 0 and the release is armed.
    requests.inFlight++
    try {
      // The inner await keeps the request counted until the answer has settled. Opening the
      // session lies inside the try too, so a failed opening also lowers the count.
      return await ask(await this.#backend.attachedSessions.requireForApp(sessionId))
    } finally {
      requests.inFlight--
      if (requests.inFlight === 0) this.armMcpAppRelease(sessionId)
    }
  }

  /**
   * Each call replaces the pending timer, so the idle time is measured anew. It also works without
   * an entry, which is the case when a release finds the session busy and arms it again.
   */
  armMcpAppRelease(sessionId: string): void {
    const requests = this.#mcpAppRequests.get(sessionId) ?? { inFlight: 0 }
    this.#mcpAppRequests.set(sessionId, requests)
    clearTimeout(requests.release)
    const release = () => {
      // Must go before the release is queued, because releaseMcpAppSessionIfIdle returns when it
      // finds an entry. A request that arrives before the queued work runs adds a new one and so
      // keeps the session open.
      this.#mcpAppRequests.delete(sessionId)
      void this.#mcpAppReleases.run(sessionId, () => this.releaseMcpAppSessionIfIdle(sessionId))
      // It may have been archived while an app was asking.
      void this.releaseArchivedRuntimeIfIdle(sessionId)
    }
    // Without unref a pending timer would keep the process alive for the rest of the idle time.
    requests.release = setTimeout(release, this.#mcpAppSessionIdleMs).unref()
  }

  async releaseMcpAppSessionIfIdle(sessionId: string): Promise<void> {
    const { attachedSessions, isClosed } = this.#backend
    if (isClosed() || this.#mcpAppRequests.has(sessionId)) return
    if (!attachedSessions.openedForAppsOnly(sessionId)) return
    // A session that still needs its runtime gets another full idle period, and this repeats until
    // it is at rest.
    if (attachedSessions.get(sessionId)?.requiresRuntime()) {
      this.armMcpAppRelease(sessionId)
      return
    }
    try {
      await attachedSessions.unloadAttached(sessionId)
    } catch (error) {
      logger.warn(`Failed to release a session MCP Apps opened: ${String(error)}`)
    }
  }

  close(): void {
    // Only the waiting timers end here; requests that are still running are not cancelled.
    for (const { release } of this.#mcpAppRequests.values()) clearTimeout(release)
    this.#mcpAppRequests.clear()
  }

  /** Out of sight nobody would find them to stop them. */
  async #stopPrograms(id: string): Promise<void> {
    const session = this.#backend.attachedSessions.get(id)
    if (!session) return
    const { backgroundProcesses, session: stored } = session.state
    // The list can hold processes that have ended, so only those still running are asked to stop.
    // Each failure is caught by itself: the other programs are still stopped, and the archiving
    // goes on.
    const running = backgroundProcesses.filter(({ status }) => status === "running")
    for (const { processId } of running) {
      await session.connection
        .request("session/backgroundProcess/stop", { sessionId: stored.id, processId })
        .catch((error: unknown) => logger.warn(`A program runs on: ${String(error)}`))
    }
  }

  #markArchived(id: string, archived: boolean): void {
    if (archived) this.#archivedRuntimesToRelease.add(id)
    else this.#archivedRuntimesToRelease.delete(id)
  }

  async #releaseArchivedRuntime(id: string): Promise<void> {
    if (!this.#archivedRuntimesToRelease.has(id)) return
    const session = this.#backend.attachedSessions.get(id)
    const requests = this.#mcpAppRequests.get(id)?.inFlight ?? 0
    // Returns with the mark kept, unlike the case below where nothing is attached and the mark can
    // go.
    if (session?.requiresRuntime() || requests > 0) return
    // Taken out before the close is awaited, so that a check made meanwhile finds nothing left to
    // release.
    this.#archivedRuntimesToRelease.delete(id)
    if (!session) return
    try {
      await this.#backend.attachedSessions.closeAttached(id)
    } catch (error) {
      logger.warn(`Failed to release the runtime of an archived session: ${String(error)}`)
    }
  }

  /** None for a session that stands in no project's list. */
  async #listedSession(sessionId: string): Promise<LocalSession | undefined> {
    try {
      return await this.#backend.catalogue.readLocalSession(sessionId)
    } catch (error) {
      // Only a "conflict" answer is read as not listed. Other errors, a missing session among
      // them, go on to the caller.
      if (error instanceof AppServerResponseError && error.code === "conflict") return undefined
      throw error
    }
  }
}
