/*
 * Answers the `ServerRpcs` calls by handing each to `ServerChoice`, which is taken once when the
 * layer is built; `server.choice` turns its `view` into a subscription.
 */
import { Effect } from "effect"
import { ServerRpcs } from "#shared/desktop/server/rpc.ts"
import { Subscription } from "../../../base/rpc/index.ts"
import { ServerChoice } from "./ServerChoice.ts"

export const serverRpcs = ServerRpcs.toLayer(
  Effect.gen(function* () {
    const { check, use, dismissSuggestion, view } = yield* ServerChoice
    return ServerRpcs.of({
      "server.check": ({ input }) => check(input),
      "server.use": ({ wendleURL }) => use(wendleURL),
      "server.dismissSuggestion": () => dismissSuggestion,
      "server.choice": () => Subscription.fromValues(view)
    })
  })
)
