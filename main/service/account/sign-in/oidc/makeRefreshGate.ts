/*
 * Ties a RefreshGate to the machine's power events, so that suspend and resume run the gate's own
 * effects until the surrounding scope closes.
 */
import { Effect } from "effect"
import type { App } from "#desktop-shell"
import type { Fetch } from "../../service-client/withHeadersDeadline.ts"
import { makeIssuerProbe } from "./makeIssuerProbe.ts"
import { RefreshGate } from "./RefreshGate.ts"

/** A gate that follows the machine's sleep for as long as the scope is open. */
export const makeRefreshGate = Effect.fnUntraced(function* (app: App, fetch: Fetch) {
  const gate = new RefreshGate({ isOnline: () => app.isOnline(), probe: makeIssuerProbe(fetch) })
  // Both listeners are constants because `off` has to get the same functions that `on` got.
  const suspend = (): void => Effect.runSync(gate.suspend)
  const wake = (): void => Effect.runSync(gate.wake)
  yield* Effect.acquireRelease(
    Effect.sync(() => {
      app.power.on("suspend", suspend)
      app.power.on("resume", wake)
    }),
    () =>
      Effect.sync(() => {
        app.power.off("suspend", suspend)
        app.power.off("resume", wake)
      })
  )
  return gate
})
