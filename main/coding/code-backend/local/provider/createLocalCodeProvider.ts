import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { getLogger, logFault } from "../../../../base/telemetry/index.ts"
import type { NotificationHub, NotificationInput } from "../../../agent-runtime/index.ts"
import type { RunningAppServerCodeBackend } from "../RunningAppServerCodeBackend.ts"

/** A start that gave no backend is not tried again before. */
const LOCAL_APP_SERVER_RETRY_DELAY_MS = 30_000
const IDLE_STOP_WATCH_INTERVAL_MS = 10_000

const logger = getLogger("code-backend")

type Backend = Pick<
  RunningAppServerCodeBackend,
  "close" | "closeSync" | "hasActiveTurn" | "interruptTurnsInFlight" | "notifications"
>
type Follower<Running> = (backend: Running | null) => void

export interface LocalCodeProviderOptions<Running extends Backend> {
  /** Null when the runtime can't be started. `onSpawning` gets what ends a start at once. */
  readonly spawn: (onSpawning: (kill: () => void) => void) => Promise<Running | null>
  /** Whether coding here is allowed, and can be. */
  readonly canStart: () => Promise<boolean>
  /** Reads the settings again and applies them. */
  readonly settingsChanged?: () => Promise<void>
}

interface Stopping<Running> {
  readonly backend: Running
  readonly done: Promise<void>
}

/** Holds the one backend of this machine, and starts it when somebody needs it. */
export class LocalCodeBackendProvider<Running extends Backend> {
  readonly #options: LocalCodeProviderOptions<Running>
  readonly #followers = new Listeners<[backend: Running | null]>(logFault)
  #running: Running | null = null
  #starting: Promise<Running | null> | null = null
  #kill: (() => void) | null = null
  #stopping: Stopping<Running> | null = null
  #retryAt = 0
  #idleStopWatch: NodeJS.Timeout | undefined
  #closed: "no" | "waiting" | "at once" = "no"

  constructor(options: LocalCodeProviderOptions<Running>) {
    this.#options = options
  }

  isClosed = (): boolean => this.#closed !== "no"
  getRunningBackend = (): Running | null => this.#running

  getOrStart = async (): Promise<Running | null> => {
    if (this.#running) return this.#running
    if (!this.#starting) {
      await this.#stopping?.done
      const canStart = !this.isClosed() && Date.now() >= this.#retryAt
      if (!canStart || !(await this.#options.canStart())) return this.#running
      if (this.#running) return this.#running
    }
    const started = await (this.#starting ?? this.#start())
    return started === this.#running ? started : null
  }

  /** Somebody wants it now: the next start doesn't wait because the last one has failed. */
  hurry(): void {
    this.#retryAt = 0
  }

  /** Told of each change, and of starts that failed, beginning with what there is. */
  followRunningBackend(follower: Follower<Running>): () => void {
    const stop = this.#followers.subscribe(follower)
    follower(this.#running)
    return stop
  }

  /** Settings that a running turn keeps from being applied are applied after it. */
  scheduleStopOnceIdle(target: Running): void {
    if (this.#idleStopWatch) return
    this.#idleStopWatch = setInterval(() => {
      if (this.isClosed() || this.#running !== target) this.#stopIdleWatch()
      else if (!target.hasActiveTurn()) {
        this.#stopIdleWatch()
        this.#options
          .settingsChanged?.()
          .catch((error: unknown) =>
            logger.warn("Failed to recheck settings after local turn ended", { error })
          )
      }
    }, IDLE_STOP_WATCH_INTERVAL_MS).unref()
  }

  /** The next one who needs a backend waits until this one has ended. */
  async stop(): Promise<void> {
    const backend = this.#running
    if (!backend) return
    this.#setRunning(null)
    const stopping = {
      backend,
      done: backend.close().catch(() => {})
    }
    this.#stopping = stopping
    await stopping.done
    if (this.#stopping === stopping) this.#stopping = null
  }

  async close(): Promise<void> {
    if (!this.isClosed()) this.#closed = "waiting"
    this.#stopIdleWatch()
    const running = this.#running
    const starting = this.#starting
    this.#starting = null
    this.#setRunning(null)
    await Promise.allSettled([running?.close(), starting, this.#stopping?.done])
  }

  /** For a quit that can't wait. */
  closeSync(): void {
    this.#closed = "at once"
    this.#stopIdleWatch()
    const running = this.#running
    const kill = this.#kill
    this.#kill = null
    this.#starting = null
    this.#setRunning(null)
    running?.closeSync()
    this.#stopping?.backend.closeSync()
    kill?.()
  }

  async interruptLocalTurnsInFlight(): ReturnType<Backend["interruptTurnsInFlight"]> {
    const [interrupted] = await Promise.allSettled([
      this.#running?.interruptTurnsInFlight(),
      this.#stopping?.done
    ])
    if (interrupted.status === "rejected") throw interrupted.reason
    return interrupted.value
  }

  #start(): Promise<Running | null> {
    const starting = this.#finishStart()
    this.#starting = starting
    return starting
  }

  async #finishStart(): Promise<Running | null> {
    const spawning = this.#options.spawn((kill) => {
      this.#kill = kill
    })
    const started = await spawning.catch((error: unknown) => {
      logger.error("The coding backend of this machine did not start", { error })
      return null
    })
    this.#starting = null
    this.#kill = null
    if (this.isClosed()) {
      if (this.#closed === "at once") started?.closeSync()
      else await started?.close()
      return null
    }
    this.#retryAt = started ? 0 : Date.now() + LOCAL_APP_SERVER_RETRY_DELAY_MS
    if (started) this.#setRunning(started)
    // Pages may have been told that it is on its way.
    else this.#tellFollowers()
    return started
  }

  #setRunning(backend: Running | null): void {
    if (backend === this.#running) return
    this.#running = backend
    this.#tellFollowers()
  }

  #tellFollowers(): void {
    this.#followers.tell(this.#running)
  }

  #stopIdleWatch(): void {
    clearInterval(this.#idleStopWatch)
    this.#idleStopWatch = undefined
  }
}

export const createLocalCodeProvider = <Running extends Backend>(
  options: LocalCodeProviderOptions<Running>
): LocalCodeBackendProvider<Running> => new LocalCodeBackendProvider(options)

/** Tells what changes on this machine, whichever backend runs, until the returned function is called. */
export function forwardLocalBackendEvents(
  provider: Pick<LocalCodeBackendProvider<Backend>, "followRunningBackend">,
  events: NotificationHub
): () => void {
  const end = new AbortController()
  const forward = async (backend: Backend): Promise<void> => {
    for await (const event of backend.notifications.subscribe(end.signal)) {
      events.publish(event as NotificationInput)
    }
  }
  let isFirst = true
  const stopFollowing = provider.followRunningBackend((backend) => {
    if (backend) forward(backend).catch(() => {})
    const data = { source: "local", isReachable: backend !== null } as const
    if (!isFirst) events.publish({ type: "source_changed", data })
    isFirst = false
  })
  return () => {
    stopFollowing()
    end.abort()
  }
}
