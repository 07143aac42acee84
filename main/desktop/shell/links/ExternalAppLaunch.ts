/*
 * Holds back the start of another program until the user has answered. A question is published to
 * the page and its fiber waits on a Deferred, which the answer with the same request id completes.
 * The two sides share one slot for the waiting question, and it is emptied however the asking
 * ends.
 */
import { Context, Deferred, Effect, Layer, SubscriptionRef, type Stream } from "effect"
import type { ExternalAppLaunchPrompt } from "#shared/desktop/navigation/rpc.ts"
import { MainWindow } from "../main-window/MainWindow.ts"
import { withFollowers } from "../withFollowers.ts"

export type LaunchQuestion = Omit<ExternalAppLaunchPrompt, "requestId">

/** "busy" while another question waits, "unseen" when no page is there to show it. */
export type LaunchAnswer = "allowed" | "declined" | "busy" | "unseen"

/** Asks the user before a link starts another program, one question at a time. */
export class ExternalAppLaunch extends Context.Service<
  ExternalAppLaunch,
  {
    readonly confirm: (question: LaunchQuestion) => Effect.Effect<LaunchAnswer>
    /** The question that waits, or null, for the page that shows it. */
    readonly prompts: Stream.Stream<ExternalAppLaunchPrompt | null>
    readonly answer: (requestId: string, isAllowed: boolean) => Effect.Effect<void>
  }
>()("shell/ExternalAppLaunch") {
  static readonly layer = Layer.effect(
    ExternalAppLaunch,
    Effect.gen(function* () {
      const { mainWindowState, revealMainView } = yield* MainWindow
      const prompt = yield* SubscriptionRef.make<ExternalAppLaunchPrompt | null>(null)
      const { stream: prompts, hasFollowers } = withFollowers(SubscriptionRef.changes(prompt))
      let waiting: {
        readonly requestId: string
        readonly isAllowed: Deferred.Deferred<boolean>
      } | null = null

      const ask = Effect.fnUntraced(
        function* (question: LaunchQuestion) {
          const requestId = crypto.randomUUID()
          const isAllowed = Deferred.makeUnsafe<boolean>()
          // Filled before the question is published, so that an answer which comes at once finds
          // its Deferred, and another question is told "busy".
          waiting = { requestId, isAllowed }
          yield* SubscriptionRef.set(prompt, { ...question, requestId })
          // The question waits without a time limit, so the window that shows it is brought up.
          if (mainWindowState.isOutOfSight()) yield* revealMainView
          return (yield* Deferred.await(isAllowed)) ? "allowed" : "declined"
        },
        Effect.ensuring(
          Effect.suspend(() => {
            // Runs after an interruption too; otherwise an abandoned question would stay on the
            // page and turn each later one into "busy".
            waiting = null
            return SubscriptionRef.set(prompt, null)
          })
        )
      )

      return ExternalAppLaunch.of({
        prompts,
        confirm: (question) =>
          Effect.suspend((): Effect.Effect<LaunchAnswer> => {
            if (waiting) return Effect.succeed("busy")
            // With no page listening nobody could answer, so the caller hears "unseen" instead of
            // waiting.
            return hasFollowers() ? ask(question) : Effect.succeed("unseen")
          }),
        answer: (requestId, isAllowed) =>
          Effect.sync(() => {
            // An answer to a question that has ended finds an empty slot or another id, and must
            // not decide the question that waits now.
            if (waiting?.requestId !== requestId) return
            Deferred.doneUnsafe(waiting.isAllowed, Effect.succeed(isAllowed))
          })
      })
    })
  )
}
