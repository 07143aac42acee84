/*
 * Connects the approval prompt RPCs to the shared list of prompts. A subscription streams the held
 * prompts to a page, and the calls that come back from pages answer, clear, refile or close
 * prompts on that same list. Failures that a page reports go to a separate PageFailures object,
 * which is made once for the whole layer.
 */
import { Effect, Queue, Stream } from "effect"
import type { HeldApprovalPrompt } from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import { ApprovalPromptRpcs } from "#shared/desktop/computer-access/rpc.ts"
import { Subscription } from "../../base/rpc/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { FolderAccess } from "../folder-access/index.ts"
import { PageFailures } from "./page-failures/PageFailures.ts"
import type { ApprovalPromptList } from "./prompts/ApprovalPromptList.ts"
import { ApprovalPrompts } from "./prompts/ApprovalPrompts.ts"

export const approvalPromptRpcs = ApprovalPromptRpcs.toLayer(
  Effect.gen(function* () {
    const prompts = yield* ApprovalPrompts
    const { debugEvents: events } = yield* FolderAccess
    const failures = new PageFailures({ log: getLogger("LocalFolder"), events })
    return ApprovalPromptRpcs.of({
      "computerAccess.approvalPrompts": ({ canShowReadPrompts = false }) => {
        // A page that leaves the flag out counts as unable to show read prompts, and its stream is
        // filtered to match. The flag is set on the shared list and not kept per subscription.
        prompts.setCanShowReadPrompts(canShowReadPrompts)
        return Subscription.fromValues(
          Stream.map(followHeld(prompts), (held) =>
            canShowReadPrompts ? held : held.filter(({ kind }) => kind !== "read")
          )
        )
      },
      "computerAccess.answerApprovalPrompt": (answer) => Effect.sync(() => prompts.answer(answer)),
      "computerAccess.clearApprovalPromptAnswers": ({ answers }) =>
        Effect.sync(() => prompts.clearAnswers(answers)),
      "computerAccess.refileApprovalPrompt": (prompt) => Effect.sync(() => prompts.refile(prompt)),
      "computerAccess.closeApprovalPrompts": (calls) =>
        Effect.sync(() => prompts.closeCalls(calls)),
      "computerAccess.reportPageFailure": (failure) => Effect.sync(() => failures.report(failure))
    })
  })
)

const followHeld = (prompts: ApprovalPromptList): Stream.Stream<readonly HeldApprovalPrompt[]> =>
  Stream.callback((queue) =>
    Effect.acquireRelease(
      Effect.sync(() => {
        // The list as it stands goes out first, so a new subscriber need not wait for a change.
        // Both steps run in one synchronous effect, so no change can slip in between them.
        Queue.offerUnsafe(queue, prompts.held)
        // What follow returns becomes the release step, which runs when the stream's scope closes.
        return prompts.follow((held) => void Queue.offerUnsafe(queue, held))
      }),
      (stop) => Effect.sync(stop)
    )
  )
