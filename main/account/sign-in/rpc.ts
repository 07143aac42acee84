/*
 * Connects the account calls to `AuthService`: commands and account changes go straight to it, and
 * its snapshots go out as a subscription. The calls about organizations and misdirected requests
 * succeed without any effect.
 */
import { AuthRpcs } from "#shared/account/rpc.ts"
import { Effect } from "effect"
import { Subscription } from "../../rpc/index.ts"
import { AuthService } from "./AuthService.ts"

export const authRpcs = AuthRpcs.toLayer(
  Effect.gen(function* () {
    const { send, snapshots, accountChanged } = yield* AuthService
    return AuthRpcs.of({
      "auth.send": send,
      "auth.snapshot": () => Subscription.fromValues(snapshots),
      "auth.accountChanged": ({ identity }) => accountChanged(identity),
      "auth.chooseOrganization": () => Effect.void,
      "auth.selectOrganization": () => Effect.void,
      "auth.requestMisdirected": () => Effect.void
    })
  })
)
