/*
 * Connects the account's remote calls to AuthService, which is looked up once when the layer is
 * built. Commands are passed on, and values that change over time become subscriptions. Only the
 * report of a misdirected request goes to the running sign-in instead, and its answer is dropped.
 */
import { Effect } from "effect"
import { AuthRpcs } from "#shared/desktop/account/rpc.ts"
import { Subscription } from "../../../base/rpc/index.ts"
import { AuthService } from "./AuthService.ts"
import { reconcileAuthSession } from "./runningAuth.ts"

export const authRpcs = AuthRpcs.toLayer(
  Effect.gen(function* () {
    // `chooseOrganization` is an effect already, so its handler returns it without a call.
    const { send, snapshots, keyRing, accountChanged, chooseOrganization, selectOrganization } =
      yield* AuthService
    return AuthRpcs.of({
      "auth.send": send,
      "auth.snapshot": () => Subscription.fromValues(snapshots),
      "auth.keyRing": () => Subscription.fromValues(keyRing),
      "auth.accountChanged": ({ identity }) => accountChanged(identity),
      "auth.chooseOrganization": () => chooseOrganization,
      "auth.selectOrganization": ({ organizationId }) => selectOrganization(organizationId),
      // The question for it goes to the same address, and learns the right one from the answer.
      "auth.requestMisdirected": () => Effect.asVoid(Effect.promise(reconcileAuthSession))
    })
  })
)
