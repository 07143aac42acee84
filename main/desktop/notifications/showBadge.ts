import { Effect, Layer, Stream } from "effect"
import { DesktopApp } from "../../base/app/index.ts"
import { defaultLinuxDesktopEntryOptions } from "../linux-desktop/index.ts"
import { UnreadChats } from "./UnreadChats.ts"

/** The dock hears of it over a library whose loading must not hold up the first window. */
const BADGE_DELAY = "2 seconds"

/** Draws the number of what waits on the app's icon. */
export const showBadge = Layer.effectDiscard(
  Effect.gen(function* () {
    const app = yield* DesktopApp
    const { badge } = yield* UnreadChats
    const { appId } = defaultLinuxDesktopEntryOptions(app)
    yield* badge.pipe(
      Stream.runForEach(({ count }) => Effect.sync(() => app.showBadge(appId, count))),
      Effect.delay(BADGE_DELAY),
      Effect.forkScoped
    )
  })
)
