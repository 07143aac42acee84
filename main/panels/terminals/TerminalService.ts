import { stat } from "node:fs/promises"
import { homedir } from "node:os"
import {
  TerminalError,
  type PrefillRejection,
  type TerminalOutputEvent,
  type TerminalReplay
} from "#shared/desktop/modules/index.ts"
import { readTerminalResponses } from "#shared/desktop/terminal/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import type { Environment } from "../../work/login-shell/index.ts"
import { keepOutput, replayChunks } from "./output/keptOutput.ts"
import { preparePrefill } from "./prefill/preparePrefill.ts"
import { killDescendantProcesses } from "./processes/killDescendantProcesses.ts"
import { openPty, resolveNodePtyVersion, type OpenPty, type Pty, type PtyStart } from "./pty.ts"
import { chooseShell } from "./shells/chooseShell.ts"
import { makeTerminalEntry, type TerminalEntry } from "./TerminalEntry.ts"
import { terminalEnvironment } from "./terminalEnvironment.ts"

export interface TerminalServiceOptions {
  /** Where new shells begin. Fails while there is no such folder. */
  readonly cwd: () => Promise<string>
  readonly environment: () => Promise<Environment>
  /** The shell of the settings; empty for the user's own. */
  readonly chosenShell?: () => string
  readonly openPty?: OpenPty
}

export interface OpenTerminal {
  readonly instanceId: string
  readonly cols: number
  readonly rows: number
  readonly shell?: string | undefined
  readonly prefill?: string | undefined
  /** Somebody has opened a closed one again. */
  readonly again?: boolean | undefined
}

type RejectionListener = (rejection: PrefillRejection) => void
export type OutputListener = (instanceId: string, event: TerminalOutputEvent) => void

/** Nobody may be there to answer. */
const MAX_HOLD_MS = 1000
const MAX_PENDING_REQUESTS = 100

/** Long enough for a program to draw itself in between. */
const REDRAW_MS = 100
/** From the friendly signal to the other one. */
const KILL_DELAY_MS = 2000

/** Nobody types or reads that much at once. */
const FLOOD_CHARS = 2048
/** A message costs its pane as much as some thousand characters. */
const GATHERED_CHARS = 32 * 1024
const GATHER_MS = 4

const logger = getLogger("Terminals")

/** The shells of one session. They outlive the pages that show them. */
export class TerminalService {
  readonly #options: Required<TerminalServiceOptions>
  readonly #entries = new Map<string, TerminalEntry>()
  /** Two panes may ask at once. */
  readonly #starting = new Map<string, Promise<TerminalEntry>>()
  /** A pane that comes late must not start them again. */
  readonly #closed = new Set<string>()
  readonly #listeners = new Map<string, Listeners<Parameters<OutputListener>>>()
  readonly #rejectionListeners = new Map<string, RejectionListener>()

  constructor(options: TerminalServiceOptions) {
    this.#options = { chosenShell: () => "", openPty, ...options }
  }

  /** Starts a shell, or brings back the one that runs. */
  async open(request: OpenTerminal): Promise<TerminalReplay> {
    const { instanceId, cols, rows, again = false } = request
    const known = this.#entries.get(instanceId)
    if (known) {
      this.keepOpen(instanceId)
      const replay = this.replay(known)
      if (known.status === "running") this.#fit(known, cols, rows)
      return replay
    }
    if (again) this.#closed.delete(instanceId)
    if (this.#closed.has(instanceId)) throw new TerminalError({ code: "not_running" })
    const start = this.#starting.get(instanceId) ?? this.#start(request)
    this.#starting.set(instanceId, start)
    try {
      return this.replay(await start)
    } finally {
      this.#starting.delete(instanceId)
    }
  }

  running(instanceId: string): TerminalEntry {
    const entry = this.#entries.get(instanceId)
    if (entry?.status !== "running") throw new TerminalError({ code: "not_running" })
    return entry
  }

  replay(entry: TerminalEntry): TerminalReplay {
    const { cwd, missingFolder, nextSeq, pendingPrefillRejection: prefillRejected } = entry
    entry.pendingPrefillRejection = null
    return {
      chunks: replayChunks(entry),
      cwd,
      ...(missingFolder !== undefined && { missingFolder }),
      nextSeq,
      pendingResponseRequests: [...entry.pendingResponseRequests],
      ...(prefillRejected && { prefillRejected }),
      running: entry.status === "running"
    }
  }

  /** "response" is what the emulator answers by itself; all else has been typed or pasted. */
  write(instanceId: string, data: string, kind: "input" | "response"): void {
    const entry = this.running(instanceId)
    if (kind === "input") {
      entry.prefill?.cancel()
      entry.prefill = null
      this.#input(entry, data)
      return
    }
    entry.pty.write(data)
    const { pendingResponseRequests: pending } = entry
    for (const response of readTerminalResponses(data)) {
      const place = pending.indexOf(response)
      if (place !== -1) pending.splice(place, 1)
    }
    if (pending.length === 0) this.#releaseInput(entry)
  }

  resize(instanceId: string, cols: number, rows: number): void {
    const entry = this.running(instanceId)
    clearTimeout(entry.redrawTimer)
    setSize(entry, cols, rows)
  }

  /** The pane shows all output up to here. */
  drawn(instanceId: string, seq: number): void {
    this.#entries.get(instanceId)?.window.drawn(seq)
  }

  /** Gives the function that ends it. */
  onOutput(listener: OutputListener, instanceId: string): () => void {
    const listeners = this.#listeners.get(instanceId) ?? new Listeners()
    this.#listeners.set(instanceId, listeners)
    const stop = listeners.subscribe(listener)
    const entry = this.#entries.get(instanceId)
    if (entry) entry.window.isFollowed = true
    return () => {
      stop()
      if (listeners.size > 0 || this.#listeners.get(instanceId) !== listeners) return
      this.#listeners.delete(instanceId)
      this.#entries.get(instanceId)?.window.release()
    }
  }

  /** Hears of commands that do not get to their prompt. One that nobody hears of waits for the replay. */
  onPrefillRejected(listener: RejectionListener, instanceId: string): () => void {
    this.#rejectionListeners.set(instanceId, listener)
    return () => {
      if (this.#rejectionListeners.get(instanceId) !== listener) return
      this.#rejectionListeners.delete(instanceId)
    }
  }

  /** What the agent may know of the open ones. */
  describe(instanceIds: readonly string[]) {
    const known = instanceIds.flatMap((id) => this.#entries.get(id) ?? [])
    return new Map(
      known.map(({ instanceId, cwd, status }) => [
        instanceId,
        { cwd, running: status === "running" }
      ])
    )
  }

  /** What the shell of an entry has printed. */
  onData(entry: TerminalEntry, data: string): void {
    const { pendingResponseRequests: pending } = entry
    const requests = entry.responseRequestTracker.read(data)
    pending.push(...requests.slice(-MAX_PENDING_REQUESTS))
    pending.splice(0, pending.length - MAX_PENDING_REQUESTS)
    entry.prefill?.readOutput(data)
    entry.shellIntegration.read(data)
    entry.cwd = entry.shellIntegration.cwd ?? entry.cwd
    entry.prefill?.afterOutput()
    this.#emit(entry, data, false)
  }

  /** Ends a shell unless its tab comes back in time. One that has ended already goes at once. */
  async closeAfter(instanceId: string, delayMs: number): Promise<void> {
    const entry = this.#entries.get(instanceId)
    if (entry?.status !== "running" || delayMs <= 0) return this.close(instanceId)
    clearTimeout(entry.closeTimer)
    entry.closeTimer = setTimeout(() => {
      this.close(instanceId).catch((error: unknown) =>
        logger.warn("A closed terminal did not end", { error })
      )
    }, delayMs)
    return undefined
  }

  keepOpen(instanceId: string): void {
    clearTimeout(this.#entries.get(instanceId)?.closeTimer)
  }

  /** Ends a shell and all that it has started. */
  async close(instanceId: string): Promise<void> {
    this.#closed.add(instanceId)
    await this.#starting.get(instanceId)?.catch(() => {})
    const entry = this.#entries.get(instanceId)
    if (!entry) return
    this.#entries.delete(instanceId)
    this.#rest(entry)
    if (entry.status === "exited") return
    const failures = killDescendantProcesses(entry.pty.pid)
    endShell(entry)
    if (failures.length > 0) {
      throw new AggregateError(failures, "Some programs of a terminal did not end")
    }
  }

  async closeAll(): Promise<void> {
    const ids = new Set([...this.#starting.keys(), ...this.#entries.keys()])
    const outcomes = await Promise.allSettled([...ids].map((id) => this.close(id)))
    const failures = outcomes.flatMap((outcome) =>
      outcome.status === "rejected" ? [outcome.reason as unknown] : []
    )
    if (failures.length > 0) throw new AggregateError(failures, "Failed to close terminals")
    this.#closed.clear()
  }

  async #start(request: OpenTerminal): Promise<TerminalEntry> {
    const { instanceId, cols, rows, shell, prefill: command } = request
    const environment = await this.#options.environment()
    const wanted = await this.#options.cwd().catch(() => {
      throw new TerminalError({ code: "session_unavailable" })
    })
    const cwd = (await isFolder(wanted)) ? wanted : homedir()
    const program = await chooseShell(shell || this.#options.chosenShell(), environment)
    const prefill = command ? await preparePrefill(command, program) : null
    const pty = await this.#openPty({
      shell: program,
      // On a Mac, terminals start login shells.
      args: [...(process.platform === "darwin" ? ["-l"] : []), ...(prefill?.args ?? [])],
      cwd,
      env: terminalEnvironment(environment),
      cols: Math.max(1, cols),
      rows: Math.max(1, rows)
    })
    const missingFolder = cwd === wanted ? undefined : wanted
    const entry = makeTerminalEntry({ instanceId, pty, cwd, missingFolder })
    this.#entries.set(instanceId, entry)
    entry.window.isFollowed = this.#listeners.has(instanceId)
    this.#follow(entry)
    entry.prefill =
      prefill?.start({
        type: (keys) => this.#input(entry, keys),
        onRejected: (rejection) => this.#reject(entry, rejection)
      }) ?? null
    return entry
  }

  async #openPty(start: PtyStart): Promise<Pty> {
    try {
      return await this.#options.openPty(start)
    } catch (error) {
      logger.warn("A terminal did not open", { error, library: resolveNodePtyVersion() })
      throw new TerminalError({ code: "start_failed" })
    }
  }

  /** A shell prints in small pieces. What comes in one turn of the event loop goes on as one, and a flood in larger ones. */
  #follow(entry: TerminalEntry): void {
    let gathered = ""
    let isFlood = false
    const flush = (): void => {
      const data = gathered
      gathered = ""
      isFlood = data.length >= FLOOD_CHARS
      if (data !== "") this.onData(entry, data)
    }
    entry.pty.onData((piece) => {
      if (gathered === "") {
        if (isFlood) setTimeout(flush, GATHER_MS)
        else setImmediate(flush)
      }
      gathered += piece
      entry.window.arrive(piece.length)
      if (gathered.length >= GATHERED_CHARS) flush()
    })
    entry.pty.onExit(() => {
      flush()
      entry.status = "exited"
      this.#rest(entry)
      this.#emit(entry, "", true)
    })
  }

  #emit(entry: TerminalEntry, data: string, exited: boolean): void {
    const { instanceId } = entry
    const event = { data, exited, seq: entry.nextSeq++ }
    keepOutput(entry, event)
    this.#listeners.get(instanceId)?.tell(instanceId, event)
    entry.window.sent(event.seq, data.length)
  }

  /** Holds what is typed while the shell reads an answer of the emulator. */
  #input(entry: TerminalEntry, data: string): void {
    if (entry.pendingResponseRequests.length === 0) {
      entry.pty.write(data)
      return
    }
    entry.pendingInput.push(data)
    entry.holdTimer ??= setTimeout(() => {
      entry.pendingResponseRequests.length = 0
      this.#releaseInput(entry)
    }, MAX_HOLD_MS)
  }

  #releaseInput(entry: TerminalEntry): void {
    clearTimeout(entry.holdTimer)
    entry.holdTimer = undefined
    for (const data of entry.pendingInput.splice(0)) entry.pty.write(data)
  }

  /** Another size makes a program draw its screen again, which may be lost. */
  #fit(entry: TerminalEntry, cols: number, rows: number): void {
    const { pty, hasLostOutput, instanceId } = entry
    const isSame = pty.cols === cols && pty.rows === rows
    if (!isSame) this.resize(instanceId, cols, rows)
    else if (hasLostOutput) {
      this.resize(instanceId, cols, rows > 1 ? rows - 1 : rows + 1)
      entry.redrawTimer = setTimeout(() => setSize(entry, cols, rows), REDRAW_MS)
    }
  }

  #reject(entry: TerminalEntry, rejection: PrefillRejection): void {
    const tell = this.#rejectionListeners.get(entry.instanceId)
    if (tell) tell(rejection)
    else entry.pendingPrefillRejection = rejection
  }

  #rest(entry: TerminalEntry): void {
    clearTimeout(entry.holdTimer)
    clearTimeout(entry.redrawTimer)
    clearTimeout(entry.closeTimer)
    entry.prefill?.cancel()
    entry.prefill = null
  }
}

const isFolder = (path: string): Promise<boolean> =>
  stat(path).then(
    (found) => found.isDirectory(),
    () => false
  )

function setSize({ pty }: TerminalEntry, cols: number, rows: number): void {
  if (cols <= 0 || rows <= 0) return
  try {
    pty.resize(cols, rows)
  } catch {
    // The shell is ending, and we hear of it in a moment.
  }
}

/** Politely at first: shells write their history. */
function endShell({ pty }: TerminalEntry): void {
  if (process.platform === "win32") {
    pty.kill()
    return
  }
  const timer = setTimeout(() => pty.kill("SIGKILL"), KILL_DELAY_MS).unref()
  pty.onExit(() => clearTimeout(timer))
  pty.resume()
  pty.kill("SIGHUP")
}
