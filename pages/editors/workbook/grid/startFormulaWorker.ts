import { logFailure } from "../../../base/telemetry/index.ts"

/** What the grid and its worker say to each other. Only these kinds matter here. */
interface Message {
  readonly type: number
  readonly seq: number
  readonly data?: unknown
}
const STARTED = 0
const REQUEST = 100
const ANSWER = 201
const REFUSAL = 202

/** One that fails again and again is started more and more seldom. */
const SHORTEST_PAUSE_MS = 500
const LONGEST_PAUSE_MS = 60_000

export interface FormulaWorker {
  /** The grid keeps the worker that it was made with. This one speaks for those that come after it, too. */
  readonly port: Worker
  end(): void
}

/**
 * Starts what computes formulas, and another one whenever it has ended. That one knows no workbook yet: `onReplaced` has
 * to give it all that was ever sent.
 */
export function startFormulaWorker(numberLocale: string, onReplaced: () => void): FormulaWorker {
  let current: Worker | null = null
  let pause = SHORTEST_PAUSE_MS
  let timer: ReturnType<typeof setTimeout> | undefined

  const start = (): Worker => {
    const name = `${numberLocale} ${crypto.randomUUID()}`
    const worker = new Worker(
      new URL("../../../../workers/spreadsheet-formulas/start.ts", import.meta.url),
      { type: "module", name }
    )
    const fail = (message: string): void => {
      if (worker !== current) return
      logFailure("The worker for formulas has failed", { message })
      replace()
    }
    worker.addEventListener("error", ({ message }) => fail(message))
    worker.addEventListener("message", ({ data }) => {
      // It holds the lock of its name as long as it lives. Of one that was killed, nothing else is heard.
      if (data === "started") void navigator.locks.request(name, () => fail("It was ended."))
    })
    current = worker
    return worker
  }

  const port = start()
  const tellGrid = (data: Message): void =>
    void port.dispatchEvent(new MessageEvent("message", { data }))
  const unanswered = new Set<number>()
  port.addEventListener("message", ({ data }: MessageEvent<Message>) => {
    if (data.type === ANSWER || data.type === REFUSAL) unanswered.delete(data.seq)
  })
  /** Null while there is none that could take a message. */
  let send: ((message: Message) => void) | null = port.postMessage.bind(port)
  port.postMessage = (message: Message): void => {
    if (message.type === REQUEST) unanswered.add(message.seq)
    if (send) send(message)
    else answerAll()
  }
  /** The grid sends nothing more before it has its answers. What they are doesn't matter to it. */
  const answerAll = (): void => {
    for (const seq of unanswered) tellGrid({ type: ANSWER, seq, data: true })
  }

  const replace = (): void => {
    current?.terminate()
    current = null
    send = null
    tellGrid({ type: STARTED, seq: -1 })
    answerAll()
    timer = setTimeout(() => {
      const next = start()
      next.addEventListener("message", ({ data }: MessageEvent<Message>) => {
        if (next !== current) return
        tellGrid(data)
        if (send || data.type !== STARTED) return
        // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a worker has none
        send = (message) => next.postMessage(message)
        // The grid's answer to its greeting came while nobody was there to take it.
        send({ type: STARTED, seq: -1 })
        onReplaced()
      })
    }, pause)
    pause = Math.min(2 * pause, LONGEST_PAUSE_MS)
  }

  return {
    port,
    end() {
      clearTimeout(timer)
      current?.terminate()
      current = null
    }
  }
}
