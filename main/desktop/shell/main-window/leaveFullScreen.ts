import { Deferred, Effect, Option } from "effect"
import type { AppWindow } from "#desktop-shell"
import { listen } from "../../../base/app/index.ts"

/** A desktop that never reports the end of full screen must not keep the caller waiting. */
const FULLSCREEN_HIDE_FALLBACK_DELAY = "1500 millis"

/** Settles when the window has left full screen and, where asked for, was shown after it. */
export const leaveFullScreen = (
  window: AppWindow,
  { waitForShow }: { readonly waitForShow: boolean }
): Effect.Effect<void> =>
  Effect.gen(function* () {
    const left = yield* Deferred.make<void>()
    const shown = yield* Deferred.make<void>()
    yield* listen(window, "leave-full-screen", () => Deferred.doneUnsafe(left, Effect.void))
    yield* listen(window, "show", () => Deferred.doneUnsafe(shown, Effect.void))
    window.setFullScreen(false)
    const hasLeft = yield* Deferred.await(left).pipe(
      Effect.timeoutOption(FULLSCREEN_HIDE_FALLBACK_DELAY)
    )
    if (Option.isNone(hasLeft) || !waitForShow) return
    yield* Deferred.await(shown).pipe(Effect.timeoutOption(FULLSCREEN_HIDE_FALLBACK_DELAY))
  }).pipe(Effect.scoped)
