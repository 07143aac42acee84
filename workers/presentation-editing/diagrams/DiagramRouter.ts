import { withTimeout } from "#shared/helpers/values/withTimeout.ts"
import type {
  RouteRequest,
  RouteResponse,
  RouterMessage,
  RouterQuestion,
  RouterWorker
} from "../../diagram-router/RouteRequest.ts"
import type { FindRoutes } from "./planDiagrams.ts"

/** Large diagrams take some tenths of a second, so one that says nothing for this long hangs. */
const HANGS_AFTER_MS = 2000
/** Nobody waits longer for an edit: its lines then follow in a plainer way. */
const EDIT_WAITS_MS = 1000

/** The worker that leads a diagram's lines around its boxes. One that is lost is replaced when the next drag needs it. */
export class DiagramRouter {
  readonly #start: (() => RouterWorker) | undefined
  #running: Running | null = null
  #latest: { readonly key: string; readonly response: RouteResponse } | null = null

  constructor(start?: () => RouterWorker) {
    this.#start = start
  }

  /** So that the first drag finds it ready. */
  preload(): void {
    if (!this.#start) return
    this.#running ??= new Running(this.#start(), (lost) => {
      if (this.#running === lost) this.#running = null
    })
  }

  /** For who is shown something in between, and can wait. */
  readonly findRoutes: FindRoutes = async (request) => {
    const key = JSON.stringify(request)
    if (this.#latest?.key === key) return this.#latest.response
    this.preload()
    const response = (await this.#running?.ask(request)) ?? null
    if (response) this.#latest = { key, response }
    return response
  }

  /** Mostly the drag before it has asked for the same. */
  readonly findRoutesSoon: FindRoutes = async (request) => {
    if (this.#running?.isLate) return null
    try {
      return await withTimeout(EDIT_WAITS_MS, this.findRoutes(request))
    } catch {
      if (this.#running) this.#running.isLate = true
      return null
    }
  }
}

type Answer = PromiseWithResolvers<RouteResponse | null>

class Running {
  readonly #worker: RouterWorker
  readonly #onLost: (lost: Running) => void
  readonly #answers = new Map<number, Answer>()
  #count = 0
  /** Somebody has given up waiting, and it has said nothing since. */
  isLate = false
  #watch: ReturnType<typeof setTimeout> | undefined

  constructor(worker: RouterWorker, onLost: (lost: Running) => void) {
    this.#worker = worker
    this.#onLost = onLost
    worker.addEventListener("message", ({ data }: MessageEvent<RouterMessage>) => this.#hear(data))
    worker.addEventListener("error", () => this.#end())
  }

  ask(request: RouteRequest): Promise<RouteResponse | null> {
    const answer = Promise.withResolvers<RouteResponse | null>()
    this.#count += 1
    this.#answers.set(this.#count, answer)
    const question: RouterQuestion = { id: this.#count, request }
    this.#worker.postMessage(question, [])
    if (this.#answers.size === 1) this.#expectWord()
    return answer.promise
  }

  #hear(message: RouterMessage): void {
    this.isLate = false
    if (message.kind === "failed") {
      this.#end()
      return
    }
    if (message.kind !== "loaded") {
      this.#answers.get(message.id)?.resolve(message.kind === "routed" ? message.response : null)
      this.#answers.delete(message.id)
    }
    this.#expectWord()
  }

  /** As long as somebody waits for an answer. */
  #expectWord(): void {
    clearTimeout(this.#watch)
    if (this.#answers.size > 0) this.#watch = setTimeout(() => this.#end(), HANGS_AFTER_MS)
  }

  #end(): void {
    clearTimeout(this.#watch)
    this.#worker.terminate()
    this.#onLost(this)
    for (const answer of this.#answers.values()) answer.resolve(null)
    this.#answers.clear()
  }
}
