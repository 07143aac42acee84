import { Clock, Effect, Ref } from "effect"
import { getLogger } from "../../../../base/telemetry/index.ts"
import { probeIssuerAt, type IssuerProbe, type ProbeAnswer } from "./probeIssuer.ts"

type Gate =
  | { readonly type: "open" }
  | { readonly type: "suspended" }
  /** The machine woke, and its network may not be there yet. Both in milliseconds since 1970. */
  | { readonly type: "waiting"; readonly wokeAt: number; readonly waitUntil: number }

export type GateOutcome =
  | "allowed"
  | "offline"
  | "suspended"
  | "dns_unresolved"
  | "issuer_unreachable"

export interface RefreshGateOptions {
  readonly isOnline: () => boolean
  readonly probe: IssuerProbe | null
}

/** Long enough for a network to come back after a sleep. */
const WAKE_WAIT_MS = 20_000

const logger = getLogger("desktop_auth")

/**
 * Holds the refreshes of tokens until the network can carry the answer: one that gets lost ends the
 * session, since the issuer takes each refresh token once.
 */
export class RefreshGate {
  readonly #gate = Ref.makeUnsafe<Gate>({ type: "open" })
  readonly #options: RefreshGateOptions

  constructor(options: RefreshGateOptions) {
    this.#options = options
  }

  /** The machine goes to sleep. */
  suspend: Effect.Effect<void> = Effect.suspend(() => Ref.set(this.#gate, { type: "suspended" }))

  wake: Effect.Effect<void> = Effect.suspend(() =>
    Effect.flatMap(Clock.currentTimeMillis, (now) =>
      Ref.set(this.#gate, { type: "waiting", wokeAt: now, waitUntil: now + WAKE_WAIT_MS })
    )
  )

  /** Before a refresh. */
  wait(issuer: string): Effect.Effect<GateOutcome> {
    return Effect.gen({ self: this }, function* () {
      for (;;) {
        const gate = yield* Ref.get(this.#gate)
        if (gate.type === "suspended") return "suspended"
        if (gate.type === "open") break
        const answer = yield* this.#probeUntil(gate.waitUntil, issuer)
        const waitedMs = (yield* Clock.currentTimeMillis) - gate.wokeAt
        if (answer && answer.type !== "response") {
          const { type: probe, ...details } = answer
          logger.info("The issuer cannot be reached", {
            stage: "refresh_network_unready",
            waitedMs,
            probe,
            ...details
          })
          return probe === "dns_unresolved" ? "dns_unresolved" : "issuer_unreachable"
        }
        if (answer) {
          const { status } = answer
          logger.info("The network is back", { stage: "refresh_network_ready", waitedMs, status })
        }
        const isOpened = yield* Ref.modify(this.#gate, (now) =>
          now === gate ? [true, { type: "open" } as const] : [false, now]
        )
        if (isOpened) break
      }
      return this.#options.isOnline() ? "allowed" : "offline"
    })
  }

  /** Null when the time is over. */
  #probeUntil(waitUntil: number, issuer: string): Effect.Effect<ProbeAnswer | null> {
    const { probe } = this.#options
    return Effect.gen(function* () {
      const remainingMs = waitUntil - (yield* Clock.currentTimeMillis)
      if (remainingMs <= 0) return null
      const stage = yield* Ref.make<ProbeAnswer>({ type: "timed_out" })
      return yield* probeIssuerAt(stage, issuer, probe).pipe(
        Effect.timeoutOrElse({ duration: remainingMs, orElse: () => Ref.get(stage) })
      )
    })
  }
}
