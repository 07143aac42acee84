import { Cause, Context, Effect, Layer, PubSub, Stream } from "effect"
import type { LinkNotOpened } from "#shared/desktop/navigation/rpc.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { MainWindow } from "../main-window/MainWindow.ts"
import { withFollowers } from "../withFollowers.ts"
import { shellFailureLog } from "./shellFailure.ts"

const logger = getLogger("links")

/** Links that did not open, and for which nobody waits who could tell the user. */
export class LinkOpenFeedback extends Context.Service<
  LinkOpenFeedback,
  {
    readonly report: (link: LinkNotOpened) => Effect.Effect<void>
    readonly notOpened: Stream.Stream<LinkNotOpened>
    /** The same for the page that tells the user, with what came while none listened. */
    readonly toTell: Stream.Stream<LinkNotOpened>
  }
>()("shell/LinkOpenFeedback") {
  static readonly layer = Layer.effect(
    LinkOpenFeedback,
    Effect.gen(function* () {
      const links = yield* PubSub.unbounded<LinkNotOpened>()
      /** The link that starts the app is faster than its first page. */
      let untold: LinkNotOpened | null = null
      const { stream: toTell, hasFollowers } = withFollowers(
        Stream.unwrap(
          Effect.map(PubSub.subscribe(links), (later) => {
            const first = untold ? [untold] : []
            untold = null
            return Stream.concat(Stream.fromIterable(first), Stream.fromSubscription(later))
          })
        )
      )
      return LinkOpenFeedback.of({
        report: (link) =>
          Effect.suspend(() => {
            if (!hasFollowers()) untold = link
            return Effect.asVoid(PubSub.publish(links, link))
          }),
        notOpened: Stream.fromPubSub(links),
        toTell
      })
    })
  )
}

/** Brings up the main window, which tells the user, when the link was somewhere else. */
export const revealLinkNotOpenedLayer = Layer.effectDiscard(
  Effect.gen(function* () {
    const { notOpened } = yield* LinkOpenFeedback
    const { revealMainView } = yield* MainWindow
    const reveal = Effect.catchCause(revealMainView, (cause) =>
      Effect.sync(() =>
        logger.warn("desktop_link_not_opened_reveal_failed", {
          ...shellFailureLog(Cause.squash(cause))
        })
      )
    )
    yield* Effect.forkScoped(
      Stream.runForEach(notOpened, () => reveal),
      { startImmediately: true }
    )
  })
)
