/*
 * Leases app-server connections: one shared catalogue and one for each session, on shared
 * processes or on a process each. Openings go through `#start`, which notes the audience they were
 * made for and adds them to the set of connections; `#lease` wraps the result, and `#discard`
 * closes it and takes it out again. A change of credentials replaces the catalogue and an unused
 * spare but leaves leased sessions alone. Once `#stop` has set the closed flag, new leases are
 * refused and openings in flight are aborted.
 */
import { setImmediate as nextTurn } from "node:timers/promises"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { getLogger, logFault } from "../../../base/telemetry/index.ts"
import { waitAtMost } from "../../../base/waits/index.ts"
import { AppServerConnectionError } from "../connection/failures.ts"
import type { RpcAppServerConnection } from "../connection/RpcAppServerConnection.ts"
import { startAppServerConnection } from "../connection/startAppServerConnection.ts"
import type { AppServerStartOptions } from "../connection/startOptions.ts"
import type { ConnectionPurpose } from "./AppServerProcess.ts"
import { describeConnectionFailure } from "./describeConnectionFailure.ts"
import {
  MultiplexedAppServerProcessPool,
  type MultiplexLimits
} from "./MultiplexedAppServerProcessPool.ts"
import { SpareConnection } from "./SpareConnection.ts"

/**
 * The whole object is passed on as start options in both modes. The limits count only when
 * `multiplex` is true.
 */
export interface AppServerPoolOptions extends AppServerStartOptions {
  /** Several connections share a process; else each has its own. */
  readonly multiplex?: boolean | undefined
  readonly multiplexLimits?: MultiplexLimits | undefined
}

/** A connection that somebody has until they give it back. */
export interface AppServerLease {
  readonly connection: RpcAppServerConnection
  /**
   * Closes without asking the session to stop first. Unlike `release`, it does not remember an
   * earlier call.
   */
  readonly discard: () => Promise<void>
  /** Stops the session first where the process would go on with it. Nobody has to wait for it. */
  readonly release: (sessionId: string, reason?: string) => Promise<void>
}

/**
 * Bounds two waits: the stop request of one session, and the whole wind-down in `close`, where
 * releases, discards and the spare share the same 4000 ms.
 */
const SESSION_STOP_TIMEOUT_MS = 4000
/**
 * Counted beyond the first try, so `catalogue` makes up to three passes, with attempts 0, 1 and 2.
 */
const MAX_AUDIENCE_RETRIES = 2

const logger = getLogger("agent-runtime")

/**
 * Gives out connections with the runtime: one for the catalogue, which everybody shares, and one for
 * each open session.
 */
export class AppServerConnectionPool {
  readonly #options: AppServerPoolOptions
  readonly #processes: MultiplexedAppServerProcessPool | null
  /** In the order in which they were opened. */
  readonly #connections = new Set<RpcAppServerConnection>()
  /** On their way out: nobody gets them any more. */
  readonly #leaving = new WeakSet<RpcAppServerConnection>()
  /**
   * Lets `close` wait for releases that no caller awaits. Each one removes itself when it settles.
   */
  readonly #releases = new Set<Promise<void>>()
  /**
   * One for each opening in flight, so that `#stop` can abort them all.
   */
  readonly #starts = new Set<AbortController>()
  /** Whom a connection's credentials were meant for when it was opened. */
  readonly #audiences = new WeakMap<RpcAppServerConnection, string | undefined>()
  readonly #refreshListeners = new Listeners<[catalogue: RpcAppServerConnection]>(logFault)
  readonly #exitListeners = new Listeners<[processId: number | undefined]>(logFault)
  /** One process may end many connections. */
  readonly #loggedCauses = new WeakSet()
  /** Processes that carry several connections are there already. */
  readonly #spare: SpareConnection | null
  #unsubscribe: readonly (() => unknown)[] = []
  #catalogueLease: AppServerLease | null = null
  #openingCatalogue: Promise<AppServerLease> | null = null
  #isClosed = false

  constructor(options: AppServerPoolOptions) {
    const { multiplex, multiplexLimits, platformCredentials } = options
    this.#options = options
    this.#processes = multiplex
      ? new MultiplexedAppServerProcessPool(options, multiplexLimits)
      : null
    // Goes through `#start` like the others, so a spare is tracked, has its audience noted and is
    // aborted when the pool stops.
    this.#spare = multiplex
      ? null
      : new SpareConnection(() => this.#start((signal) => this.#open(signal, "session")))
    this.#processes?.onExit((processId) => {
      this.#exitListeners.tell(processId)
    })
    this.#processes?.onRetire((processId) => this.#leaveRetired(processId))
    if (platformCredentials?.audience === undefined) return
    // Both events run the same check against the current audience, so an event that left the
    // audience as it was replaces nothing.
    const follow = (): void => void this.#followCredentials()
    this.#unsubscribe = [
      platformCredentials.onInvalidated(follow),
      platformCredentials.onAudienceChanged?.(follow) ?? (() => {})
    ]
  }

  get multiplexed(): boolean {
    return this.#processes !== null
  }

  /** Afterwards there is a catalogue, unless none could be opened. */
  async start(): Promise<void> {
    // A closed pool still rejects here, whereas a failed opening is swallowed below.
    this.#checkOpen()
    // The log tells of it, and whoever needs the catalogue tries again.
    await this.catalogue().catch(() => {})
  }

  async catalogue(): Promise<RpcAppServerConnection> {
    for (let attempt = 0; attempt <= MAX_AUDIENCE_RETRIES; attempt++) {
      this.#checkOpen()
      const current = this.liveCatalogue()
      if (current?.isOpen() && this.#hasCurrentAudience(current)) return current
      const { connection } = await this.#openCatalogue()
      this.#checkOpen()
      // The audience may have changed again during the opening. On attempt 2 an outdated one is
      // accepted, so that credentials that keep changing can't hold callers up for ever; a closed
      // connection still ends in the error below.
      const isGood = this.#hasCurrentAudience(connection) || attempt === MAX_AUDIENCE_RETRIES
      if (connection.isOpen() && isGood) return connection
    }
    const message = "App server catalogue connection closed before it could be leased"
    throw new AppServerConnectionError({ message })
  }

  /** Opens nothing. */
  liveCatalogue(): RpcAppServerConnection | undefined {
    return this.#catalogueLease?.connection
  }

  /** One for each process that runs. */
  liveProcessConnections(): readonly RpcAppServerConnection[] {
    // The first live connection in opening order stands for its process: with process ids 7, 7 and
    // 9 the result has two entries.
    const byProcess = new Map<number, RpcAppServerConnection>()
    for (const connection of this.#connections) {
      const processId = connection.processId()
      if (processId === undefined || byProcess.has(processId) || !this.#isLive(connection)) continue
      byProcess.set(processId, connection)
    }
    return [...byProcess.values()]
  }

  liveConnectionForProcess(
    processId: number,
    exclude: ReadonlySet<RpcAppServerConnection> = new Set()
  ): RpcAppServerConnection | undefined {
    // The catalogue is tried first. It is in the set as well, which does not matter, because
    // `find` stops at the first match.
    const catalogue = this.liveCatalogue()
    return [...(catalogue ? [catalogue] : []), ...this.#connections].find(
      (connection) =>
        connection.processId() === processId && !exclude.has(connection) && this.#isLive(connection)
    )
  }

  /** However often the runtime has ended by itself: somebody wants it now. */
  startAtOnce(): void {
    this.#processes?.startAtOnce()
  }

  /** For a session. */
  acquireConnection(): Promise<AppServerLease> {
    return this.#acquire("session")
  }

  /** For a session that runs in a certain process. Nothing when no such process takes connections. */
  async acquireConnectionOn(processId: number): Promise<AppServerLease | undefined> {
    this.#checkOpen()
    // Without shared processes the opener gives undefined, `#start` then adopts nothing, and the
    // caller gets undefined.
    const connection = await this.#start((signal) => this.#processes?.openOn(signal, processId))
    return connection && this.#lease(connection)
  }

  /** Told of each catalogue that took the place of one with other credentials. */
  onCatalogueRefreshed(listener: (catalogue: RpcAppServerConnection) => void): () => void {
    return this.#refreshListeners.subscribe(listener)
  }

  /** Told when a process that carries several connections has ended. */
  onProcessExit(listener: (processId: number | undefined) => void): () => void {
    return this.#exitListeners.subscribe(listener)
  }

  async close(): Promise<void> {
    // Comes before the set is copied, so that nothing new can be leased meanwhile. The spare may
    // still be opening, hence the chained discard.
    const endSpare = this.#stop().then((spare) => spare && this.#discard(spare))
    const ends = [...this.#connections].map((connection) => this.#discard(connection))
    // `allSettled` keeps one failed discard from cutting the wait short for the others.
    await waitAtMost(
      SESSION_STOP_TIMEOUT_MS,
      Promise.allSettled([...this.#releases, ...ends, endSpare])
    )
    this.#connections.clear()
    this.#catalogueLease = null
    // Last, so that sessions get their chance to stop over channels that still work.
    await this.#processes?.close()
  }

  /** For a quit that can't wait. */
  killSync(): void {
    // Only the synchronous part counts here: the flag, the unsubscribing and the aborts. A spare
    // that has opened is in `#connections` too, so the loop kills it.
    void this.#stop()
    for (const connection of this.#connections) connection.killSync()
    this.#processes?.killSync()
  }

  /** Gives the spare, which may still be opening. */
  #stop(): Promise<RpcAppServerConnection | null> {
    // Set before the aborts, so that the failures they cause are not logged and an opening that
    // succeeds all the same is discarded by `#adopt`.
    this.#isClosed = true
    for (const unsubscribe of this.#unsubscribe) unsubscribe()
    this.#unsubscribe = []
    for (const start of this.#starts) start.abort()
    return this.#spare?.stop() ?? Promise.resolve(null)
  }

  async #acquire(purpose: ConnectionPurpose): Promise<AppServerLease> {
    this.#checkOpen()
    // There is a spare only without shared processes, where `#open` ignores the purpose, so the
    // catalogue may take it as well.
    const spare = await this.#spare?.take()
    if (spare) {
      // An exit that has happened already shows by then.
      await nextTurn()
      if (spare.isOpen() && this.#hasCurrentAudience(spare)) {
        this.#spare?.noteUsed()
        // Taking the spare emptied its slot, so this starts the next one in the background.
        this.#spare?.warm()
        return this.#lease(spare)
      }
      // Dead or meant for another audience. It closes in the background while the caller goes on
      // to a fresh connection.
      void this.#discard(spare)
    }
    const connection = await this.#start((signal) => this.#open(signal, purpose))
    // Only now, so that the spare's start does not run beside the one the caller waits for. If
    // that one fails, no spare is started.
    this.#spare?.warm()
    await nextTurn()
    if (connection.isOpen()) return this.#lease(connection)
    const stderr = connection.stderr()
    await this.#discard(connection)
    const message = "App server exited before its connection could be leased"
    throw new AppServerConnectionError({ message, ...(stderr && { stderr }) })
  }

  #open(signal: AbortSignal, purpose: ConnectionPurpose): Promise<RpcAppServerConnection> {
    // The `??` looks at the promise and not at its outcome: a failed opening on a shared process
    // does not fall back to a process of its own.
    return this.#processes?.open(signal, purpose) ?? startAppServerConnection(this.#options, signal)
  }

  /** Opens a connection that the pool's end calls off. */
  async #start<Opened extends RpcAppServerConnection | undefined>(
    open: (signal: AbortSignal) => Promise<Opened> | undefined
  ): Promise<Opened> {
    this.#checkOpen()
    const start = new AbortController()
    this.#starts.add(start)
    // Read before the wait. If it is "a" here and turns to "b" while the connection opens, "a" is
    // noted, and `#hasCurrentAudience` later gives false.
    const audience = this.#options.platformCredentials?.audience
    try {
      const connection = await open(start.signal)
      if (connection) this.#adopt(connection, audience)
      return connection as Opened
    } catch (error) {
      this.#logFailure(error)
      throw error
    } finally {
      this.#starts.delete(start)
    }
  }

  #adopt(connection: RpcAppServerConnection, audience: string | undefined): void {
    this.#audiences.set(connection, audience)
    this.#connections.add(connection)
    // The failed connection is marked as leaving at once, so lookups skip it even while it is
    // still closing.
    connection.onError((failure) => {
      this.#logFailure(failure, connection)
      void this.#discard(connection)
    })
    // The pool may have closed during the opening, after `close` copied the set. Nobody else would
    // end this connection, and the throw makes the opening fail.
    if (!this.#isClosed) return
    void this.#discard(connection)
    this.#checkOpen()
  }

  #lease(connection: RpcAppServerConnection): AppServerLease {
    // Makes `release` run once: later calls get the first promise, and their session id and reason
    // are ignored.
    let released: Promise<void> | null = null
    return {
      connection,
      discard: () => this.#discard(connection),
      release: (sessionId, reason) => {
        if (released) return released
        // Marked before the stop request is sent, so that lookups by process don't hand it out
        // during that wait.
        this.#leaving.add(connection)
        const release = this.#release(connection, sessionId, reason).finally(() =>
          this.#releases.delete(release)
        )
        this.#releases.add(release)
        released = release
        return release
      }
    }
  }

  async #release(
    connection: RpcAppServerConnection,
    sessionId: string,
    reason: string | undefined
  ): Promise<void> {
    // Closing a channel stops its session by itself.
    if ((!this.multiplexed || reason !== undefined) && connection.isOpen()) {
      // With shared processes this is reached only when there is a reason, which closing the
      // channel would not pass on.
      const params = { sessionId, ...(reason !== undefined && { reason }) }
      // A runtime that does not answer in time loses the connection all the same.
      await waitAtMost(SESSION_STOP_TIMEOUT_MS, connection.request("session/stop", params))
    }
    await this.#discard(connection)
  }

  async #discard(connection: RpcAppServerConnection): Promise<void> {
    this.#leaving.add(connection)
    // It stays in `#connections` until it has closed, so that `close` and `killSync` still reach
    // one that takes its time.
    await connection.close()
    this.#connections.delete(connection)
  }

  #openCatalogue(): Promise<AppServerLease> {
    // Concurrent callers join the opening in progress instead of starting one each. The slot
    // empties on failure too, so the next call tries again.
    this.#openingCatalogue ??= this.#replaceCatalogue().finally(() => {
      this.#openingCatalogue = null
    })
    return this.#openingCatalogue
  }

  async #replaceCatalogue(): Promise<AppServerLease> {
    const lease = await this.#acquire("catalogue")
    // The pool may have closed meanwhile. The lease is given up before the throw, as no caller
    // will receive it.
    if (this.#isClosed) await lease.discard()
    this.#checkOpen()
    const earlier = this.#catalogueLease
    this.#catalogueLease = lease
    const pid = lease.connection.processId() ?? "unknown"
    logger.info(`App-server catalogue connection assigned (pid ${pid})`)
    lease.connection.onError(() => {
      // A late failure of an earlier catalogue must not clear the one that took its place.
      if (this.#catalogueLease !== lease) return
      this.#catalogueLease = null
      logger.warn(`App-server catalogue connection invalidated (pid ${pid})`)
    })
    // Only after the new lease is in place, so that `liveCatalogue` has no gap while one open
    // catalogue replaces another.
    if (earlier?.connection.isOpen()) void earlier.discard()
    return lease
  }

  /** Sessions go on with the credentials that they have. What waits for new ones is replaced. */
  async #followCredentials(): Promise<void> {
    const isStale = (connection: RpcAppServerConnection) => !this.#hasCurrentAudience(connection)
    // Waits for a spare that is still opening, and leaves a good one in its slot. The catalogue
    // does not wait for this.
    void this.#spare?.takeIf(isStale).then((spare) => spare && this.#discard(spare))
    const current = this.liveCatalogue()
    // Without an open catalogue there is nothing to replace; the next call to `catalogue` opens
    // one for the audience of that time.
    if (!current?.isOpen() || this.#hasCurrentAudience(current)) return
    const catalogue = await this.catalogue().catch(() => null)
    if (this.#isClosed || !catalogue?.isOpen()) return
    this.#refreshListeners.tell(catalogue)
  }

  #leaveRetired(processId: number | undefined): void {
    logger.warn(
      `App-server channel close timed out; retiring the process (pid ${processId ?? "unknown"}) until its other chats close`
    )
    const lease = this.#catalogueLease
    if (!lease || lease.connection.processId() !== processId) return
    // The next `catalogue` call then opens on another process, since a retired one is no longer
    // active. Sessions on the retired process stay where they are.
    this.#catalogueLease = null
    void lease.discard()
  }

  #hasCurrentAudience(connection: RpcAppServerConnection): boolean {
    // Without credentials both sides are undefined, so the check passes.
    return this.#audiences.get(connection) === this.#options.platformCredentials?.audience
  }

  #isLive(connection: RpcAppServerConnection): boolean {
    // A connection that waits for its stop request is still open, so being open is not enough.
    return connection.isOpen() && !this.#leaving.has(connection)
  }

  #checkOpen(): void {
    if (!this.#isClosed) return
    throw new AppServerConnectionError({ message: "App server connection closed" })
  }

  #logFailure(failure: unknown, connection?: RpcAppServerConnection): void {
    if (this.#isClosed) return
    const { cause } = failure as Error
    if (cause instanceof Error) {
      // Connections that fail with the same cause object are logged once. A failure whose cause is
      // no `Error` is logged each time.
      if (this.#loggedCauses.has(cause)) return
      this.#loggedCauses.add(cause)
    }
    const fields = describeConnectionFailure(failure, connection?.processId())
    logger.error("App-server connection failed", fields)
  }
}
