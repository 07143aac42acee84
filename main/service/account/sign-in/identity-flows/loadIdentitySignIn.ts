import { Effect } from "effect"
import type { Fetch } from "../../service-client/withHeadersDeadline.ts"
import type { AttemptParts } from "./makeAttempts.ts"

export interface IdentitySignInParts extends Omit<AttemptParts, "client"> {
  readonly fetch: Fetch
}

/** The client for identity services is large, and a start that finds a session does without it. */
export const loadIdentitySignIn = Effect.fnUntraced(function* ({
  fetch,
  ...parts
}: IdentitySignInParts) {
  const [{ makeIdentityClient }, { makeAttempts }] = yield* Effect.promise(() =>
    Promise.all([import("./IdentityClient.ts"), import("./makeAttempts.ts")])
  )
  const client = makeIdentityClient(fetch)
  const attempts = yield* makeAttempts({ ...parts, client })
  return { ...attempts, signOut: client.signOut }
})
