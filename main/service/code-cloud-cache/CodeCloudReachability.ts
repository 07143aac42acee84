import { Context, Effect, Layer, Stream, SubscriptionRef } from "effect"

/** Whether the cloud answers the code procedures, as far as their last calls tell. */
export class CodeCloudReachability extends Context.Service<
  CodeCloudReachability,
  {
    readonly isReachable: () => boolean
    readonly report: (isReached: boolean) => void
    /** The current state first. */
    readonly changes: Stream.Stream<boolean>
  }
>()("code-cloud-cache/CodeCloudReachability") {
  static readonly layer = Layer.effect(
    CodeCloudReachability,
    Effect.map(SubscriptionRef.make(true), (state) => {
      const isReachable = (): boolean => SubscriptionRef.getUnsafe(state)
      return CodeCloudReachability.of({
        isReachable,
        report(isReached) {
          if (isReached !== isReachable()) Effect.runSync(SubscriptionRef.set(state, isReached))
        },
        changes: SubscriptionRef.changes(state)
      })
    })
  )
}
