import { notifications } from "#shared/desktop/agent-runtime/notifications.ts"
import {
  ArtifactsListResponseSchema,
  type AppServerArtifact
} from "#shared/desktop/agent-runtime/sideWork.ts"
import { SuggestPromptResponseSchema } from "#shared/desktop/agent-runtime/turns.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { SessionArtifact } from "#shared/service/code/sideWork.ts"
import { getLogger, logFault } from "../../../base/telemetry/index.ts"
import { requestLatestHistoryState } from "../catalogue/latestState.ts"
import type { AttachedChildSession } from "../child-sessions/AttachedChildSession.ts"
import {
  AttachedChildSessions,
  type ChildChange,
  type ReadLatestState,
  type UnreadChildSession
} from "../child-sessions/AttachedChildSessions.ts"
import type {
  AppServerNotification,
  RpcAppServerConnection
} from "../connection/RpcAppServerConnection.ts"
import { keepEntryIdForReplacement } from "../history/keepEntryIdForReplacement.ts"
import { trimReplicaHistory } from "../history/trimReplicaHistory.ts"
import type { SessionPublisher } from "../publishing/createSubscriptionPublisher.ts"
import {
  earliestLiveTurnFromAppServerState,
  liveFromTurnAfterTrim
} from "../publishing/liveTurns.ts"
import type { HistoryCut } from "../publishing/sessionStatePatches.ts"
import { sessionArtifactFromAppServer } from "../records/sessionArtifactFromAppServer.ts"
import { sessionFromAppServerState } from "../records/sessionFromAppServerState.ts"
import {
  subscriptionFromAppServer,
  type SubscriptionNews
} from "../records/subscriptionFromAppServer.ts"
import { compactCompletedHistoryEntries, publicStateFromReplica } from "../replica/publicState.ts"
import { reduceAppServerNotification } from "../replica/reduceAppServerNotification.ts"
import type { AppServerPublicState, AppServerReplicaState } from "../replica/ReplicaState.ts"
import { CoalescedRun } from "./CoalescedRun.ts"
import { lastTurnOf, moveCutOf } from "./cuts.ts"
import {
  makePromptSuggestion,
  promptSuggestionHolds,
  turnToFollow,
  type PromptSuggestion
} from "./promptSuggestions.ts"
import { RunnerNotices } from "./RunnerNotices.ts"
import { withUnchangedEntriesOf } from "./withUnchangedEntriesOf.ts"

/** What an open session tells the one who holds it. */
export interface AttachedSessionListener {
  readonly onStateChanged: (change: {
    /** The runtime goes on with the conversation under a new id. */
    readonly appServerSessionIdChanged: boolean
    readonly projectChanged: boolean
  }) => void
  readonly onChildChanged: (
    child: AttachedChildSession | UnreadChildSession,
    kind: ChildChange
  ) => void
  readonly onArtifactEvent?: (kind: string, artifact: SessionArtifact) => void
  readonly onSubscriptionEvent?: (news: SubscriptionNews) => void
}

export interface AttachedSessionOptions extends AttachedSessionListener {
  readonly codeSessionId: string
  readonly projectId: string
  readonly connection: RpcAppServerConnection
  readonly replica: AppServerReplicaState
  readonly publisher: SessionPublisher
  readonly latestState: ReadLatestState
  readonly promptSuggestionsEnabled?: () => Promise<boolean>
  /** Resolves when no plugin of the session is being loaded anew. */
  readonly reloadPlugins?: () => Promise<void>
}

/** A change is announced within milliseconds; after this long the runtime is asked for its state. */
const STREAM_FOLLOW_TIMEOUT_MS = 5000

/** Of a session at work. Its last word may have been lost, and nothing after it would tell. */
const QUIET_MS = 30_000

/** Notifications. With more of them the state is read once more. */
const MAX_EARLY = 1000

export const logger = getLogger("agent-runtime")

/**
 * An open session's state, as the runtime holds it. Notifications keep it current; where one was missed,
 * all of it is read again. Whatever brings a new state, it is installed in one place.
 */
export class ReplicatedSession {
  /** Pages know the session by it. It stays the same when the conversation moves. */
  readonly codeSessionId: string
  readonly connection: RpcAppServerConnection
  readonly children: AttachedChildSessions
  protected readonly options: AttachedSessionOptions
  /** Every id that the conversation has had at the runtime while it was open here. */
  readonly #appServerIds = new Set<string>()
  readonly #stateListeners = new Listeners(logFault)
  readonly #notices = new RunnerNotices()
  readonly #catchUp: CoalescedRun
  #projectId: string
  #replica: AppServerReplicaState
  /** Made when somebody looks, after however many changes. */
  #state: AppServerPublicState | null = null
  /** The id under which the conversation was announced last. */
  #announcedId: string
  #announcement: { projectChanged: boolean } | null = null
  #liveFromTurn: number | undefined
  #historyCuts: readonly HistoryCut[] = []
  #folders: string | undefined
  #promptSuggestion: PromptSuggestion | undefined
  #suggestionAskedFor: string | undefined
  #stopListening: () => void = () => {}
  readonly #quiet: NodeJS.Timeout
  /** What goes on from a state that is not here yet. */
  #early: { readonly method: string; readonly params: unknown }[] = []

  constructor(options: AttachedSessionOptions) {
    const { codeSessionId, connection, projectId, latestState, onChildChanged } = options
    this.options = options
    this.codeSessionId = codeSessionId
    this.connection = connection
    this.#projectId = projectId
    this.children = new AttachedChildSessions({
      // The session itself: it may move to another project.
      parent: this,
      connection,
      latestState,
      onChanged: onChildChanged
    })
    this.#catchUp = new CoalescedRun(
      async () => {
        await this.resync()
        // Their events were missed, too, and the state doesn't hold them.
        await this.#reconcileArtifacts()
      },
      (error) => logger.warn(`Local session ${codeSessionId} could not be read again`, { error })
    )
    this.#quiet = setTimeout(() => this.#checkQuiet(), QUIET_MS).unref()
    this.#replica = options.replica
    this.#announcedId = this.appServerSessionId
    this.#appServerIds.add(this.appServerSessionId)
    this.#folders = foldersOf(this.#replica)
    this.#liveFromTurn = earliestLiveTurnFromAppServerState(this.state) ?? lastTurnOf(this.state)
  }

  get projectId(): string {
    return this.#projectId
  }

  /** The state as everybody else sees it. */
  get state(): AppServerPublicState {
    if (this.#state) return this.#state
    const state = publicStateFromReplica(this.#replica)
    this.#replica = compactCompletedHistoryEntries(this.#replica, state)
    this.#state = state
    return state
  }

  get session(): CodeSession {
    const { codeSessionId: id, projectId, state } = this
    return sessionFromAppServerState(state, { id, projectId })
  }

  get appServerIds(): ReadonlySet<string> {
    return this.#appServerIds
  }

  /** From which turn on pages get messages as they change. */
  get liveFromTurn(): number | undefined {
    return this.#liveFromTurn
  }

  get historyCuts(): readonly HistoryCut[] {
    return this.#historyCuts
  }

  protected get appServerSessionId(): string {
    return this.#replica.session.id
  }

  /** Follows what the runtime tells, beginning with what was heard while the session was being opened. */
  follow(heard: readonly AppServerNotification[]): void {
    this.children.sync(this.state.childSessions)
    // Whoever looks already has seen it as it was stored.
    this.options.publisher.publish(this.state)
    for (const notification of heard) this.#handle(notification)
    this.#stopListening = this.connection.onMessage((notification) => this.#handle(notification))
    this.suggestPrompt()
  }

  setProject(projectId: string): void {
    if (projectId === this.#projectId) return
    this.#projectId = projectId
    this.#announce(true)
  }

  /** Reads the state anew. One that notifications have overtaken meanwhile is dropped. */
  async resync(): Promise<void> {
    const latest = await requestLatestHistoryState(this.connection, this.appServerSessionId)
    const read = await this.#completeState(latest)
    if (this.#isOvertaken(read)) return
    const next = this.#goOnFrom(read)
    const folders = foldersOf(next)
    this.installState(
      folders === this.#folders ? withUnchangedEntriesOf(this.#replica, next) : next
    )
    this.#folders = folders
  }

  /** Asks for a next prompt to offer, once a turn has ended and somebody looks. */
  suggestPrompt(): void {
    const turnId = turnToFollow(this.state)
    if (turnId === undefined || turnId === this.#suggestionAskedFor) return
    if (!this.options.publisher.hasSubscribers()) return
    this.#suggestionAskedFor = turnId
    this.#requestSuggestion(turnId).catch((error: unknown) =>
      logger.debug(
        `Prompt suggestion for local session ${this.codeSessionId} failed: ${String(error)}`
      )
    )
  }

  protected detach(): void {
    this.#stopListening()
    clearTimeout(this.#quiet)
    this.#catchUp.stop()
    this.children.close()
  }

  /** Installs the state that an answer brings, unless notifications have brought a newer one. */
  protected async installAnswer(latest: AppServerReplicaState): Promise<void> {
    const next = await this.#completeState(latest)
    if (!this.#isOvertaken(next)) this.installState(this.#goOnFrom(next))
  }

  /** Many changes that come at once are announced as one. */
  protected installState(next: AppServerReplicaState): void {
    const replica = trimReplicaHistory({ ...next, ...this.#overlayFor(next) })
    const hasMoved = replica.session.id !== this.appServerSessionId
    const lastTurn = hasMoved ? lastTurnOf(this.state) : undefined
    this.#replica = replica
    this.#state = null
    if (hasMoved) this.recordCut(moveCutOf(this.state, lastTurn), "all")
    this.#appServerIds.add(replica.session.id)
    if (replica.history.entries.length < next.history.entries.length) {
      this.#liveFromTurn = liveFromTurnAfterTrim(replica, this.state, this.codeSessionId)
    }
    this.#announce()
  }

  #announce(projectChanged = false): void {
    if (this.#announcement) {
      this.#announcement.projectChanged ||= projectChanged
      return
    }
    const announcement = { projectChanged }
    this.#announcement = announcement
    queueMicrotask(() => {
      this.#announcement = null
      try {
        this.#publish(announcement.projectChanged)
      } catch (error) {
        logger.error(`A change of local session ${this.codeSessionId} was not announced`, { error })
      }
    })
  }

  #publish(projectChanged: boolean): void {
    const { state } = this
    const appServerSessionIdChanged = state.session.id !== this.#announcedId
    this.#announcedId = state.session.id
    this.children.sync(state.childSessions)
    this.options.publisher.publish(state)
    this.options.onStateChanged({ appServerSessionIdChanged, projectChanged })
    this.#stateListeners.tell()
    this.suggestPrompt()
  }

  /** Pages drop what the cut took, and a stream that begins later tells them, too. */
  protected recordCut(cut: HistoryCut | undefined, lastKeptTurn?: number | "all"): void {
    if (cut) this.#historyCuts = [...this.#historyCuts, cut]
    if (lastKeptTurn === "all") return
    const live = this.#liveFromTurn
    if (lastKeptTurn === undefined || (live !== undefined && lastKeptTurn < live)) {
      this.#liveFromTurn = lastKeptTurn
    }
  }

  /** Waits until the state shows what a request has done. */
  protected async followStream(isShown: (state: AppServerPublicState) => boolean): Promise<void> {
    if (isShown(this.state)) return
    const { promise, resolve } = Promise.withResolvers<boolean>()
    const stop = this.#stateListeners.subscribe(() => {
      if (isShown(this.state)) resolve(true)
    })
    const timer = setTimeout(() => resolve(false), STREAM_FOLLOW_TIMEOUT_MS)
    const hasCome = await promise
    clearTimeout(timer)
    stop()
    if (hasCome) return
    logger.warn(
      `Local session ${this.codeSessionId} resyncs: the event stream did not bring the change in ${STREAM_FOLLOW_TIMEOUT_MS} ms`
    )
    await this.resync()
  }

  async #completeState(latest: AppServerReplicaState): Promise<AppServerReplicaState> {
    const keepEntryId = keepEntryIdForReplacement(this.state, latest)
    return trimReplicaHistory(await this.options.latestState(latest, this.connection, keepEntryId))
  }

  #isOvertaken({ session: { id }, eventId }: AppServerReplicaState): boolean {
    const { session, eventId: current } = this.#replica
    // The conversation never moves back.
    return id === session.id ? eventId < current : this.#appServerIds.has(id)
  }

  /** Lays what was told while a state was on its way over it: it would be missing else. */
  #goOnFrom(read: AppServerReplicaState): AppServerReplicaState {
    let state = read
    for (const { method, params } of this.#early) {
      const reduced = reduceAppServerNotification(state, method, params)
      if (reduced.type === "applied") ({ state } = reduced)
    }
    this.#early = []
    return state
  }

  #overlayFor(state: AppServerReplicaState) {
    const suggestion = this.#promptSuggestion
    const holds = suggestion && promptSuggestionHolds(suggestion, state)
    return { ...this.#notices.overlay(), promptSuggestion: holds ? suggestion : undefined }
  }

  #handle({ method, params }: AppServerNotification): void {
    const sessionId = isRecord(params) ? params["sessionId"] : undefined
    if (typeof sessionId !== "string") return
    if (!this.#appServerIds.has(sessionId)) {
      const isTaken = this.children.handle(method, params)
      // The conversation may just be moving there.
      if (!isTaken && /^session\/(?:state|entry)\//.test(method)) this.#keepEarly(method, params)
      return
    }
    this.#quiet.refresh()
    switch (method) {
      case "warning":
        if (this.#notices.record(params)) this.installState(this.#replica)
        break
      case "artifacts/updated":
        this.#announceArtifact(notifications[method].safeParse(params).data)
        break
      case "subscriptions/updated": {
        const news = notifications[method].safeParse(params).data
        if (!news) break
        const { available, subscriptions, archivedAfterMerge } = news
        this.options.onSubscriptionEvent?.({
          available,
          subscriptions: subscriptions.map(subscriptionFromAppServer),
          ...(archivedAfterMerge !== undefined && { archivedAfterMerge })
        })
        break
      }
      default:
        this.#reduce(method, params)
    }
  }

  #reduce(method: string, params: unknown): void {
    const reduced = reduceAppServerNotification(this.#replica, method, params)
    if (reduced.type === "applied") this.installState(reduced.state)
    if (reduced.type === "gap") this.#keepEarly(method, params)
    if (reduced.type === "gap" || reduced.type === "invalid") void this.#catchUp.run()
  }

  #checkQuiet(): void {
    if (this.#replica.session.status.type !== "running") return
    this.#quiet.refresh()
    void this.#catchUp.run()
  }

  #keepEarly(method: string, params: unknown): void {
    if (this.#early.length === MAX_EARLY) this.#early = []
    this.#early.push({ method, params })
  }

  async #requestSuggestion(turnId: string): Promise<void> {
    if (!(await this.options.promptSuggestionsEnabled?.())) return
    const { text } = await this.connection.requestParsed(
      "session/suggestPrompt",
      { sessionId: this.appServerSessionId },
      SuggestPromptResponseSchema
    )
    const words = text?.trim()
    if (!words) return
    const suggestion = makePromptSuggestion(words, turnId)
    if (!promptSuggestionHolds(suggestion, this.state)) return
    this.#promptSuggestion = suggestion
    this.installState(this.#replica)
  }

  /** Whoever hears of them knows each by its id, so that one more time does no harm. */
  async #reconcileArtifacts(): Promise<void> {
    if (!this.options.onArtifactEvent) return
    try {
      const { artifacts } = await this.connection.requestParsed(
        "artifacts/list",
        { sessionId: this.appServerSessionId },
        ArtifactsListResponseSchema
      )
      for (const artifact of artifacts) this.#announceArtifact({ kind: "created", artifact })
    } catch (error) {
      logger.debug(
        `Artifact reconciliation for local session ${this.codeSessionId} failed: ${String(error)}`
      )
    }
  }

  #announceArtifact(
    event: { readonly kind: string; readonly artifact: AppServerArtifact } | undefined
  ): void {
    if (!event) return
    try {
      const artifact = sessionArtifactFromAppServer(event.artifact)
      this.options.onArtifactEvent?.(event.kind, artifact)
    } catch (error) {
      logger.debug(
        `Skipping malformed artifact for local session ${this.codeSessionId}: ${String(error)}`
      )
    }
  }
}

/** Changes when entries have to be read against other folders. */
const foldersOf = ({ session }: Pick<AppServerPublicState, "session">): string =>
  JSON.stringify([session.cwd, session.project])
