import { fork, type ChildProcess } from "node:child_process"
import { once } from "node:events"
import { mkdtempSync, rmSync } from "node:fs"
import { createServer, type AddressInfo } from "node:net"
import { tmpdir } from "node:os"
import { join } from "node:path"
import type { EnvelopeItem } from "../../stand-ins/reporter/readEnvelope.ts"
import type { ReporterFault, ReporterRequest } from "../../stand-ins/reporter/start.ts"
import { standIn } from "./standIn.ts"
import { until } from "./until.ts"

/** The reporter beside an app, which tells what has arrived. */
export class ReporterService {
  readonly #folder = mkdtempSync(join(tmpdir(), "reporter-"))
  /** All that anybody has asked for so far. */
  readonly heard: EnvelopeItem[] = []
  #process: ChildProcess | null = null
  /**
   * 0 lets the system choose at the first start. The port it gives is kept, so the address is of
   * use only after that.
   */
  #port = 0

  static async start(): Promise<ReporterService> {
    const reporter = new ReporterService()
    await reporter.comeBack()
    return reporter
  }

  /** Leads an app that starts with it to this reporter. */
  get environment(): NodeJS.ProcessEnv {
    return { OSKA_REPORTER_ADDRESS: `http://key@127.0.0.1:${this.#port}/1` }
  }

  async comeBack(): Promise<void> {
    const socket = createServer().listen(this.#port, "127.0.0.1")
    await once(socket, "listening")
    this.#port = (socket.address() as AddressInfo).port
    this.#process = fork(standIn("reporter"), [join(this.#folder, "reports.jsonl")], {
      env: { ...process.env, OSKA_REPORTER_KEY: "key" },
      execArgv: []
    })
    // The child gets the listening socket itself; this process closes its own copy once that is
    // sent.
    this.#process.send("listen" satisfies ReporterRequest, socket, () => socket.close())
  }

  async goAway(): Promise<void> {
    const running = this.#process
    this.#process = null
    // `kill` gives false for a process that is already gone, whose exit would be waited for in
    // vain.
    if (running?.kill()) await once(running, "exit")
  }

  async disturb(fault: ReporterFault): Promise<void> {
    await this.#ask({ fault })
  }

  /** Since the last question. */
  async arrived(): Promise<readonly EnvelopeItem[]> {
    const items = (await this.#ask("tell what arrived")) as readonly EnvelopeItem[]
    this.heard.push(...items)
    return items
  }

  /** Waits until each of these words has arrived. */
  async hasHeard(...words: readonly string[]): Promise<void> {
    await until(async () => {
      await this.arrived()
      const told = JSON.stringify(this.heard)
      const missing = words.filter((word) => !told.includes(word))
      if (missing.length > 0) throw new Error(`The reporter has not heard of ${missing.join(", ")}`)
    })
  }

  async remove(): Promise<void> {
    await this.goAway()
    rmSync(this.#folder, { recursive: true })
  }

  async #ask(request: ReporterRequest): Promise<unknown> {
    // Listens before asking, so that a quick answer is not missed. Answers do not name their
    // question: ask one at a time, and only while the process runs.
    const answer = once(this.#process!, "message")
    this.#process!.send(request)
    return (await answer)[0] as unknown
  }
}
