import { spawn, spawnSync, type ChildProcess } from "node:child_process"
import { once } from "node:events"

/** A real desktop's notifications, and a user who clicks one. */
export class NoticeReader {
  static readonly isAvailable = spawnSync("dunst", ["--version"]).error === undefined
  readonly #environment: NodeJS.ProcessEnv
  readonly #process: ChildProcess

  constructor(environment: NodeJS.ProcessEnv) {
    this.#environment = environment
    this.#process = spawn("dunst", ["-config", "-"], {
      env: environment,
      stdio: ["pipe", "ignore", "ignore"]
    })
    // On a busy machine a notification would be gone before the test has seen it.
    this.#process.stdin?.end("[urgency_normal]\n\ttimeout = 0\n")
  }

  /** How many are on the screen. */
  count(): number {
    return Number(this.#control("count", "displayed"))
  }

  /** Clicks the newest. */
  click(): void {
    this.#control("action")
  }

  async close(): Promise<void> {
    const ended = once(this.#process, "exit")
    this.#process.kill()
    await ended
  }

  #control(...args: readonly string[]): string {
    return spawnSync("dunstctl", args, { env: this.#environment, encoding: "utf8" }).stdout
  }
}
