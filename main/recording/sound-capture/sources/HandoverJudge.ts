/** For so long the loopback must be heard while the helper hears nothing. */
const TAKEOVER_MS = 3000

/** While helper and recorder window both hear the speakers: says which of the two is used. */
export class HandoverJudge {
  readonly #now: () => number
  #helperHeardAt = -Infinity
  #loopbackHeardSince: number | null = null
  #hasLoopback = false

  constructor(now: () => number) {
    this.#now = now
  }

  reset(): void {
    this.#helperHeardAt = -Infinity
    this.#loopbackHeardSince = null
    this.#hasLoopback = false
  }

  judgeLoopback(isAudible: boolean): "wait" | "takeover" | "dismiss" {
    const now = this.#now()
    this.#hasLoopback = true
    if (!isAudible) return "wait"
    if (now - this.#helperHeardAt < TAKEOVER_MS) return this.#dismiss()
    this.#loopbackHeardSince ??= now
    return now - this.#loopbackHeardSince >= TAKEOVER_MS ? "takeover" : "wait"
  }

  judgeHelper(isAudible: boolean): "wait" | "dismiss" {
    if (!isAudible) return "wait"
    this.#helperHeardAt = this.#now()
    this.#loopbackHeardSince = null
    return this.#hasLoopback ? this.#dismiss() : "wait"
  }

  /** Said once: chunks that are still on their way change nothing. */
  #dismiss(): "dismiss" {
    this.#hasLoopback = false
    return "dismiss"
  }
}
