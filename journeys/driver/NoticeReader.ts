import { spawn, spawnSync, type ChildProcess } from "node:child_process"
import { once } from "node:events"
import { existsSync, readFileSync } from "node:fs"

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
    this.#process.stdin?.end(readSettings())
  }

  /** How many are on the screen. */
  count(): number {
    return Number(this.#control("count", "displayed"))
  }

  /** Clicks the newest. */
  click(): void {
    this.#control("action")
  }

  /** What stood on those that have gone, as it was drawn; the last one first. */
  textsBefore(): readonly string[] {
    const history = JSON.parse(this.#control("history")) as {
      readonly data: readonly (readonly { readonly message: { readonly data: string } }[])[]
    }
    return history.data.flat().map(({ message }) => message.data)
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

/** The ones that people have who never changed any. */
const systemSettings = "/etc/xdg/dunst/dunstrc"

function readSettings(): string {
  const settings = existsSync(systemSettings) ? readFileSync(systemSettings, "utf8") : ""
  // On a busy machine a notification would be gone before the test has seen it.
  return settings
    ? settings.replaceAll(/^\s*timeout = .*$/gm, "timeout = 0")
    : "[urgency_normal]\ntimeout = 0\n"
}
