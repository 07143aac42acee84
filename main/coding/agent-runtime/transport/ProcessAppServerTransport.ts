import { spawn, type ChildProcess } from "node:child_process"
import { AppServerEnded } from "./AppServerEnded.ts"
import type {
  AppServerTransport,
  AppServerTransportListener,
  JsonRpcMessage
} from "./AppServerTransport.ts"
import { endGroupWithApp } from "./endGroupWithApp.ts"
import { ErrorStreamTail } from "./ErrorStreamTail.ts"
import { LineReader } from "./LineReader.ts"
import { registerAppServer } from "./liveAppServers.ts"
import { ProcessTree } from "./ProcessTree.ts"
import type { RuntimeCommand } from "./readRuntimeCommand.ts"
import { SilenceWatch } from "./SilenceWatch.ts"

export interface ProcessTransportOptions {
  readonly command: RuntimeCommand
  /** How long closing waits for the runtime, before and after it is killed. */
  readonly closeTimeoutMs?: number | undefined
}

const CLOSE_TIMEOUT_MS = 2500
/** Six of them without a sign of life, and the runtime counts as hung. */
const SILENCE_TICK_MS = 10_000
/** After its end a process may still have said something. Whoever it started may keep its streams open. */
const LAST_WORDS_MS = 250

/** One runtime process. Its messages are lines of JSON on its standard streams. */
export class ProcessAppServerTransport implements AppServerTransport {
  /** It has no streams when the system had no file handles left for it. */
  readonly #child: ChildProcess
  readonly #tree: ProcessTree
  readonly #errors = new ErrorStreamTail()
  readonly #silence: SilenceWatch
  readonly #closeTimeoutMs: number
  #listener: AppServerTransportListener | null = null
  #isClosed = false
  /** Why nothing gets through any more. */
  #end: AppServerEnded | null = null
  #hasToldEnd = false

  constructor({ command, closeTimeoutMs = CLOSE_TIMEOUT_MS }: ProcessTransportOptions) {
    this.#closeTimeoutMs = closeTimeoutMs
    this.#child = spawn(command.program, command.args, {
      cwd: command.cwd,
      env: command.env,
      detached: process.platform !== "win32",
      windowsHide: true
    })
    this.#tree = new ProcessTree(this.#child)
    this.#silence = new SilenceWatch(
      (probe) => this.#write(probe),
      () => this.#finish(new AppServerEnded("silent", "App server no longer answers")),
      SILENCE_TICK_MS
    )
    registerAppServer(this.#child)
    this.#watchGroup()
    this.#follow()
  }

  listen(listener: AppServerTransportListener): void {
    this.#listener = listener
  }

  send(message: JsonRpcMessage): void {
    if (!this.isOpen()) throw this.#end ?? new Error("App server process is closed")
    this.#write(message)
    this.#silence.noteSent(message)
  }

  stderr(): string {
    return this.#errors.read()
  }

  isOpen(): boolean {
    return !this.#isClosed && !this.#end
  }

  async close(): Promise<void> {
    if (!this.#isClosed) {
      this.#isClosed = true
      this.#child.stdin?.end()
      this.#tree.signal("SIGTERM")
    }
    if (await this.#tree.waitForEnd(this.#closeTimeoutMs)) return
    this.#tree.signal("SIGKILL")
    await this.#tree.waitForEnd(this.#closeTimeoutMs)
  }

  killSync(): void {
    if (this.#isClosed) return
    this.#isClosed = true
    if (process.platform === "win32") {
      if (this.#tree.isAlive()) this.#tree.signal("SIGKILL")
      return
    }
    this.#tree.signal("SIGTERM")
    const kill = (): void => {
      if (this.#tree.isAlive()) this.#tree.signal("SIGKILL")
    }
    setTimeout(kill, this.#closeTimeoutMs).unref()
  }

  #write(message: JsonRpcMessage): void {
    this.#child.stdin?.write(`${JSON.stringify(message)}\n`)
  }

  #follow(): void {
    const lines = new LineReader((line) => this.#receive(line))
    this.#child.stdout?.on("data", (chunk: Buffer) => {
      if (this.#hasToldEnd || lines.read(chunk)) return
      this.#finish(new AppServerEnded("broken_message", "App server wrote a message without end"))
    })
    this.#child.stderr?.on("data", (chunk: Buffer) => this.#errors.write(chunk))
    // Its exit says more, and comes in a moment, unless it has only closed its input.
    this.#child.stdin?.on("error", () =>
      this.#endSoon(new AppServerEnded("deaf", "App server no longer listens"))
    )
    this.#child
      .on("error", (cause) =>
        this.#finish(new AppServerEnded("not_started", "App server did not start", { cause }))
      )
      .on("exit", (code, signal) => {
        const end = signal
          ? new AppServerEnded("ended_by_signal", `App server was ended by ${signal}`)
          : new AppServerEnded("exited", `App server exited with code ${code}`)
        this.#endSoon(end)
      })
      .on("close", () => this.#tellEnd())
  }

  #receive(line: string): void {
    // What stands behind a broken message can't be trusted.
    if (this.#hasToldEnd) return
    // Something within the runtime may print to the wrong stream. That is no message.
    if (!line.startsWith("{")) {
      if (line !== "") this.#errors.write(Buffer.from(`${line}\n`))
      return
    }
    const message = parseMessage(line)
    if (message) {
      this.#silence.noteReceived(message)
      this.#listener?.onMessage(message)
    } else {
      this.#finish(new AppServerEnded("broken_message", "App server wrote a broken message"))
    }
  }

  /** The last reason counts. */
  #endSoon(reason: AppServerEnded): void {
    // On a busy machine the time can pass before the words are read that have come: they go first.
    if (!this.#end) setTimeout(() => setImmediate(() => this.#tellEnd()), LAST_WORDS_MS).unref()
    this.#end = reason
  }

  #finish(reason: AppServerEnded): void {
    this.#end ??= reason
    this.#tellEnd()
  }

  #tellEnd(): void {
    if (!this.#end || this.#hasToldEnd) return
    this.#hasToldEnd = true
    this.#silence.stop()
    this.#listener?.onEnd(this.#end)
  }

  /** For as long as anybody of the group is there. */
  #watchGroup(): void {
    const { pid } = this.#child
    if (pid === undefined || process.platform === "win32") return
    const callOff = endGroupWithApp(pid)
    const callOffOnceGone = (): void => {
      if (this.#tree.isAlive()) setTimeout(callOffOnceGone, 1000).unref()
      else callOff()
    }
    this.#child.once("exit", callOffOnceGone)
  }
}

/** Null for a damaged line. The parser's own words would quote it, secrets included. */
function parseMessage(line: string): JsonRpcMessage | null {
  try {
    return JSON.parse(line) as JsonRpcMessage
  } catch {
    return null
  }
}
