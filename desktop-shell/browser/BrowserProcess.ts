import type { Protocol as DevTools } from "devtools-protocol"
import { spawn, type ChildProcess } from "node:child_process"
import type { Readable, Writable } from "node:stream"
import { ShellError } from "../ShellError.ts"
import { Protocol } from "./Protocol.ts"

/** Bridges rely on what this release of Chromium brought. */
const oldestVersion = 140

export type BrowserVersion = DevTools.Browser.GetVersionResponse

export interface BrowserExit {
  readonly code: number | null
  readonly signal: NodeJS.Signals | null
}

/** One running browser; when it has ended, another one takes its place. */
export class BrowserProcess {
  readonly executable: string
  readonly protocol: Protocol
  readonly exited: Promise<BrowserExit>
  /** Settles when the browser answers; fails with a `ShellError` when it will not do. */
  readonly version: Promise<BrowserVersion>
  #child: ChildProcess
  #lastWords = ""
  #hasSaidAll: Promise<unknown>

  /** Spawns at once, so that the browser starts while the caller does other things. */
  constructor(executable: string, args: readonly string[], crashDumps: string) {
    this.executable = executable
    this.#child = spawn(executable, args, {
      // Otherwise dumps land in the folder of the user's own browser.
      env: { ...process.env, BREAKPAD_DUMP_LOCATION: crashDumps },
      stdio: ["ignore", "ignore", "pipe", "pipe", "pipe"]
    })
    this.protocol = new Protocol(this.#child.stdio[3] as Writable, this.#child.stdio[4] as Readable)
    this.#child.stderr?.on("data", (chunk: Buffer) => {
      this.#lastWords = (this.#lastWords + chunk.toString()).slice(-2000)
    })
    this.#hasSaidAll = new Promise((resolve) => this.#child.on("close", resolve))
    this.exited = new Promise((resolve) => {
      const end = (code: number | null, signal: NodeJS.Signals | null) => {
        this.protocol.end()
        resolve({ code, signal })
      }
      this.#child.on("exit", end)
      this.#child.on("error", (error) => {
        this.#lastWords = error.message
        end(null, null)
      })
    })
    this.version = this.#checkVersion()
    // Who does not wait for it learns from the calls that fail.
    this.version.catch(() => {})
  }

  get pid(): number | undefined {
    return this.#child.pid
  }

  async #checkVersion(): Promise<BrowserVersion> {
    const version = await this.protocol.send("Browser.getVersion").catch(async () => {
      await this.#hasSaidAll
      throw this.#failure(await this.exited)
    })
    const major = Number(/\/(\d+)/.exec(version.product)?.[1])
    if (major >= oldestVersion) return version
    await this.close()
    throw new ShellError(
      "old-browser",
      `${version.product} is too old: version ${oldestVersion} or newer is needed.`
    )
  }

  async close(): Promise<void> {
    void this.protocol.send("Browser.close").catch(() => {})
    await this.exited
  }

  #failure({ code }: BrowserExit): ShellError {
    const cause = new Error(this.#lastWords)
    // It has handed its windows to the browser that runs there already.
    if (code === 0) {
      return new ShellError("profile-in-use", "Another browser is using the app's folder.", cause)
    }
    if (/Missing X server|Wayland display/.test(this.#lastWords)) {
      return new ShellError("no-display", "There is no display to show windows on.", cause)
    }
    return new ShellError("browser-failed", "The browser ended while it started.", cause)
  }
}
