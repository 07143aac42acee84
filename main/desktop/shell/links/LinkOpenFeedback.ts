import { Cause, Context, Effect, Layer, PubSub, Stream } from "effect"
import type { LinkNotOpened } from "#shared/desktop/navigation/rpc.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { MainWindow } from "../main-window/MainWindow.ts"
import { shellFailureLog } from "./shellFailure.ts"

const logger = getLogger("links")

/** Links that did not open, and for which nobody waits who could tell the user. */
export class LinkOpenFeedback extends Context.Service<
  LinkOpenFeedback,
  {
    readonly report: (link: LinkNotOpened) => Effect.Effect<void>
    readonly notOpened: Stream.Stream<LinkNotOpened>
  }
>()("shell/LinkOpenFeedback") {
  static readonly layer = Layer.effect(
    LinkOpenFeedback,
    Effect.gen(function* () {
      const links = yield* PubSub.unbounded<LinkNotOpened>()
      return LinkOpenFeedback.of({
        report: (link) => Effect.asVoid(PubSub.publish(links, link)),
        notOpened: Stream.fromPubSub(links)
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
