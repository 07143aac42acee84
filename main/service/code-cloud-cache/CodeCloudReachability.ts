import { Context, Effect, Layer, PubSub, Stream, SubscriptionRef } from "effect"

/** Whether the cloud answers the code procedures, as far as their last calls tell. */
export class CodeCloudReachability extends Context.Service<
  CodeCloudReachability,
  {
    readonly isReachable: () => boolean
    readonly report: (isReached: boolean) => void
    /** The cloud has said something that was not waited for. */
    readonly reportLateAnswer: () => void
    /** The current state first. */
    readonly changes: Stream.Stream<boolean>
    /** Somebody was given less than the cloud says by now: what came from it is to be read anew. */
    readonly returns: Stream.Stream<void>
  }
>()("code-cloud-cache/CodeCloudReachability") {
  static readonly layer = Layer.effect(
    CodeCloudReachability,
    Effect.gen(function* () {
      const state = yield* SubscriptionRef.make(true)
      const lateAnswers = yield* PubSub.sliding<void>(1)
      const isReachable = (): boolean => SubscriptionRef.getUnsafe(state)
      const changes = SubscriptionRef.changes(state)
      const isBack = changes.pipe(
        Stream.drop(1),
        Stream.filter((isReached) => isReached)
      )
      return CodeCloudReachability.of({
        isReachable,
        report(isReached) {
          if (isReached !== isReachable()) Effect.runSync(SubscriptionRef.set(state, isReached))
        },
        reportLateAnswer: () => void PubSub.publishUnsafe(lateAnswers, undefined),
        changes,
        // Several lists come late together.
        returns: Stream.merge(isBack, Stream.fromPubSub(lateAnswers)).pipe(
          Stream.map(() => undefined),
          Stream.debounce("100 millis"),
          // A cloud that is always slow, and whose sessions are at work, has news with each answer.
          Stream.throttle({ cost: () => 1, units: 1, duration: "3 seconds", strategy: "shape" })
        )
      })
    })
  )
}
