import { randomUUID } from "node:crypto"
import { setTimeout as wait } from "node:timers/promises"
import { SessionStateResponseSchema } from "#shared/desktop/agent-runtime/catalogue.ts"
import type { AppServerState, ProjectStamp } from "#shared/desktop/agent-runtime/sessions.ts"
import type { AgentConfig } from "#shared/desktop/agent-runtime/settings.ts"
import type { SessionArtifact } from "#shared/service/code/sideWork.ts"
import type { LocalSession } from "../catalogue/SessionCatalogue.ts"
import type { AttachedChildSession } from "../child-sessions/AttachedChildSession.ts"
import type {
  ChildChange,
  ReadLatestState,
  UnreadChildSession
} from "../child-sessions/AttachedChildSessions.ts"
import { AppServerConnectionError, AppServerResponseError } from "../connection/failures.ts"
import type { AppServerNotification } from "../connection/RpcAppServerConnection.ts"
import type { AppServerLease } from "../pools/AppServerConnectionPool.ts"
import {
  createAppServerSessionPublisher,
  type SessionPublisher
} from "../publishing/createSubscriptionPublisher.ts"
import { sessionStatePatches, type SessionPatches } from "../publishing/sessionStatePatches.ts"
import type { SubscriptionNews } from "../records/subscriptionFromAppServer.ts"
import type { AppServerPublicState } from "../replica/ReplicaState.ts"
import { replicaStateFromWire } from "../replica/replicaStateFromWire.ts"
import { AttachedAppServerSession } from "./AttachedAppServerSession.ts"
import { lastTurnOf } from "./cuts.ts"
import { scratchOpenParams, sessionOpenParams, type OpenOptions } from "./openParams.ts"
import type { AttachedSessionListener } from "./ReplicatedSession.ts"
import { SessionStumbles } from "./SessionStumbles.ts"

/** Why a session is opened. The runtime writes it into its log. */
export type OpenTrigger =
  | "sendMessage"
  | "steerMessage"
  | "replaceQueuedMessage"
  | "saveQueuedMessageEdit"
  | "compact"
  | "cancel"
  | "interrupt"
  | "hostSend"
  | "owedReply"
  | "attention"
  | "fork"
  | "view"
  | "mcpAppRequest"

/** Nobody has asked for these: the app opens a session by itself. */
const ownTriggers: ReadonlySet<OpenTrigger> = new Set(["owedReply", "attention", "view"])

export interface AttachedSessionManagerOptions {
  readonly acquireConnection: () => Promise<AppServerLease>
  /** Nothing when no such process takes sessions. */
  readonly acquireConnectionOn: (processId: number) => Promise<AppServerLease | undefined>
  /** Not only the app wants to open a session. */
  readonly onWanted?: () => void
  /** Where a session's attachments lie. */
  readonly attachmentRoot?: (codeSessionId: string) => Promise<string | undefined>
  readonly latestState: ReadLatestState
  readonly isClosed: () => boolean
  readonly readLocalSession: (sessionId: string) => Promise<LocalSession>
  /** What a new session is stamped with. */
  readonly sessionProject: (projectId: string) => Promise<ProjectStamp | null>
  /** Further folders that a session may reach: none, if it is a bot's. */
  readonly accessRoots?: (
    projectId: string,
    cwd: string,
    codeSessionId?: string
  ) => Promise<readonly string[]>
  /** The agent starts a session of its own. */
  readonly spawnSession?: (session: AttachedAppServerSession, order: unknown) => Promise<unknown>
  readonly promptSuggestionsEnabled?: () => Promise<boolean>
  readonly reloadPlugins?: (session: AttachedAppServerSession) => Promise<void>
  readonly isViewed?: (codeSessionId: string) => boolean
  readonly onReleased?: (codeSessionId: string) => void
  /** The session waits for its user from now on. */
  readonly onStumbled?: (codeSessionId: string) => void
  readonly onStateChanged: (
    session: AttachedAppServerSession,
    change: Parameters<AttachedSessionListener["onStateChanged"]>[0]
  ) => void
  readonly onChildChanged: (
    child: AttachedChildSession | UnreadChildSession,
    kind: ChildChange
  ) => void
  readonly onArtifactEvent: (
    session: AttachedAppServerSession,
    kind: string,
    artifact: SessionArtifact
  ) => void
  readonly onSubscriptionEvent: (session: AttachedAppServerSession, news: SubscriptionNews) => void
}

export interface StartOptions extends OpenOptions {
  /** The same request a second time gives the same session. */
  readonly idempotencyKey?: string | undefined
  readonly title?: string | undefined
  readonly startedBySessionId?: string | undefined
  readonly spawned?: boolean | undefined
  /** In no list before its first turn. */
  readonly ephemeral?: boolean | undefined
}

export type LiveRoute = "subagent" | "attaching" | "attached" | "opened_subagent" | "opened"
export type LiveSession = AttachedAppServerSession | AttachedChildSession

type Slot =
  | { readonly type: "attaching"; readonly promise: Promise<AttachedAppServerSession> }
  | { readonly type: "attached"; readonly session: AttachedAppServerSession }

interface OpenedPlace {
  readonly codeSessionId: string
  readonly projectId: string
}
type OpenOn = (lease: AppServerLease) => Promise<AppServerState>

/** Opens coding sessions when they are needed, each once, and closes them. By the ids that pages know. */
export class AttachedSessionManager {
  readonly #options: AttachedSessionManagerOptions
  readonly #slots = new Map<string, Slot>()
  /** Whether the removal under way has taken the session. */
  readonly #removals = new Map<string, Promise<boolean>>()
  readonly #closes = new Map<string, Promise<void>>()
  readonly #openedForApps = new Set<string>()
  readonly #publishers = new Map<string, SessionPublisher>()
  readonly #stumbles = new SessionStumbles()

  constructor(options: AttachedSessionManagerOptions) {
    this.#options = options
  }

  get(sessionId: string): AttachedAppServerSession | undefined {
    const slot = this.#slots.get(sessionId)
    return slot?.type === "attached" ? slot.session : undefined
  }

  list(): readonly AttachedAppServerSession[] {
    return [...this.#slots.values()].flatMap((slot) =>
      slot.type === "attached" ? slot.session : []
    )
  }

  /** A subagent of an open session. */
  async liveChild(sessionId: string): Promise<AttachedChildSession | undefined> {
    return this.#parentOf(sessionId)?.children.ensure(sessionId)
  }

  /** The open session, once an opening or a closing under way has ended. */
  async settled(sessionId: string): Promise<AttachedAppServerSession | undefined> {
    for (;;) {
      const slot = this.#slots.get(sessionId)
      if (slot?.type === "attaching") await slot.promise.catch(() => {})
      const session = this.get(sessionId)
      if (session) return session
      const closing = this.#closes.get(sessionId)
      if (!closing) return undefined
      await closing
    }
  }

  /** Keeps sessions from being opened again while they are deleted. */
  async whileRemoving<Result>(
    sessionIds: readonly string[],
    remove: () => Promise<Result>,
    removed: (result: Result) => ReadonlySet<string>
  ): Promise<Result> {
    const removing = remove()
    const removedIds = removing.then(removed, () => new Set<string>())
    const removals = sessionIds.map((id) => {
      const removal = removedIds.then((ids) => ids.has(id))
      this.#removals.set(id, removal)
      return [id, removal] as const
    })
    try {
      return await removing
    } finally {
      for (const [id, removal] of removals) {
        if (this.#removals.get(id) === removal) this.#removals.delete(id)
      }
    }
  }

  /** The runtime has ended so often while it worked for the session that only its user has it go on. */
  hasStumbled(sessionId: string): boolean {
    return this.#stumbles.has(sessionId)
  }

  require(sessionId: string, trigger: OpenTrigger): Promise<AttachedAppServerSession> {
    this.#openedForApps.delete(sessionId)
    if (!ownTriggers.has(trigger)) {
      this.#stumbles.forget(sessionId)
      this.#options.onWanted?.()
    }
    return this.#requireCalmly(sessionId, trigger)
  }

  /** Opens in the background what somebody looks at. */
  warm(sessionId: string, trigger: OpenTrigger, onFailed: (error: unknown) => void): void {
    this.require(sessionId, trigger).catch(onFailed)
  }

  /** Whoever can answer for the session, and how they were found. */
  async requireLive(
    sessionId: string,
    trigger: OpenTrigger
  ): Promise<{ readonly live: LiveSession; readonly route: LiveRoute }> {
    const child = await this.#servedChild(sessionId)
    if (child) return { live: child, route: "subagent" }
    const slot = this.#slots.get(sessionId)
    const live = await this.require(sessionId, trigger)
    if (slot) return { live, route: slot.type }
    const isSubagent = await this.isSubagent(sessionId).catch(() => false)
    return { live, route: isSubagent ? "opened_subagent" : "opened" }
  }

  /** For what only the running session has, such as its processes: opening it anew would not bring them back. */
  async requireLiveOwner(sessionId: string, trigger: OpenTrigger): Promise<LiveSession> {
    const child = await this.#servedChild(sessionId)
    if (child) return child
    if (!this.#slots.has(sessionId) && (await this.isSubagent(sessionId))) {
      throw new AppServerResponseError("not_found", `Subagent ${sessionId} is no longer live`)
    }
    return this.require(sessionId, trigger)
  }

  /** A copy names its source as its parent, too, but is not among the source's children. */
  async isSubagent(sessionId: string): Promise<boolean> {
    const { state } = await this.#options.readLocalSession(sessionId)
    const { id, parentSessionId } = state.session
    if (!parentSessionId) return false
    const parent = await this.#options.readLocalSession(parentSessionId).catch(() => undefined)
    return parent?.state.childSessions.some((child) => child.id === id) ?? false
  }

  /** For a request of an app in the transcript. The session may be closed again when only apps wanted it. */
  async requireForApp(sessionId: string): Promise<AttachedAppServerSession> {
    const hasSlot = this.#slots.has(sessionId)
    if (this.#parentOf(sessionId) || (!hasSlot && (await this.isSubagent(sessionId)))) {
      throw new AppServerResponseError(
        "not_implemented",
        `MCP Apps run on root sessions: ${sessionId} is a subagent`,
        { code: "mcp_app_unavailable" }
      )
    }
    if (!this.#slots.has(sessionId)) this.#openedForApps.add(sessionId)
    try {
      return await this.#requireCalmly(sessionId, "mcpAppRequest")
    } catch (error) {
      this.#openedForApps.delete(sessionId)
      throw error
    }
  }

  openedForAppsOnly(sessionId: string): boolean {
    return this.#openedForApps.has(sessionId)
  }

  /** Closes a session that only apps wanted. */
  async unloadAttached(sessionId: string): Promise<void> {
    const isNeeded = !this.openedForAppsOnly(sessionId) || this.#options.isViewed?.(sessionId)
    if (!isNeeded) await this.closeAttached(sessionId, "other")
  }

  /** Begins a new session. Without a folder it works where its attachments lie. */
  async start(
    cwd: string | undefined,
    projectId: string,
    worktree: AgentConfig["worktree"] | undefined,
    options: StartOptions = {},
    onStarted: (session: AttachedAppServerSession) => void = () => {}
  ): Promise<AttachedAppServerSession> {
    const { title, startedBySessionId, spawned, ephemeral } = options
    const idempotencyKey = options.idempotencyKey ?? randomUUID()
    const [project, accessRoots, attachmentRoot] = await Promise.all([
      this.#options.sessionProject(projectId),
      cwd && !spawned ? this.#options.accessRoots?.(projectId, cwd) : undefined,
      this.#options.attachmentRoot?.(idempotencyKey)
    ])
    const session = await this.#open(
      async ({ connection }) => {
        const { state } = await connection.requestParsed(
          "session/start",
          {
            idempotencyKey,
            ...(cwd
              ? sessionOpenParams(cwd, attachmentRoot, accessRoots ?? [], worktree, options)
              : scratchOpenParams(attachmentRoot, options)),
            ...(project && { project }),
            ...(title !== undefined && { title }),
            ...(startedBySessionId !== undefined && { startedBySessionId }),
            ...(spawned && { spawned }),
            ...(ephemeral && { ephemeral })
          },
          SessionStateResponseSchema
        )
        return state
      },
      ({ session: { id } }) => ({ codeSessionId: id, projectId })
    )
    const known = this.get(session.codeSessionId)
    if (known) {
      // The request has come twice, and this is a second connection with the same session.
      await session.disposeRuntime()
      onStarted(known)
      return known
    }
    this.#slots.set(session.codeSessionId, { type: "attached", session })
    onStarted(session)
    return session
  }

  /** The session as one page follows it. */
  subscribe(
    codeSessionId: string,
    initialState: AppServerPublicState
  ): AsyncIterableIterator<SessionPatches, undefined> {
    const initialTurn = this.get(codeSessionId)?.liveFromTurn ?? lastTurnOf(initialState)
    const patches = sessionStatePatches(
      codeSessionId,
      initialState,
      this.#publisherOf(codeSessionId),
      () => {
        const session = this.get(codeSessionId)
        return session ? session.liveFromTurn : initialTurn
      },
      () => this.get(codeSessionId)?.historyCuts ?? []
    )
    const next = async () => {
      const patch = await patches.next()
      // Somebody looks now.
      this.get(codeSessionId)?.suggestPrompt()
      return patch
    }
    return {
      next,
      return: () => patches.return!(),
      [Symbol.asyncIterator]() {
        return this
      }
    }
  }

  /** Ends what pages follow: open and stored sessions, and subagents. */
  endViews(): void {
    for (const publisher of this.#publishers.values()) publisher.close()
    for (const { children } of this.list()) children.close()
  }

  async closeAttached(
    sessionId: string,
    reason?: string,
    options: { readonly failure?: unknown } = {}
  ): Promise<void> {
    const session = this.get(sessionId) ?? (await this.settled(sessionId))
    if (!session) return
    if (this.get(sessionId) !== session) {
      await this.closeAttached(sessionId, reason, options)
      return
    }
    this.#slots.delete(sessionId)
    this.#openedForApps.delete(sessionId)
    session.closePublisher(options)
    this.#publishers.delete(sessionId)
    const ending = session.disposeRuntime(reason)
    const close = ending.catch(() => {})
    this.#closes.set(sessionId, close)
    try {
      await ending
    } catch (error) {
      // It is closed all the same.
      if (error instanceof AppServerResponseError) return
      throw error instanceof Error
        ? error
        : new Error("App server session close failed", { cause: error })
    } finally {
      if (this.#closes.get(sessionId) === close) this.#closes.delete(sessionId)
      this.#options.onReleased?.(sessionId)
    }
  }

  /**
   * A subagent stays with its parent, also while it can't be read: it must not be opened as a session
   * of its own.
   */
  async #servedChild(sessionId: string): Promise<AttachedChildSession | undefined> {
    const child = await this.liveChild(sessionId)
    if (child || !this.#parentOf(sessionId)) return child
    throw new AppServerResponseError("internal_error", `Could not read subagent ${sessionId}`)
  }

  #requireCalmly(sessionId: string, trigger: OpenTrigger): Promise<AttachedAppServerSession> {
    return this.#stumbles.pauseMs(sessionId) > 0
      ? this.#recover(sessionId, trigger)
      : this.#require(sessionId, trigger)
  }

  async #recover(sessionId: string, trigger: OpenTrigger): Promise<AttachedAppServerSession> {
    if (!this.hasStumbled(sessionId)) {
      await wait(this.#stumbles.pauseMs(sessionId), undefined, { ref: false })
    }
    if (!this.hasStumbled(sessionId)) return this.#require(sessionId, trigger)
    throw new AppServerResponseError("conflict", `Session ${sessionId} waits for its user`)
  }

  #parentOf(sessionId: string): AttachedAppServerSession | undefined {
    return this.list().find(({ children }) => children.serves(sessionId))
  }

  async #require(sessionId: string, trigger: OpenTrigger): Promise<AttachedAppServerSession> {
    for (;;) {
      const slot = this.#slots.get(sessionId)
      if (slot) return slot.type === "attached" ? slot.session : slot.promise
      const removal = this.#removals.get(sessionId)
      const closing = this.#closes.get(sessionId)
      if (removal && (await removal)) {
        throw new AppServerResponseError("not_found", `Session not found: ${sessionId}`)
      }
      if (!removal && !closing) return this.#attach(sessionId, this.#resume(sessionId, trigger))
      if (!removal) await closing
    }
  }

  async #attach(
    sessionId: string,
    promise: Promise<AttachedAppServerSession>
  ): Promise<AttachedAppServerSession> {
    const slot: Slot = { type: "attaching", promise }
    this.#slots.set(sessionId, slot)
    try {
      const session = await promise
      if (this.#slots.get(sessionId) === slot && session.codeSessionId === sessionId) {
        this.#slots.set(sessionId, { type: "attached", session })
      }
      return session
    } finally {
      if (this.#slots.get(sessionId) === slot) this.#slots.delete(sessionId)
    }
  }

  async #resume(sessionId: string, trigger: OpenTrigger): Promise<AttachedAppServerSession> {
    const { codeSessionId, projectId, state } = await this.#options.readLocalSession(sessionId)
    const { id, cwd } = state.session
    const [accessRoots, attachmentRoot] = await Promise.all([
      cwd ? this.#options.accessRoots?.(projectId, cwd, codeSessionId) : undefined,
      this.#options.attachmentRoot?.(codeSessionId)
    ])
    const params = cwd
      ? sessionOpenParams(cwd, attachmentRoot, accessRoots ?? [], undefined)
      : scratchOpenParams(attachmentRoot)
    let isConnected = false
    try {
      return await this.#open(
        async ({ connection }) => {
          isConnected = true
          const method = "session/resume"
          const request = { sessionId: id, ...params, trigger }
          return (await connection.requestParsed(method, request, SessionStateResponseSchema)).state
        },
        () => ({ codeSessionId, projectId })
      )
    } catch (error) {
      if (isConnected && error instanceof AppServerConnectionError) {
        this.#noteEnd(codeSessionId, error)
      }
      throw error
    }
  }

  /** Where another process of the runtime holds the session already, it is opened there. */
  async #open(
    open: OpenOn,
    place: (state: AppServerState) => OpenedPlace
  ): Promise<AttachedAppServerSession> {
    if (this.#options.isClosed()) {
      throw new AppServerConnectionError({ message: "App-server Code backend is closed" })
    }
    const lease = await this.#options.acquireConnection()
    try {
      return await this.#openOn(lease, open, place)
    } catch (error) {
      const holder = holderNamedBy(error)
      if (holder === undefined || holder === lease.connection.processId()) throw error
      const other = await this.#options.acquireConnectionOn(holder)
      if (!other) throw error
      return this.#openOn(other, open, place)
    }
  }

  /** A lease on which nothing could be opened is given back. */
  async #openOn(
    lease: AppServerLease,
    open: OpenOn,
    place: (state: AppServerState) => OpenedPlace
  ): Promise<AttachedAppServerSession> {
    const { connection } = lease
    const heard: AppServerNotification[] = []
    const stopListening = connection.onMessage((notification) => void heard.push(notification))
    try {
      const state = await open(lease)
      const replica = await this.#options.latestState(replicaStateFromWire(state), connection)
      // It may have failed right after its answer, and tells nobody who comes later.
      if (!connection.isOpen()) {
        throw new AppServerConnectionError({ message: "App server connection closed" })
      }
      const session = this.#makeSession(lease, replica, place(state))
      session.follow(heard)
      return session
    } catch (error) {
      await lease.discard()
      throw error
    } finally {
      stopListening()
    }
  }

  #makeSession(
    lease: AppServerLease,
    replica: ConstructorParameters<typeof AttachedAppServerSession>[1]["replica"],
    { codeSessionId, projectId }: OpenedPlace
  ): AttachedAppServerSession {
    const { latestState, promptSuggestionsEnabled, reloadPlugins, spawnSession } = this.#options
    const { onStateChanged, onChildChanged, onArtifactEvent, onSubscriptionEvent } = this.#options
    const session = new AttachedAppServerSession(lease, {
      codeSessionId,
      projectId,
      replica,
      publisher: this.#publisherOf(codeSessionId),
      latestState,
      ...(promptSuggestionsEnabled && { promptSuggestionsEnabled }),
      ...(reloadPlugins && { reloadPlugins: () => reloadPlugins(session) }),
      onStateChanged: (change) => {
        if (session.state.session.status.type === "idle") this.#stumbles.forget(codeSessionId)
        onStateChanged(session, change)
      },
      onChildChanged: (child, kind) => {
        if (kind !== "deleted") this.#endStoredView(child.session.id)
        onChildChanged(child, kind)
      },
      onArtifactEvent: (kind, artifact) => onArtifactEvent(session, kind, artifact),
      onSubscriptionEvent: (news) => onSubscriptionEvent(session, news)
    })
    lease.connection.onError((failure) => this.#lose(session, failure))
    if (spawnSession) {
      lease.connection.answerRequests("sessionSpawn/start", (order) => spawnSession(session, order))
    }
    return session
  }

  /** Whoever follows a subagent as it was stored would never hear of what it does for its open parent. */
  #endStoredView(childSessionId: string): void {
    if (this.#slots.has(childSessionId)) return
    const failure = new AppServerConnectionError({ message: "The subagent's parent has it now" })
    this.#publishers.get(childSessionId)?.fail(failure)
  }

  /** The runtime has gone from under it. Whoever needs the session next opens it anew. */
  #lose(session: AttachedAppServerSession, failure: unknown): void {
    const { codeSessionId } = session
    if (this.get(codeSessionId) !== session) return
    // One that rests, or waits for its user, has ended nothing.
    if (session.state.session.status.type === "running") this.#noteEnd(codeSessionId, failure)
    this.#slots.delete(codeSessionId)
    this.#openedForApps.delete(codeSessionId)
    session.closePublisher({ failure })
    this.#publishers.delete(codeSessionId)
    void session.disposeRuntime().catch(() => {})
    this.#options.onReleased?.(codeSessionId)
  }

  #noteEnd(codeSessionId: string, failure: unknown): void {
    this.#stumbles.note(codeSessionId)
    if (!this.hasStumbled(codeSessionId)) return
    this.#options.onStumbled?.(codeSessionId)
    // Whoever follows it reads it anew.
    this.#publishers.get(codeSessionId)?.fail(failure)
    this.#publishers.delete(codeSessionId)
  }

  #publisherOf(sessionId: string): SessionPublisher {
    const known = this.#publishers.get(sessionId)
    if (known) return known
    const publisher = createAppServerSessionPublisher(() => {
      const isUnused = !this.#slots.has(sessionId) && this.#publishers.get(sessionId) === publisher
      if (isUnused) this.#publishers.delete(sessionId)
    })
    this.#publishers.set(sessionId, publisher)
    return publisher
  }
}

/** The process that holds a session which could not be opened elsewhere. */
function holderNamedBy(error: unknown): number | undefined {
  if (!(error instanceof AppServerResponseError) || error.code !== "conflict") return undefined
  const { processId } = error.data
  return typeof processId === "number" ? processId : undefined
}
