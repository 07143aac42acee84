import { Effect, type Scope, Stream, SubscriptionRef } from "effect"

export interface OfferPlace<Offer> {
  /** Null while nobody offers anything. */
  readonly offered: Stream.Stream<Offer | null>
  /** Whoever runs says what it offers, for as long as it runs. */
  readonly register: (
    offers: Stream.Stream<Offer | null>
  ) => Effect.Effect<void, never, Scope.Scope>
}

/** Where a part that comes late meets those who show what it can do. */
export const makeOffer = <Offer>(): Effect.Effect<OfferPlace<Offer>> =>
  Effect.map(SubscriptionRef.make<Offer | null>(null), (offered) => ({
    offered: SubscriptionRef.changes(offered),
    register: (offers) =>
      offers.pipe(
        Stream.runForEach((offer) => SubscriptionRef.set(offered, offer)),
        Effect.ensuring(SubscriptionRef.set(offered, null)),
        Effect.forkScoped,
        Effect.asVoid
      )
  }))
