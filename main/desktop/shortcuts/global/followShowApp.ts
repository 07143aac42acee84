/*
 * Runs showApp at each press of that command's keys, and gives the command its keys by turning its
 * switch on.
 */
import { Effect, Layer, Stream } from "effect"
import { globalCommands } from "#shared/desktop/keybindings/index.ts"
import { Navigation } from "../../shell/index.ts"
import { GlobalShortcuts } from "./GlobalShortcuts.ts"
import { ShortcutListener } from "./ShortcutListener.ts"

/** Brings the window forward when the user asks for it from another program. */
export const followShowApp = Layer.effectDiscard(
  Effect.gen(function* () {
    const { id } = globalCommands.showApp
    const { showApp } = yield* Navigation
    const { events } = yield* ShortcutListener
    const { setSwitch } = yield* GlobalShortcuts
    yield* events.pipe(
      Stream.filter(({ _tag, id: pressedId }) => _tag === "Pressed" && pressedId === id),
      Stream.runForEach(() => showApp),
      Effect.forkScoped
    )
    // Set once and not followed: without it the command would stay without keys, as switches are
    // off at first.
    yield* setSwitch(id, true)
  })
)
