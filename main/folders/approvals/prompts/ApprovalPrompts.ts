/*
 * Builds one prompt list in the app's data folder and offers it as a service, with its owner
 * following the signed-in account.
 */
import { Context, Effect, Layer, Stream } from "effect"
import { DesktopApp } from "../../../base/app/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { AuthService } from "../../../service/account/index.ts"
import { ApprovalPromptList } from "./ApprovalPromptList.ts"

/** The questions of whoever is signed in. */
export class ApprovalPrompts extends Context.Service<ApprovalPrompts, ApprovalPromptList>()(
  "approvals/ApprovalPrompts"
) {
  static readonly layer = Layer.effect(
    ApprovalPrompts,
    Effect.gen(function* () {
      const { paths } = yield* DesktopApp
      const { accountChanges, forgetWith } = yield* AuthService
      const log = getLogger("LocalFolder")
      const prompts = new ApprovalPromptList({ folder: paths.userData, log })
      yield* forgetWith(Effect.sync(() => prompts.setOwner(null)))
      // Forked, because building the layer would otherwise wait for the stream of accounts to end.
      // The scope stops it together with the layer.
      yield* Effect.forkScoped(
        Stream.runForEach(accountChanges, (account) => Effect.sync(() => prompts.setOwner(account)))
      )
      return prompts
    })
  )
}
