import { spawn, type ChildProcess } from "node:child_process"
import { constants } from "node:os"
import { Emitter } from "../Emitter.ts"
import type { Helper, HelperEvents, HelperOptions } from "../interface/System.ts"
import type { FromHelper } from "./parentPort.ts"
import { watchOver } from "./watchOver.ts"

const preload = `data:text/javascript,${encodeURIComponent(`(${String(watchOver)})()`)}`

// A busy helper would notice the end of the app too late.
const running = new Map<ChildProcess, string>()
process.on("exit", () => {
  for (const child of running.keys()) child.kill()
})

/** Those that run, by their process ids. */
export function listHelpers(): readonly (readonly [pid: number, name: string])[] {
  return Array.from(running).flatMap(([{ pid }, name]) => (pid === undefined ? [] : [[pid, name]]))
}

/** Runs a script that talks to us through its `parentPort()`. */
export function startHelper(script: string, options: HelperOptions): Helper {
  return new HelperProcess(script, options)
}

class HelperProcess extends Emitter<HelperEvents> implements Helper {
  #child: ChildProcess

  constructor(script: string, { name, env = process.env, args = [] }: HelperOptions) {
    super()
    // An emitter throws when nobody listens to "error"; a dead helper must not end the app.
    this.on("error", () => {})
    this.#child = spawn(
      process.execPath,
      [`--title=${name}`, "--import", preload, script, ...args],
      {
        env,
        serialization: "advanced",
        stdio: ["ignore", "inherit", "inherit", "ipc"],
        windowsHide: true
      }
    )
    running.set(this.#child, name)
    this.#child.on("spawn", () => this.emit("spawn"))
    this.#child.on("message", (message) => this.#receive(message as FromHelper))
    this.#child.on("error", ({ name }) => this.emit("error", { type: name, location: null }))
    // Unlike "exit" it never comes before the last message.
    this.#child.on("close", (code, signal) => {
      running.delete(this.#child)
      if (signal && !this.#child.killed) this.emit("error", { type: signal, location: null })
      this.emit("exit", signal ? 128 + constants.signals[signal] : (code ?? 0))
    })
  }

  get pid(): number | undefined {
    return this.#child.pid
  }

  post(message: unknown): void {
    // The callback takes the error when the process has gone: its exit tells enough.
    this.#child.send(message as object, () => {})
  }

  kill(): boolean {
    return this.#child.kill()
  }

  #receive([kind, content]: FromHelper): void {
    if (kind === "error") this.emit("error", content)
    if (kind === "message") this.emit("message", content)
  }
}
