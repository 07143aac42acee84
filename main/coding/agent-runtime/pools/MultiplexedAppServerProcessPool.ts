import { AppServerConnectionError } from "../connection/failures.ts"
import type { RpcAppServerConnection } from "../connection/RpcAppServerConnection.ts"
import type { AppServerStartOptions } from "../connection/startOptions.ts"
import { AppServerProcess, type ConnectionPurpose } from "./AppServerProcess.ts"

export interface MultiplexLimits {
  readonly maxProcesses?: number | undefined
  readonly sessionsPerProcess?: number | (() => number) | undefined
  /** How long closing a channel may take. */
  readonly closeTimeoutMs?: number | undefined
}

const CHANNEL_CLOSE_TIMEOUT_MS = 5000

let hasUnlimitedSessions = false

const DEFAULT_LIMITS = {
  maxProcesses: 4,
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
  readonly #exitListeners = new Set<(processId: number | undefined) => void>()
  readonly #retireListeners = new Set<(processId: number | undefined) => void>()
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
    for (;;) {
      this.#check(signal)
      const connection = await this.#openOn(this.#chooseProcess(), signal, purpose)
      if (connection) return connection
    }
  }

  /** For a session that runs there already, so the limit does not count. */
  async openOn(
    signal: AbortSignal,
    processId: number
  ): Promise<RpcAppServerConnection | undefined> {
    this.#check(signal)
    const process = this.#active().find(({ serverProcessId }) => serverProcessId === processId)
    return process && (await this.#openOn(process, signal, "session"))
  }

  async close(): Promise<void> {
    this.#isClosed = true
    await Promise.all([...this.#processes].map((process) => process.close()))
  }

  /** For a quit that can't wait. */
  killSync(): void {
    this.#isClosed = true
    for (const process of this.#processes) process.killSync()
  }

  onExit(listener: (processId: number | undefined) => void): () => void {
    this.#exitListeners.add(listener)
    return () => this.#exitListeners.delete(listener)
  }

  onRetire(listener: (processId: number | undefined) => void): () => void {
    this.#retireListeners.add(listener)
    return () => this.#retireListeners.delete(listener)
  }

  #check(signal: AbortSignal): void {
    const message = this.#isClosed
      ? "App server process is closed"
      : signal.aborted && "App server startup aborted"
    if (message) throw new AppServerConnectionError({ message })
  }

  #active(): readonly AppServerProcess[] {
    return [...this.#processes].filter(({ isActive }) => isActive)
  }

  /** Fills one process before it starts another. Once all are full, the one with the fewest sessions. */
  #chooseProcess(): AppServerProcess {
    const active = this.#active()
    const limit = this.#sessionsPerProcess()
    const withRoom = active.find(({ sessionCount }) => sessionCount < limit)
    if (withRoom) return withRoom
    const emptiest = active.toSorted((a, b) => a.sessionCount - b.sessionCount)[0]
    return emptiest && this.#processes.size >= this.#maxProcesses ? emptiest : this.#start()
  }

  #start(): AppServerProcess {
    const process = new AppServerProcess({
      start: this.#options,
      closeTimeoutMs: this.#closeTimeoutMs,
      onExit: (process) => {
        this.#processes.delete(process)
        for (const listener of this.#exitListeners) listener(process.serverProcessId)
      },
      onRetire: ({ serverProcessId }) => {
        for (const listener of this.#retireListeners) listener(serverProcessId)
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
    await settledOrAborted(opening, signal)
    if (signal.aborted) {
      // Others may wait for the same process, so it goes on starting.
      opening.then((connection) => connection.close()).catch(() => {})
      this.#check(signal)
    }
    const connection = await opening
    if (!process.isRetired) return connection
    void connection.close()
    return undefined
  }
}

const settledOrAborted = (work: Promise<unknown>, signal: AbortSignal): Promise<void> =>
  new Promise((resolve) => {
    const settle = (): void => {
      signal.removeEventListener("abort", settle)
      resolve()
    }
    signal.addEventListener("abort", settle)
    work.then(settle, settle)
  })
