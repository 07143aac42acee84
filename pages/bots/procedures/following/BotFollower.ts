import { getErrorHttpStatus, getRetryAfterMs } from "#shared/helpers/retry/index.ts"
import { apply } from "#shared/helpers/state-patch/index.ts"
import { getOwnTimeZone } from "#shared/helpers/values/getOwnTimeZone.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { BotStanding } from "#shared/records/bots/BotState.ts"
import type { BotStateEvent } from "#shared/service/bots/threads.ts"
import { captureMessage } from "../../../base/telemetry/index.ts"
import { browserWakeSignal } from "../../../base/wake/index.ts"
import type { DadiVudClient } from "../createDadiVudTRPCClient.ts"
import { errorCodeOf, isFollowErrorToLog, isPassingStartFailure } from "./botErrors.ts"
import { streamStep } from "./streamStep.ts"

/** "start" has the bot begin, if it doesn't run. */
export type FollowMode = "start" | "read"

export interface FollowedBot {
  /** As the service has told it last. */
  readonly standing: BotStanding | null
  /** That was before: the service has yet to tell. */
  readonly isRecalled: boolean
  /** When calls began to fail, in milliseconds since the epoch. */
  readonly troubleSince: number | null
  /** Of the last failure. Null when nobody has answered. */
  readonly errorCode: string | null
  readonly hasFailed: boolean
  /** Nothing tries to start it any more. */
  readonly hasStartFailed: boolean
  readonly isRetrying: boolean
}

const nothingKnown: FollowedBot = {
  standing: null,
  isRecalled: false,
  troubleSince: null,
  errorCode: null,
  hasFailed: false,
  hasStartFailed: false,
  isRetrying: false
}

/** A stream that ends sooner has not done its work. */
const SHORT_STREAM_MS = 5000

/** Follows one bot for as long as somebody looks, and comes back to it after trouble. */
export class BotFollower {
  readonly botId: string
  readonly #client: DadiVudClient
  readonly #listeners = new Listeners()
  /** Whoever looks now. */
  readonly #viewers = new Set<{ readonly mode: FollowMode }>()
  #now = nothingKnown
  #lastEventId: string | null = null
  #failuresInARow = 0
  #loggedCode: string | null = null
  /** The service has asked to be left alone until then. */
  #notBefore = 0
  #hasStarted = false
  /** Ends the call that is under way, its stream or the wait for the next one. */
  #stop: () => void = () => {}
  #stopWaking: () => void = () => {}

  /** `left` is how the bot stood when somebody looked last. */
  constructor(botId: string, client: DadiVudClient, left: BotStanding | null = null) {
    this.botId = botId
    this.#client = client
    if (left) this.#now = { ...nothingKnown, standing: left, isRecalled: true }
  }

  readonly subscribe = this.#listeners.subscribe
  readonly getSnapshot = (): FollowedBot => this.#now

  /** Gives the function that ends it. */
  join(mode: FollowMode): () => void {
    const viewer = { mode }
    this.#viewers.add(viewer)
    if (this.#viewers.size === 1) {
      this.#stopWaking = browserWakeSignal(this.#beginAnew)
      this.#go()
    } else if (mode === "start" && !this.#hasStarted) this.#go()
    return () => {
      this.#viewers.delete(viewer)
      if (this.#viewers.size > 0) return
      this.#hasStarted = false
      this.#stop()
      this.#stopWaking()
    }
  }

  /** How it stood before, as long as the service can't tell how it stands. */
  readonly recall = (standing: BotStanding): void => {
    const { standing: known, isRecalled, troubleSince } = this.#now
    if (known && !isRecalled) return
    this.#change({
      standing: known ?? standing,
      isRecalled: true,
      troubleSince: troubleSince ?? Date.now()
    })
  }

  /** The user wants it now. The service may still want to be left alone. */
  readonly retry = (): void => {
    this.#change({ isRetrying: true, hasStartFailed: false })
    this.#goIn(0)
  }

  /** It goes on with all that it had. */
  readonly start = (): void => {
    this.#change({ isRetrying: true, hasStartFailed: false })
    this.#start()
  }

  readonly startAgain = (): void => {
    this.#change({ isRetrying: true, hasStartFailed: false })
    this.#start({ again: true })
  }

  /** While the machine slept, nobody could follow: that is no trouble. */
  readonly #beginAnew = (): void => {
    this.#failuresInARow = 0
    this.#change({ troubleSince: null })
    this.#goIn(0)
  }

  #go(): void {
    const isToStart = !this.#hasStarted && [...this.#viewers].some(({ mode }) => mode === "start")
    if (isToStart) this.#start()
    else this.#follow()
  }

  #goIn(ms: number): void {
    this.#stop()
    const waitMs = Math.max(ms, this.#notBefore - Date.now())
    if (waitMs <= 0) {
      this.#go()
      return
    }
    const timer = setTimeout(() => this.#go(), waitMs)
    this.#stop = () => clearTimeout(timer)
  }

  #start(again: { readonly again?: true } = {}): void {
    this.#stop()
    const end = new AbortController()
    this.#stop = () => end.abort()
    const { signal } = end
    const call = { botId: this.botId, timezone: getOwnTimeZone(), ...again }
    const begin = async (): Promise<void> => {
      try {
        const standing = await this.#client.threads.start.mutate(call, { signal })
        if (signal.aborted) return
        this.#hasStarted = true
        this.#noteStart()
        this.#takeUp()
        this.#change({ standing, isRecalled: false })
        this.#follow()
      } catch (error) {
        if (!signal.aborted) this.#failStart(error)
      }
    }
    void begin()
  }

  #follow(): void {
    this.#stop()
    const beganAt = Date.now()
    const { botId } = this
    let isOver = false
    const end = (error: unknown): void => {
      if (isOver) return
      if (Date.now() - beganAt >= SHORT_STREAM_MS) this.#failuresInARow = 0
      this.#meetTrouble(error)
    }
    const stream = this.#client.stream.state.subscribe(
      { botId, lastEventId: this.#lastEventId },
      {
        onData: ({ id, data }) => {
          if (!isOver) this.#take(id, data)
        },
        onConnectionStateChange({ state, error }) {
          // By itself it would come back every few seconds, for ever.
          if (state === "connecting" && error) end(error)
        },
        onStarted: () => {
          if (!isOver) this.#takeUp()
        },
        onError: end,
        onComplete: () => end(null)
      }
    )
    this.#stop = () => {
      isOver = true
      stream.unsubscribe()
    }
  }

  #take(id: string, event: BotStateEvent): void {
    if ("view" in event) this.#change({ standing: event.view, isRecalled: false })
    else {
      const { standing } = this.#now
      try {
        if (standing?.kind !== "ready") throw new Error("There is no state to change")
        this.#change({ standing: { kind: "ready", state: apply(standing.state, event.patches) } })
      } catch {
        // Page and service no longer mean the same state. The whole one comes again.
        this.#lastEventId = null
        this.#goIn(0)
        return
      }
    }
    this.#lastEventId = id
  }

  #noteStart(): void {
    const failures = this.#failuresInARow
    this.#failuresInARow = 0
    if (failures === 0) return
    const attempts = `reached again after ${failures + 1} attempts`
    captureMessage(`oska-bot: bot ${this.botId} ${attempts}; its page shows it again`, {
      level: "warning"
    })
  }

  /** The service is there. */
  #takeUp(): void {
    this.#loggedCode = null
    this.#change({
      troubleSince: null,
      errorCode: null,
      hasFailed: false,
      hasStartFailed: false,
      isRetrying: false
    })
  }

  #failStart(error: unknown): void {
    const code = errorCodeOf(error)
    if (isPassingStartFailure(code)) {
      this.#log(error, `threads.start failed for bot ${this.botId}`, "its page calls it again")
      this.#meetTrouble(error)
      return
    }
    this.#stop()
    this.#change({ hasFailed: true, errorCode: code, hasStartFailed: true, isRetrying: false })
  }

  /** `null` for a stream that the service has ended. */
  #meetTrouble(error: unknown): void {
    this.#stop()
    const errorCode = error === null ? null : errorCodeOf(error)
    this.#failuresInARow += 1
    this.#notBefore = Date.now() + (getRetryAfterMs(error) ?? 0)
    const { followAgainInMs } = streamStep({
      status: "error",
      errorCode,
      failuresInARow: this.#failuresInARow,
      troubleLasted: "briefly"
    })
    this.#change({
      hasFailed: true,
      errorCode,
      isRetrying: false,
      troubleSince: this.#now.troubleSince ?? Date.now()
    })
    if (followAgainInMs === null) return
    if (isFollowErrorToLog(errorCode)) {
      this.#log(error, "stream.state ended", "Oska's page follows again every 30 s at most")
    }
    this.#goIn(followAgainInMs)
  }

  /** Once for each trouble. */
  #log(error: unknown, what: string, consequence: string): void {
    const code = errorCodeOf(error) ?? "no code"
    if (this.#loggedCode === code) return
    this.#loggedCode = code
    const status = getErrorHttpStatus(error) ?? "none"
    captureMessage(`oska-bot: ${what} (${code}, HTTP ${status}); ${consequence}`, {
      level: "warning"
    })
  }

  #change(change: Partial<FollowedBot>): void {
    const next = { ...this.#now, ...change }
    const keys = Object.keys(next) as (keyof FollowedBot)[]
    if (keys.every((key) => next[key] === this.#now[key])) return
    this.#now = next
    this.#listeners.tell()
  }
}
