/*
 * Wires the self-review runs to the desktop app and answers the pages' calls with them. Account
 * changes decide whose runs are shown, and a forgotten account takes its runs out of view. State
 * is streamed to the pages, while starting and rating are single calls.
 */
import { Effect, Stream } from "effect"
import { randomUUID } from "node:crypto"
import { SporleRpcs } from "#shared/desktop/self-review/rpc.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { Subscription } from "../../base/rpc/index.ts"
import { trackUnsafe } from "../../base/telemetry/index.ts"
import { AuthService } from "../../service/account/index.ts"
import { accountHome, answerCodeRequest, getCoding } from "../code-backend/index.ts"
import { createCodeProcedures } from "./collecting/CodeProcedures.ts"
import { makeSporleRuns } from "./runs/SporleRuns.ts"

export const sporleRpcs = SporleRpcs.toLayer(
  Effect.gen(function* () {
    const { paths } = yield* DesktopApp
    const { accountChanges, forgetWith } = yield* AuthService
    const runs = yield* makeSporleRuns({
      isAllowed: Effect.promise(async () => {
        // Without coding set up this is undefined, which counts as not allowed.
        const running = await getCoding()?.host.localCodeProvider.getOrStart()
        return Boolean(running)
      }),
      newRunId: randomUUID,
      codeRoutes: createCodeProcedures(answerCodeRequest),
      track: trackUnsafe
    })
    yield* forgetWith(runs.forgetAccount)
    // Follows the account in the background, since waiting for the stream here would hold back the
    // handlers below.
    yield* Effect.forkScoped(
      Stream.runForEach(accountChanges, (identity) =>
        runs.showAccount(accountHome(paths.userData, identity))
      )
    )
    return SporleRpcs.of({
      "sporle.state": () => Subscription.fromValues(runs.state),
      "sporle.startRun": () => runs.beginSporleRun,
      "sporle.rateFinding": runs.rateFinding
    })
  })
)
