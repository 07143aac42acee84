/*
 * Turns the property path a caller writes into a dotted procedure name and hands it, with the
 * input, to `query` or `mutate`. No step looks a procedure up, so only the types tell whether a
 * path exists.
 */
import type { TRPCClient } from "@trpc/client"
import type { Effect } from "effect"
import type { ServiceRouter } from "#shared/service/serviceRouter.ts"
import type { ApiError } from "./ApiError.ts"
import type { ProcedureCalls } from "./callProcedures.ts"

type EffectClient<Client> = {
  readonly [Name in keyof Client]: Client[Name] extends (
    input: infer Input,
    ...options: never
  ) => PromiseLike<infer Answer>
    ? (input: Input) => Effect.Effect<Answer, ApiError>
    : EffectClient<Client[Name]>
}

/** The service's procedures by name and with their types: `toEffectClient(calls).user.session.query()`. */
export function toEffectClient({
  query,
  mutate
}: ProcedureCalls): EffectClient<TRPCClient<ServiceRouter>> {
  const at = (names: readonly string[]): unknown =>
    new Proxy(() => {}, {
      get: (_, name) => (typeof name === "string" ? at([...names, name]) : undefined),
      apply(_target, _this, [input]: readonly unknown[]) {
        // The last name picks the call and is dropped from the path: `user.session.query(input)`
        // becomes `query("user.session", input)`.
        const call = names.at(-1) === "mutate" ? mutate : query
        return call(names.slice(0, -1).join("."), input)
      }
    })
  return at([]) as EffectClient<TRPCClient<ServiceRouter>>
}
