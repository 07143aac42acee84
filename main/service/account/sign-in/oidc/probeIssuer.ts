import { Effect, Option, Ref } from "effect"

export type ProbeAnswer =
  | { readonly type: "response"; readonly status: number }
  | { readonly type: "dns_unresolved" | "timed_out" }
  | { readonly type: "failed"; readonly netError?: string }

/** Asks the network, past everything that could answer in its place. */
export interface IssuerProbe {
  readonly resolves: (host: string) => Effect.Effect<boolean>
  readonly ask: (url: string) => Effect.Effect<ProbeAnswer>
}

const NETWORK_PROBE_TIMEOUT = "3 seconds"

/** Whether an issuer can be reached. `stage` always holds the answer for whoever stops waiting. */
export const probeIssuerAt = Effect.fnUntraced(function* (
  stage: Ref.Ref<ProbeAnswer>,
  issuer: string,
  probe: IssuerProbe | null
): Effect.fn.Return<ProbeAnswer> {
  if (!probe) return { type: "response", status: 200 }
  const { hostname } = new URL(issuer)
  yield* Ref.set(stage, { type: "dns_unresolved" })
  const resolves = yield* Effect.timeoutOption(probe.resolves(hostname), NETWORK_PROBE_TIMEOUT)
  if (!Option.getOrElse(resolves, () => false)) return { type: "dns_unresolved" }
  yield* Ref.set(stage, { type: "timed_out" })
  const address = `${issuer.replace(/\/$/, "")}/.well-known/openid-configuration`
  const answer = yield* Effect.timeoutOption(probe.ask(address), NETWORK_PROBE_TIMEOUT)
  return Option.getOrElse(answer, (): ProbeAnswer => ({ type: "timed_out" }))
})
