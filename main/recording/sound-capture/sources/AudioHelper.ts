/*
 * Runs an outside program that captures sound, and turns its output into records and events. A
 * probe asks once what the program can do; a capture run sends sound over stdout and events, line
 * by line, over stderr, and takes another microphone over stdin. The field for the current child
 * decides whose end matters: once it is cleared or replaced, the old child's end is no longer
 * reported. Before the "started" event a failure rejects the start, after it the loss goes to the
 * listener.
 */
import { spawn, type ChildProcess } from "node:child_process"
import {
  createAudioRecordReader,
  FOLLOWS_CHOICE,
  MICROPHONE_UNAVAILABLE,
  type AudioHelperMode,
  type AudioRecord,
  type CaptureOptions,
  type HelperEvent
} from "#shared/desktop/recording/audioHelper.ts"
import type { Command } from "../../../base/app/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { createEventLineReader, parseProbeResult, type ProbeResult } from "./helperOutput.ts"
import { stopChildProcess } from "./stopChildProcess.ts"

const STOP_TIMEOUT_MS = 2000
const START_TIMEOUT_MS = 10_000
const PROBE_TIMEOUT_MS = 5000

const log = getLogger("recording")

export class AudioHelperError extends Error {
  readonly code: string | undefined

  constructor({ code, message }: Partial<HelperEvent>) {
    // Without a message the code has to do, and without either, as when the program ends
    // wordlessly, the fixed sentence.
    super(message ?? code ?? "The audio helper has ended")
    this.code = code
  }

  get isMicrophoneUnavailable(): boolean {
    return this.code === MICROPHONE_UNAVAILABLE
  }
}

export interface HelperListeners {
  readonly onRecord: (record: AudioRecord) => void
  readonly onEvent: (event: HelperEvent) => void
  /** Only when nobody has asked it to end. */
  readonly onLost: (error: Error) => void
}

/** Runs the helper program, one at a time. */
export class AudioHelper {
  readonly #command: Command
  readonly #listeners: HelperListeners
  /**
   * Holds the promise and not the answer, so callers that ask at the same time share one probe.
   */
  #capability: Promise<ProbeResult> | null = null
  #child: ChildProcess | null = null
  #rejectStart: ((error: Error) => void) | null = null
  #followsChoice = false

  constructor(command: Command, listeners: HelperListeners) {
    this.#command = command
    this.#listeners = listeners
  }

  /** Asked once, as long as the answer is good: a key press is not to wait for it. */
  async getCapability(): Promise<ProbeResult> {
    this.#capability ??= this.#probe()
    const capability = await this.#capability
    // A bad answer is forgotten, so the next call probes again.
    if (!capability.available) this.#capability = null
    return capability
  }

  /** Resolves when it listens. */
  async start(options: CaptureOptions): Promise<void> {
    // The previous child has closed before the next is spawned, so two never listen at once.
    await this.stop()
    const child = startHelper(this.#command, "capture", JSON.stringify(options))
    this.#child = child
    this.#followsChoice = false
    const { onRecord, onEvent, onLost } = this.#listeners
    const started = Promise.withResolvers<void>()
    this.#rejectStart = started.reject
    let isStarted = false
    let lastError: HelperEvent | undefined
    const end = (error: Error): void => {
      // A failed spawn, a close, a timeout and unreadable output all lead here, often two for one
      // child. The first clears the field and the rest are ignored, as is the end of a child that
      // stop() has let go.
      if (this.#child !== child) return
      this.#child = null
      if (isStarted) onLost(error)
      else started.reject(error)
    }
    const readRecords = createAudioRecordReader(onRecord)
    child.stdout.on("data", (piece: Uint8Array) => {
      // Set once kill() has sent a signal: after a broken record the place in the stream is lost,
      // and later pieces would make no sense.
      if (child.killed) return
      try {
        readRecords(piece)
      } catch (error) {
        child.kill("SIGKILL")
        end(error as Error)
      }
    })
    const readEvents = createEventLineReader((event) => {
      if (event.type === "started") {
        isStarted = true
        this.#followsChoice = event.code === FOLLOWS_CHOICE
        started.resolve()
      }
      // Kept until the child closes, to give the bare end of the process its reason.
      if (event.type === "error") lastError = event
      // Resolving only queues the code that waits for start(), so listeners hear of "started"
      // before start() returns.
      onEvent(event)
    })
    child.stderr.setEncoding("utf8").on("data", readEvents)
    child.on("error", end)
    // Unlike "exit" it never comes before the last words.
    child.on("close", () => end(new AudioHelperError(lastError ?? {})))
    const timer = setTimeout(() => {
      child.kill("SIGKILL")
      end(new AudioHelperError({ message: "The audio helper did not start in time" }))
    }, START_TIMEOUT_MS)
    try {
      await started.promise
    } finally {
      // Otherwise the timer would kill a helper that has long been running.
      clearTimeout(timer)
    }
  }

  /** False when it has to be started again for that. */
  changeMicrophone(name: string | null): boolean {
    if (!this.#child || !this.#followsChoice) return false
    // One JSON value per line: a line break inside a name is escaped, and null is sent as such.
    this.#child.stdin?.write(`${JSON.stringify(name)}\n`)
    return true
  }

  /** Also one that is just starting. What it has heard until now still arrives. */
  async stop(): Promise<void> {
    const child = this.#child
    if (!child) return
    // Cleared before the child ends, so that its close isn't reported as a loss.
    this.#child = null
    // Ends a start that still waits; if that has already settled, this does nothing.
    this.#rejectStart?.(new AudioHelperError({ message: "Stopped" }))
    // Registered before the child is told to stop, since a close in the meantime would be missed
    // and waited for without end.
    const closed = new Promise((resolve) => child.once("close", resolve))
    await stopChildProcess(child, { timeoutMs: STOP_TIMEOUT_MS })
    await closed
  }

  async #probe(): Promise<ProbeResult> {
    const child = startHelper(this.#command, "probe")
    const timer = setTimeout(() => child.kill("SIGKILL"), PROBE_TIMEOUT_MS)
    let output = ""
    child.stdout.setEncoding("utf8").on("data", (piece: string) => void (output += piece))
    // Nobody reads this, but a full pipe would block the child.
    child.stderr.resume()
    // A failed spawn resolves to its error and a close to null. A probe killed after five seconds
    // also closes, and what it wrote until then is parsed.
    const error = await new Promise<Error | null>((resolve) => {
      child.on("error", resolve)
      child.on("close", () => resolve(null))
    })
    clearTimeout(timer)
    if (!error) return parseProbeResult(output)
    log.warn("[audio-streams] The audio helper could not be run", { error })
    return { available: false, error: error.message }
  }
}

/**
 * The mode follows the command's own arguments, and the options come last, such as "capture" and
 * then one JSON text.
 */
export function startHelper({ program, args }: Command, mode: AudioHelperMode, ...rest: string[]) {
  const child = spawn(program, [...args, mode, ...rest], {
    // What the app itself was started with is not meant for its helpers.
    env: { ...process.env, NODE_OPTIONS: "" },
    stdio: ["pipe", "pipe", "pipe"],
    windowsHide: true
  })
  // It may end before its input does.
  child.stdin.on("error", () => {})
  return child
}
