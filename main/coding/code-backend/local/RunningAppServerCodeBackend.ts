/*
 * Joins the parts of the local coding backend into one object, which the parts use to reach each
 * other and the routes use to reach them. Work on open sessions runs through the attached session
 * manager, stored ones come from the catalogue, and both feed the id table that translates between
 * the ids of pages and those of the runtime. News from the runtime arrives over one bound
 * catalogue connection or over a session's own lease, and leaves through the notification hub.
 * Construction only wires things up; `start` must follow, and closing is final.
 */
import { appRequests } from "#shared/desktop/agent-runtime/appRequests.ts"
import {
  TurnsInFlightInterruptResponseSchema,
  TurnsInFlightReadResponseSchema
} from "#shared/desktop/agent-runtime/catalogue.ts"
import { ShellInputSchema } from "#shared/desktop/agent-runtime/effects.ts"
import { notifications } from "#shared/desktop/agent-runtime/notifications.ts"
import type { AppServerArtifact } from "#shared/desktop/agent-runtime/sideWork.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import {
  AppServerConnectionError,
  AttachedSessionManager,
  fromFirstLiveProcess,
  mostSpecificProjectId,
  NotificationHub,
  oneOpenPerProcess,
  readLatestAttachedState,
  sessionFromAppServerState,
  SessionCatalogue,
  type AppServerConnectionPool,
  type AppServerLease,
  type AttachedAppServerSession,
  type RpcAppServerConnection
} from "../../agent-runtime/index.ts"
import { PendingAsks } from "./asks/PendingAsks.ts"
import { answerDadiVudRequests, DadiVudHost } from "./bots/DadiVudHost.ts"
import { LocalSessionCreation } from "./creation/LocalSessionCreation.ts"
import { ImportJobs } from "./imports/ImportJobs.ts"
import { SessionLeaseTracker } from "./leases/SessionLeaseTracker.ts"
import type { AppServerSessionId, LocalBackend, LocalBackendHost } from "./LocalBackend.ts"
import type { LocalCode } from "./LocalCode.ts"
import { LocalCodeProjects } from "./projects/LocalCodeProjects.ts"
import { LocalSessionPublishing } from "./publishing/LocalSessionPublishing.ts"
import { resumeAfterExits, resumeOwedReplies } from "./resumeOwedReplies.ts"
import { LocalSessionRetirement } from "./retirement/LocalSessionRetirement.ts"
import { SessionIds } from "./SessionIds.ts"
import { makeGitRoutes, makeSessionRoutes } from "./sessions/makeSessionRoutes.ts"
import { placeStored } from "./sessions/readingRoutes.ts"
import { HostPlugins } from "./settings/HostPlugins.ts"
import { HostSettings } from "./settings/HostSettings.ts"
import { makeConfigRoutes } from "./settings/makeConfigRoutes.ts"
import { LocalSkills } from "./skills/LocalSkills.ts"
import { SpareSession } from "./spares/SpareSession.ts"
import { startSpawnedSession } from "./startSpawnedSession.ts"
import { AppServerStorage } from "./storage/AppServerStorage.ts"
import { StorageSwitch } from "./storage/StorageSwitch.ts"
import { SubscriptionWake } from "./wake/SubscriptionWake.ts"
import { makeWorktrees } from "./worktrees/makeWorktrees.ts"

const logger = getLogger("code-backend")

/**
 * Coding on this machine for the signed-in account, while its runtime runs. Each room of this folder does
 * a part of it and sees the others through `LocalBackend`; here they are put together, and the connection
 * that all of them share is bound.
 */
export class RunningAppServerCodeBackend implements LocalBackend, LocalCode {
  /**
   * The constructor's body sets this and the pool, which happens after the field initializers
   * below have run. A room that is handed `this` while being built therefore finds neither yet.
   */
  readonly host: LocalBackendHost
  readonly connectionPool: AppServerConnectionPool
  readonly notifications = new NotificationHub()
  /**
   * Learns from stored sessions as they are read, from state changes of open ones and from
   * `sessionFor`. Lookups for sessions that are not open depend on it.
   */
  readonly #ids = new SessionIds()
  /** Plugins were switched since it has loaded them. */
  readonly #stalePlugins = new WeakSet<AttachedAppServerSession>()
  /** The catalogue's connection whose news are followed. */
  #bound: RpcAppServerConnection | null = null
  /**
   * Undoes the listeners of the bound connection. The list is replaced as a whole with each
   * binding.
   */
  #stopFollowing: readonly (() => void)[] = []
  /**
   * Goes from false to true once, in `#stop`, and never back. A closed backend can't be started
   * again.
   */
  #closed = false

  // The rooms below take these apart, so they come first.
  readonly isClosed = (): boolean => this.#closed

  /**
   * Asking for the connection also binds it, so whoever needs it first after a replacement moves
   * the listeners over. Calls that get the same connection again change nothing. Rejects once the
   * backend is closed.
   */
  readonly catalogueConnection = async (): Promise<RpcAppServerConnection> => {
    if (this.#closed) throw closed()
    const connection = await this.connectionPool.catalogue()
    this.#bindCatalogueConnection(connection)
    return connection
  }

  /**
   * Order matters: the caller's preferred connection, then the catalogue's, then the rest of the
   * pool. A closed backend throws here, which differs from the undefined that means no process has
   * answered.
   */
  readonly fromFirstLiveProcess: LocalBackend["fromFirstLiveProcess"] = async (
    ask,
    { first, onFailure } = {}
  ) => {
    if (this.#closed) throw new Error("No app server runs")
    const catalogue = this.connectionPool.liveCatalogue()
    const candidates = [first, catalogue, ...this.connectionPool.liveProcessConnections()]
    // The same process can turn up several times, for instance as `first` and again in the pool's
    // list. One connection for each is kept, so that a process which failed isn't asked a second
    // time.
    const open = oneOpenPerProcess(candidates.filter((connection) => connection !== undefined))
    return fromFirstLiveProcess(open, ask, onFailure)
  }

  /**
   * An open session's state wins over the table, as it has the id after the latest compaction. If
   * a session began as `a` and now runs as `b`, asking for `a` gives `b` while it is open;
   * otherwise the table answers.
   */
  readonly appServerSessionId = (codeSessionId: string): AppServerSessionId =>
    (this.attachedSessions.get(codeSessionId)?.state.session.id as
      | AppServerSessionId
      | undefined) ?? this.#ids.appServerSessionId(codeSessionId)

  readonly codeSessionId = (appServerSessionId: string): string =>
    this.#ids.codeSessionId(appServerSessionId)

  /**
   * The origin is spread last, so the idempotency key that this app remembers replaces one from
   * the runtime's state.
   */
  readonly sessionFor: LocalBackend["sessionFor"] = (state, projectId, codeSessionId) => {
    this.#ids.learn(state.session)
    return {
      ...sessionFromAppServerState(state, { id: codeSessionId, projectId }),
      ...this.creation.originOf(codeSessionId)
    }
  }

  readonly owner = (): Promise<string | null> => this.host.owner()
  readonly projectlessProjectId = (): Promise<string> => this.projects.projectlessProjectId()

  /**
   * The options are functions because they reach for fields that are initialized further down,
   * such as `attachedSessions`, `leases` and `projects`. Passing those directly would hand over
   * undefined.
   */
  readonly catalogue: SessionCatalogue = new SessionCatalogue({
    attachedSessions: () => this.attachedSessions.list(),
    isHidden: (id) => this.#isHidden(id),
    hasStumbled: (id) => this.attachedSessions.hasStumbled(id),
    onRead: (session) => this.#ids.learn(session),
    catalogueConnection: () => this.catalogueConnection(),
    leasesReady: () => this.leases.ready,
    projectIndexForCwds: (cwds) => this.#projectIndexForCwds(cwds),
    projectStamps: () => this.projects.projectStamps(),
    mainFolderProjectId: (cwd) => this.projects.mainFolderProjectId(cwd)
  })
  readonly attachedSessions: AttachedSessionManager = new AttachedSessionManager({
    // Leases pass through `#followLease` on both ways of getting one, so that process changes are
    // followed for sessions' connections too.
    acquireConnection: async () => this.#followLease(await this.connectionPool.acquireConnection()),
    // There may be no lease on that very process; the empty answer is passed on as it is.
    acquireConnectionOn: async (processId) => {
      const lease = await this.connectionPool.acquireConnectionOn(processId)
      return lease && this.#followLease(lease)
    },
    onWanted: () => this.connectionPool.startAtOnce(),
    attachmentRoot: async (id) => this.host.attachments?.attachmentRoot(id),
    latestState: readLatestAttachedState,
    isClosed: () => this.#closed,
    readLocalSession: (id) => this.catalogue.readLocalSession(id),
    sessionProject: (projectId) => this.projects.sessionProject(projectId),
    // A session that a bot has started gets no folders from here, even when its project has some.
    accessRoots: async (projectId, cwd, id = "") =>
      this.host.botSessions.get(id) ? [] : this.projects.accessRoots(projectId, cwd),
    // A process without the catalogue's connection asks on the session's own.
    spawnSession: (_, order) => this.#spawnSession(order),
    // Does nothing unless the session was marked since its last successful reload.
    reloadPlugins: (session) => this.#reloadPlugins(session),
    isViewed: (id) => this.publishing.isViewed(id),
    // The catalogue's record is dropped before publishing, so that what pages get next doesn't
    // rest on the one from before the stumble.
    onStumbled: (id) => {
      this.catalogue.invalidatePersistedSession(id)
      this.publishing.publishStoredOnce(id)
    },
    // The id is learned first, because publishing may already look the session up by it.
    // Publishing isn't awaited, so the manager goes on at once.
    onStateChanged: (session, change) => {
      this.#ids.learn(session.state.session)
      void this.publishing.publishAttachedSession(session, change)
    },
    // The event's name is built from the kind: `updated` would give `session_updated`.
    onChildChanged: ({ session }, kind) => {
      const type = `session_${kind}` as const
      this.notifications.publish({ type, data: session })
    },
    // A deletion is not published. For the rest, the artifact's own session id is overwritten with
    // the one that pages know.
    onArtifactEvent: ({ codeSessionId: sessionId }, kind, artifact) => {
      if (kind === "deleted") return
      const data = { ...artifact, sessionId }
      this.notifications.publish({ type: "sessionArtifact_updated", data })
    },
    onSubscriptionEvent: ({ codeSessionId: sessionId }, subscriptions) =>
      void this.notifications.publish({
        type: "sessionSubscription_updated",
        data: { sessionId, ...subscriptions }
      })
  })

  /**
   * Pages get the stored record anew, and a session that somebody looks at may then be opened
   * here.
   */
  readonly leases = new SessionLeaseTracker(this, (id) => {
    this.publishing.publishStoredOnce(id)
    this.publishing.warmFreed(id)
  })
  readonly projects: LocalCodeProjects = new LocalCodeProjects(this)
  readonly worktrees = makeWorktrees(this)
  readonly skills = new LocalSkills(this)
  readonly spares = new SpareSession(this)
  readonly creation = new LocalSessionCreation(this)
  readonly publishing: LocalSessionPublishing = new LocalSessionPublishing(this)
  readonly retirement: LocalSessionRetirement = new LocalSessionRetirement(this)
  readonly settings = new HostSettings(this)
  readonly plugins = new HostPlugins(this, () => this.#pluginsSwitched())
  readonly storageSwitch = new StorageSwitch(this)
  /**
   * Takes single questions instead of the whole backend. A session that isn't open counts as not
   * working.
   */
  readonly storage = new AppServerStorage({
    catalogueConnection: () => this.catalogueConnection(),
    codeSessionId: (id) => this.codeSessionId(id),
    appServerSessionId: (id) => this.appServerSessionId(id),
    isAttached: (id) => this.attachedSessions.get(id) !== undefined,
    isWorking: (id) => this.attachedSessions.get(id)?.requiresRuntime() ?? false,
    isHidden: (id) => this.#isHidden(id),
    listedProjectIds: (sessions) => this.#listedProjectIds(sessions.map((one) => one.sessionId))
  })
  /**
   * An import can bring projects with it, so the callback drops the project list that is kept.
   */
  readonly importJobs = new ImportJobs(this, () => this.projects.invalidateProjects())
  readonly dadiVudHost = new DadiVudHost(this)
  readonly #asks = new PendingAsks(this)
  readonly #wake = new SubscriptionWake(this)

  readonly sessionRoutes = makeSessionRoutes(this)
  readonly gitRoutes = makeGitRoutes(this)
  /**
   * `this.plugins` is read right here, not later through a function, so this line has to stay
   * below that field.
   */
  readonly config = makeConfigRoutes(this, this.plugins)
  readonly imports: LocalCode["imports"] = { start: (input) => this.importJobs.start(input) }
  readonly pendingAsks: LocalCode["pendingAsks"] = {
    list: () => this.#asks.list(),
    history: (input) => this.#asks.listPendingAskHistory(input),
    answer: (input) => this.#asks.answerPendingAsk(input)
  }
  /**
   * Read while the object is being built, so it must stay below `projects`.
   */
  readonly projectLinks = this.projects.links
  readonly localProjects: LocalCode["localProjects"] = {
    list: () => this.projects.projects(),
    create: (rootPath, name) => this.projects.createLocalProject(rootPath, name),
    remove: (id) => this.projects.removeLocalProject(id),
    rename: (id, name) => this.projects.renameLocalProject(id, name),
    setRoots: (id, rootPaths) => this.projects.setLocalProjectRoots(id, rootPaths),
    setCloud: (id, cloudProjectId, owner) =>
      this.projects.setLocalProjectCloud(id, cloudProjectId, owner),
    retireCloud: (cloudProjectId) => this.projects.retireCloud(cloudProjectId)
  }

  /**
   * Starts no process and binds no connection; that is left to `start`.
   */
  constructor(connectionPool: AppServerConnectionPool, host: LocalBackendHost) {
    this.connectionPool = connectionPool
    this.host = host
  }

  /** Returns as soon as questions can be answered. Turns that were cut off go on in the background. */
  async start(): Promise<void> {
    // The pool has to be up before a live catalogue can be looked for.
    if (this.#closed) throw closed()
    await this.connectionPool.start()
    const catalogue = this.connectionPool.liveCatalogue()
    if (catalogue) this.#bindCatalogueConnection(catalogue)
    // Covers connections that come later, and the first one if there was none yet. Hearing of the
    // one just bound does no harm, as binding ignores it.
    this.connectionPool.onCatalogueRefreshed((connection) =>
      this.#bindCatalogueConnection(connection)
    )
    this.leases.start()
    // Only warms the folders ahead of the first question. A failure is logged and holds nothing
    // up.
    this.projects
      .projectFolders()
      .then((projects) => this.projects.expandProjects(projects))
      .catch((error: unknown) =>
        logger.debug(`Failed to warm the local projects: ${String(error)}`)
      )
    void resumeOwedReplies(this)
    resumeAfterExits(this)
  }

  /** With news that the user has not seen. */
  async unseenSessions(): Promise<readonly CodeSession[]> {
    return placeStored(this, await this.catalogue.unseenSessions())
  }

  /**
   * Knows only sessions that are open in this backend; `readTurnsInFlight` asks the runtime
   * instead.
   */
  hasActiveTurn(): boolean {
    return this.attachedSessions.list().some((session) => session.hasActiveTurn())
  }

  /** Commands that agents have left running in the background. */
  listLeftPrograms(): readonly string[] {
    // Commands with another status are left out. One running and two finished give a list of one.
    return this.attachedSessions
      .list()
      .flatMap(({ state }) => state.backgroundProcesses)
      .flatMap(({ status, command }) => (status === "running" ? [command] : []))
  }

  /** Commands that turns wait for. */
  listRunningCommands(): readonly string[] {
    // An input that the shell schema refuses becomes an empty list, which `flatMap` drops, so odd
    // entries neither throw nor show up.
    return this.attachedSessions
      .list()
      .flatMap(({ state }) => state.history.entries)
      .flatMap((entry) =>
        entry.type === "effect" && entry.detail.kind === "shell" && entry.state.status === "running"
          ? (ShellInputSchema.safeParse(entry.detail.input).data?.command ?? [])
          : []
      )
  }

  /** Also those that other programs run on this machine. No value when nothing runs. */
  readTurnsInFlight() {
    // A process that fails is logged, and the next one is asked.
    const method = "session/turnsInFlight/read"
    return this.fromFirstLiveProcess(
      (connection) => connection.requestParsed(method, {}, TurnsInFlightReadResponseSchema),
      { onFailure: logTurnsInFlightFailure }
    )
  }

  /**
   * One answer settles it: the remaining processes are not asked after that.
   */
  interruptTurnsInFlight() {
    const method = "session/turnsInFlight/interrupt"
    return this.fromFirstLiveProcess(
      (connection) => connection.requestParsed(method, {}, TurnsInFlightInterruptResponseSchema),
      { onFailure: logTurnsInFlightFailure }
    )
  }

  /** Turns that run go on at the next start. */
  async close(): Promise<void> {
    // Listeners go before the processes do, so that the end of a process isn't taken for news.
    this.#stop()
    await this.connectionPool.close()
  }

  /** For a quit that can't wait. */
  closeSync(): void {
    // Also works while `close` is still waiting: `#stop` then returns at once, and the processes
    // are killed all the same.
    this.#stop()
    this.connectionPool.killSync()
  }

  #stop(): void {
    if (this.#closed) return
    // Set before the rest is taken down, so that whatever asks `isClosed` meanwhile gets true, and
    // a late connection is no longer bound.
    this.#closed = true
    this.#unbind()
    this.#wake.stop()
    this.importJobs.close()
    this.publishing.close()
    this.retirement.close()
    this.leases.stop()
    this.attachedSessions.endViews()
    // Comes last, so that the steps above can still publish.
    this.notifications.close()
  }

  /** Once for each connection: another one has taken the place of the last, which may have ended. */
  #bindCatalogueConnection(connection: RpcAppServerConnection): void {
    // A connection can arrive after closing, be dead already, or be the one in use. Binding the
    // last again would make each message be heard twice.
    if (this.#closed || !connection.isOpen() || connection === this.#bound) return
    this.#unbind()
    this.#bound = connection
    this.importJobs.bindImportJobNotifications(connection)
    this.storage.bind(connection)
    this.leases.rebind(connection)
    this.publishing.followProcessChanges(connection)
    this.publishing.listenToSessionStates(connection)
    // These three give back a function that ends them, which `#unbind` calls before the next
    // connection is bound.
    this.#stopFollowing = [
      connection.onMessage(({ method, params }) => this.#hear(method, params)),
      answerDadiVudRequests(connection, this.dadiVudHost),
      connection.answerRequests("sessionSpawn/start", (order) => this.#spawnSession(order))
    ]
    // Runs in the background; binding doesn't wait for it.
    void this.retirement.syncLeftArchives()
  }

  /**
   * Serves orders from the catalogue's connection and from a session's own. One that doesn't fit
   * the schema throws before anything is started.
   */
  #spawnSession(order: unknown): Promise<unknown> {
    return startSpawnedSession(this, appRequests["sessionSpawn/start"].params.parse(order))
  }

  /**
   * Leaves `#bound` as it is: one caller sets it right afterwards, and the other has closed the
   * backend.
   */
  #unbind(): void {
    for (const stop of this.#stopFollowing) stop()
    this.#stopFollowing = []
  }

  /** It is still being made, or waits for somebody who begins one. */
  #isHidden(codeSessionId: string): boolean {
    // Both the catalogue and the storage ask this, so the two agree on which sessions to leave
    // out.
    return this.creation.isBeingCreated(codeSessionId) || this.spares.isSpare(codeSessionId)
  }

  /** What a process tells that belongs to no open session. */
  #hear(method: string, params: unknown): void {
    // Methods not named here are ignored. Where a message doesn't parse, the first two cases drop
    // it.
    switch (method) {
      case "session/attention": {
        const news = notifications[method].safeParse(params).data
        if (news) void this.#wake.wakeForSubscription(news.sessionId as AppServerSessionId)
        break
      }
      case "artifacts/updated": {
        const news = notifications[method].safeParse(params).data
        if (news && news.kind !== "deleted") this.#tellStoredArtifact(news.artifact)
        break
      }
      case "config/updated": {
        // Unreadable news counts as a change without areas, so the settings are still told. With
        // `plugins` among the areas, `#pluginsSwitched` tells them, so either way it happens once.
        const areas = notifications[method].safeParse(params).data?.areas ?? []
        if (areas.includes("plugins")) this.#pluginsSwitched()
        else this.settings.tellChanged()
      }
    }
  }

  #tellStoredArtifact(artifact: AppServerArtifact): void {
    const id = this.codeSessionId(artifact.sessionId)
    // An open session tells of its own.
    if (this.attachedSessions.get(id)) return
    // One artifact goes in under the id that pages know. If it is found invalid, nothing comes
    // back and nothing is published.
    const [data] = this.creation.validArtifacts(id, [{ ...artifact, sessionId: id }])
    if (data) this.notifications.publish({ type: "sessionArtifact_updated", data })
  }

  /** Open sessions load them anew before their next turn. */
  #pluginsSwitched(): void {
    // Only marks the sessions; the request is sent when the session manager calls
    // `#reloadPlugins`. Two switches in between lead to one reload.
    for (const session of this.attachedSessions.list()) this.#stalePlugins.add(session)
    this.settings.tellChanged()
  }

  async #reloadPlugins(session: AttachedAppServerSession): Promise<void> {
    // The mark is taken away before the request, not after it: a switch that happens during the
    // reload sets it again and isn't lost.
    if (!this.#stalePlugins.delete(session)) return
    try {
      const params = { sessionId: session.state.session.id }
      await session.connection.request("plugins/reload", params)
    } catch (error) {
      // Marked again, so that the next call retries. The error goes no further, and the session
      // carries on with the plugins it has.
      this.#stalePlugins.add(session)
      logger.warn(`Plugins of session ${session.codeSessionId} are old: ${String(error)}`)
    }
  }

  /** Listens to its process for as long as somebody has the connection. */
  #followLease(lease: AppServerLease): AppServerLease {
    // The wrapper ends the following when the lease is discarded or released, even if that fails,
    // since `finally` runs in both cases.
    const { connection } = lease
    this.publishing.followProcessChanges(connection)
    const stop = (): void => this.publishing.releaseProcessFollower(connection)
    return {
      connection,
      discard: () => lease.discard().finally(stop),
      release: (sessionId, reason) => lease.release(sessionId, reason).finally(stop)
    }
  }

  /** For sessions of a runtime that doesn't say which project they belong to. */
  async #projectIndexForCwds(cwds: readonly string[]) {
    // Read once for the whole batch, while the worktrees are looked up for each folder, side by
    // side.
    const projects = await this.projects.expandProjects(await this.projects.projectFolders())
    const projectIdsByCwd = new Map<string, string>()
    await Promise.all(
      cwds.map(async (cwd) => {
        // A folder whose worktrees can't be listed has no known repository root. It is then
        // matched with `/` as the root and doesn't fail the batch.
        const { repositoryRoot } = await this.worktrees
          .listWorktrees(cwd)
          .catch(() => ({ repositoryRoot: null }))
        const projectId = mostSpecificProjectId(projects, cwd, repositoryRoot ?? "/")
        // Folders without a project are left out. For `/a` in project `p` and `/b` in none, the
        // map holds only `/a`.
        if (projectId !== undefined) projectIdsByCwd.set(cwd, projectId)
      })
    )
    return { projectIdsByCwd }
  }

  async #listedProjectIds(sessionIds: readonly string[]): Promise<ReadonlyMap<string, string>> {
    // Spares a query with a limit of zero.
    if (sessionIds.length === 0) return new Map()
    // The limit equals the number of ids, so one page has room for them all. Archived sessions are
    // included, as they take up storage too.
    const query = { sessionIds: [...sessionIds], includeArchived: true, limit: sessionIds.length }
    const [{ items }, stamps] = await Promise.all([
      this.catalogue.storedSessions(query),
      this.projects.projectStamps()
    ])
    const projectlessId = await stamps?.projectlessProjectId()
    const entries = items.flatMap((session) => {
      // A session whose stamp leads to no project falls to the projectless list. Without that id
      // either, as when there are no stamps, it is missing from the map, so callers must expect
      // gaps.
      const projectId = stamps?.projectIdOf(session.project) ?? projectlessId
      return projectId === undefined ? [] : [[session.id, projectId] as const]
    })
    return new Map(entries)
  }
}

/**
 * Makes a new error for each call, so that its stack shows who asked. Being a constant below the
 * class, it may be used in methods but not in anything that runs while the module loads.
 */
const closed = () => new AppServerConnectionError({ message: "App-server Code backend is closed" })

/**
 * Names the process, since several may be asked for one answer and each can fail in its own way.
 */
const logTurnsInFlightFailure = (connection: RpcAppServerConnection, error: unknown): void =>
  logger.warn(
    `App-server process ${connection.processId()} failed the turns in flight: ${String(error)}`
  )
