import { spawn } from "node:child_process"
import { setTimeout as wait } from "node:timers/promises"
import { PreventableEvent, type Emitter } from "../Emitter.ts"
import type { AppEvents } from "../interface/App.ts"
import type { AppWindow } from "../interface/AppWindow.ts"
import type { Preventable } from "../interface/Events.ts"
import { ownCommand } from "./ownCommand.ts"

/** What has to end before the process does. */
export interface EndingParts {
  readonly events: Emitter<AppEvents>
  readonly windows: () => readonly AppWindow[]
  /** Each window hears it. Whoever has something to save prevents it, and quits the app when that is done. */
  readonly tellSessionEnd: (event: Preventable) => void
  readonly closeBrowser: () => Promise<void>
  /** Who starts the app from now on waits for its end. */
  readonly leaveLockNext: () => void
  readonly releaseLock: () => void
}

/** A browser that does not end now does so when it notices that we have gone. */
const browserLimitMs = 5000
/** Systems that log off wait little longer. */
const sessionEndLimitMs = 30_000

/** The ways in which the app ends, each once. */
export class Ending {
  #parts: EndingParts
  #phase: "running" | "quitting" | "exiting" = "running"
  #isSessionEnding = false
  #argsOfNextStart: readonly string[] | null = null

  constructor(parts: EndingParts) {
    this.#parts = parts
  }

  /** Who sends a signal waits for no answer, so nobody is asked. But somebody may have to save something first. */
  followSignals(): void {
    process.on("SIGINT", () => this.#finish())
    for (const signal of ["SIGTERM", "SIGHUP"]) process.on(signal, () => this.#endSession())
  }

  async quit(): Promise<void> {
    if (this.#phase !== "running") return
    this.#phase = "quitting"
    let isAllowed = false
    try {
      isAllowed = await this.#ask()
    } finally {
      if (!isAllowed && this.#phase === "quitting") this.#phase = "running"
    }
    if (isAllowed) this.#finish()
  }

  relaunch(args: readonly string[] = []): void {
    this.#argsOfNextStart = args
  }

  async exit(code: number): Promise<void> {
    if (this.#phase === "exiting") return
    this.#phase = "exiting"
    this.#parts.leaveLockNext()
    const isClosed = this.#parts.closeBrowser().catch(() => {})
    await Promise.race([isClosed, wait(browserLimitMs)])
    this.#parts.releaseLock()
    if (this.#argsOfNextStart) startAgain(this.#argsOfNextStart)
    process.exit(code)
  }

  /** A second signal is in earnest. */
  #endSession(): void {
    if (!this.#isSessionEnding) {
      this.#isSessionEnding = true
      const event = new PreventableEvent()
      this.#parts.tellSessionEnd(event)
      if (event.defaultPrevented) {
        setTimeout(() => this.#finish(), sessionEndLimitMs)
        return
      }
    }
    this.#finish()
  }

  async #ask(): Promise<boolean> {
    const event = new PreventableEvent()
    this.#parts.events.emit("before-quit", event)
    if (event.defaultPrevented) return false
    // Copied, since a window leaves the list when it closes.
    const windows = [...this.#parts.windows()]
    for (const window of windows) {
      if (!window.isDestroyed() && !(await closeWindow(window))) return false
    }
    return true
  }

  #finish(): void {
    if (this.#phase === "exiting") return
    this.#phase = "quitting"
    try {
      this.#parts.events.emit("will-quit")
    } finally {
      void this.exit(0)
    }
  }
}

/** False when a listener keeps the window open. */
function closeWindow(window: AppWindow): Promise<boolean> {
  return new Promise((resolve) => {
    window.once("closed", () => resolve(true))
    // The last to listen knows what the others have decided.
    window.once("close", (event) => {
      if (event.defaultPrevented) resolve(false)
    })
    window.close()
  })
}

function startAgain(args: readonly string[]): void {
  const [program, ...ownArgs] = ownCommand()
  spawn(program, [...ownArgs, ...args], { detached: true, stdio: "inherit" }).unref()
}
