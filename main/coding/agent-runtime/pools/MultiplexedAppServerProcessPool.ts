/*
 * Spreads connections over a few runtime processes, each of which carries several. `open` takes a
 * process with room or, after the wait that the pace demands, starts one; `openOn` goes to a given
 * process whatever its load. A process joins the set in `#start` and leaves it through its own
 * exit callback, so a retired one still counts towards the maximum until it ends, though it takes
 * nothing new.
 */
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { logFault } from "../../../base/telemetry/index.ts"
import { orAborted } from "../../../base/waits/index.ts"
import { AppServerConnectionError } from "../connection/failures.ts"
import type { RpcAppServerConnection } from "../connection/RpcAppServerConnection.ts"
import type { AppServerStartOptions } from "../connection/startOptions.ts"
import { AppServerProcess, type ConnectionPurpose } from "./AppServerProcess.ts"
import { StartPace } from "./StartPace.ts"

export interface MultiplexLimits {
  readonly maxProcesses?: number | undefined
  /**
   * A function is asked again at each search, so a changed limit holds from the next opening on.
   */
  readonly sessionsPerProcess?: number | (() => number) | undefined
  /** How long closing a channel may take. */
  readonly closeTimeoutMs?: number | undefined
}

const CHANNEL_CLOSE_TIMEOUT_MS = 5000

/**
 * Shared by the whole module and read at each search, so a change also reaches existing pools that
 * use the default.
 */
let hasUnlimitedSessions = false

const DEFAULT_LIMITS = {
  maxProcesses: 4,
  // With Infinity every count is below the limit, so the first active process takes all
  // connections.
  sessionsPerProcess: () => (hasUnlimitedSessions ? Infinity : 8)
}

/** Whether one process may hold any number of sessions, where a pool has no limit of its own. */
export function setOskaAppServerUnlimitedSessionsByDefaultUnsafe(unlimited: boolean): void {
  hasUnlimitedSessions = unlimited
}

/** A few processes for any number of sessions. */
export class MultiplexedAppServerProcessPool {
  readonly #options: AppServerStartOptions
  readonly #maxProcesses: number
  readonly #sessionsPerProcess: () => number
  readonly #closeTimeoutMs: number
  readonly #processes = new Set<AppServerProcess>()
  readonly #exitListeners = new Listeners<[processId: number | undefined]>(logFault)
  readonly #retireListeners = new Listeners<[processId: number | undefined]>(logFault)
  readonly #pace = new StartPace()
  #isClosed = false

  constructor(options: AppServerStartOptions, limits: MultiplexLimits = {}) {
    const { sessionsPerProcess = DEFAULT_LIMITS.sessionsPerProcess } = limits
    this.#options = options
    this.#maxProcesses = limits.maxProcesses ?? DEFAULT_LIMITS.maxProcesses
    this.#sessionsPerProcess =
      typeof sessionsPerProcess === "number" ? () => sessionsPerProcess : sessionsPerProcess
    this.#closeTimeoutMs = limits.closeTimeoutMs ?? CHANNEL_CLOSE_TIMEOUT_MS
  }

  async open(signal: AbortSignal, purpose: ConnectionPurpose): Promise<RpcAppServerConnection> {
    // Goes round again only when the process was retired while the channel opened. A failed
    // opening is thrown, not retried.
    for (;;) {
      this.#check(signal)
      // Waits only when a new process is needed. An abort is swallowed here, and the check below
      // throws the pool's own error for it.
      if (!this.#findProcess()) await orAborted(this.#pace.whenReady(), signal).catch(() => {})
      this.#check(signal)
      // Searches again, since another caller may have started a process during the wait. Nothing
      // is awaited between this and the channel being counted, so callers that wake together see
      // each other's.
      const process = this.#findProcess() ?? this.#start()
      const connection = await this.#openOn(process, signal, purpose)
      if (connection) return connection
    }
  }

  /** For a session that runs there already, so the limit does not count. */
  async openOn(
    signal: AbortSignal,
    processId: number
  ): Promise<RpcAppServerConnection | undefined> {
    this.#check(signal)
    // A process that has not told its id yet does not match a number.
    const process = this.#active().find(({ serverProcessId }) => serverProcessId === processId)
    return process && (await this.#openOn(process, signal, "session"))
  }

  /** Somebody waits for it: however often it has ended, it starts at once. */
  startAtOnce(): void {
    this.#pace.hurry()
  }

  async close(): Promise<void> {
    // Set first, so that the exits that follow don't count as early ends in `onExit`.
    this.#isClosed = true
    await Promise.all([...this.#processes].map((process) => process.close()))
  }

  /** For a quit that can't wait. */
  killSync(): void {
    this.#isClosed = true
    for (const process of this.#processes) process.killSync()
  }

  onExit(listener: (processId: number | undefined) => void): () => void {
    return this.#exitListeners.subscribe(listener)
  }

  onRetire(listener: (processId: number | undefined) => void): () => void {
    return this.#retireListeners.subscribe(listener)
  }

  #check(signal: AbortSignal): void {
    const message = this.#isClosed
      ? "App server process is closed"
      : signal.aborted && "App server startup aborted"
    if (message) throw new AppServerConnectionError({ message })
  }

  #active(): readonly AppServerProcess[] {
    // Keeps the order of starting, by which `#findProcess` fills the oldest process first.
    return [...this.#processes].filter(({ isActive }) => isActive)
  }

  /** Fills one process before it starts another. Once all are full, the one with the fewest sessions. */
  #findProcess(): AppServerProcess | undefined {
    const active = this.#active()
    const limit = this.#sessionsPerProcess()
    // Only sessions use up room, not a catalogue. With a limit of 8 and counts of 8 and 3, the
    // second process is chosen.
    const withRoom = active.find(({ sessionCount }) => sessionCount < limit)
    if (withRoom) return withRoom
    const emptiest = active.toSorted((a, b) => a.sessionCount - b.sessionCount)[0]
    // With the default limits, four full processes with 9, 8, 8 and 10 sessions give the second;
    // three full ones give undefined, which asks for a new process.
    return this.#processes.size >= this.#maxProcesses ? emptiest : undefined
  }

  #start(): AppServerProcess {
    const startedAt = Date.now()
    const process = new AppServerProcess({
      start: this.#options,
      closeTimeoutMs: this.#closeTimeoutMs,
      onExit: (process) => {
        // Before the listeners hear of it, so that its place is free for whatever they open.
        this.#processes.delete(process)
        // Only ends that nobody asked for slow down later starts. A retired process closes by
        // itself after its last channel.
        if (!this.#isClosed && !process.isRetired) this.#pace.noteEnd(Date.now() - startedAt)
        this.#exitListeners.tell(process.serverProcessId)
      },
      onRetire: ({ serverProcessId }) => {
        this.#retireListeners.tell(serverProcessId)
      }
    })
    this.#processes.add(process)
    return process
  }

  /** Nothing when the process was retired meanwhile. */
  async #openOn(
    process: AppServerProcess,
    signal: AbortSignal,
    purpose: ConnectionPurpose
  ): Promise<RpcAppServerConnection | undefined> {
    const opening = process.open(purpose)
    // Waits for the opening or the abort, whichever comes first, and drops the error of either.
    // The signal and the second await below sort out which it was.
    await orAborted(opening, signal).catch(() => {})
    if (signal.aborted) {
      // Others may wait for the same process, so it goes on starting.
      opening.then((connection) => connection.close()).catch(() => {})
      this.#check(signal)
    }
    const connection = await opening
    if (!process.isRetired) return connection
    // Closing this channel also lets the retired process end, if it was the last one there.
    void connection.close()
    return undefined
  }
}
