import { spawn, type ChildProcess } from "node:child_process"
import { taskkillArguments } from "./taskkillArguments.ts"

type EndSignal = "SIGTERM" | "SIGKILL"

const CHECK_INTERVAL_MS = 20

/**
 * A child with everything that it has started. Outside Windows the child leads a process group, which
 * its descendants belong to.
 */
export class ProcessTree {
  readonly #child: ChildProcess
  readonly #platform: NodeJS.Platform
  /** The system may give the group's id to somebody else afterwards. */
  #isGone = false

  constructor(child: ChildProcess, platform: NodeJS.Platform = process.platform) {
    this.#child = child
    this.#platform = platform
  }

  signal(signal: EndSignal): void {
    const { pid } = this.#child
    if (pid === undefined || this.#isGone) return
    if (this.#platform === "win32") {
      const signalChild = () => this.#signalChild(signal)
      spawn("taskkill.exe", taskkillArguments([pid], signal === "SIGKILL"), {
        detached: true,
        stdio: "ignore",
        windowsHide: true
      })
        .on("error", signalChild)
        .unref()
      return
    }
    try {
      process.kill(-pid, signal)
    } catch {
      this.#signalChild(signal)
    }
  }

  /** On Windows the child alone counts. */
  isAlive(): boolean {
    const { pid } = this.#child
    if (pid === undefined || this.#isGone) return false
    if (this.#platform === "win32") return !this.#hasExited()
    try {
      process.kill(-pid, 0)
      return true
    } catch {
      this.#isGone = this.#hasExited()
      return false
    }
  }

  /** Whether the child and all that it has started ended in time. */
  waitForEnd(timeoutMs: number): Promise<boolean> {
    return new Promise((resolve) => {
      const settle = (hasEnded: boolean): void => {
        clearInterval(interval)
        clearTimeout(timeout)
        this.#child.off("exit", check)
        resolve(hasEnded)
      }
      const check = (): void => {
        if (this.#hasExited() && !this.isAlive()) settle(true)
      }
      const interval = setInterval(check, CHECK_INTERVAL_MS)
      const timeout = setTimeout(() => settle(false), timeoutMs)
      this.#child.on("exit", check)
      check()
    })
  }

  /** True also for a child that never started. */
  #hasExited(): boolean {
    const { exitCode, pid, signalCode } = this.#child
    return pid === undefined || exitCode !== null || signalCode !== null
  }

  #signalChild(signal: EndSignal): void {
    if (!this.#hasExited()) this.#child.kill(signal)
  }
}
