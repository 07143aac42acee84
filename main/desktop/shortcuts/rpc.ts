/*
 * Answers what pages ask about shortcuts. Edits of a single command all go through the same edit
 * function and differ in the kind of change they carry. The rest are subscriptions, which send
 * values on from the keymap, the preferences, the keyboard layout and the listener for keys
 * outside the app.
 */
import { Effect, Queue, Stream, SubscriptionRef } from "effect"
import type { KeyboardLayout } from "#desktop-shell"
import { ShortcutRpcs, type RecordingState } from "#shared/desktop/keybindings/rpc.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { Subscription } from "../../base/rpc/index.ts"
import { ShortcutEdits } from "./edits/ShortcutEdits.ts"
import { ShortcutListener } from "./global/ShortcutListener.ts"
import { DesktopKeymap } from "./keymap/DesktopKeymap.ts"

export const shortcutRpcs = ShortcutRpcs.toLayer(
  Effect.gen(function* () {
    const { appearance } = yield* DesktopApp
    const { keymap, preferences } = yield* DesktopKeymap
    const { edit, reassign, resetAll } = yield* ShortcutEdits
    const { status, recordedKeys } = yield* ShortcutListener

    // Each run of this stream adds its own listener and takes it off when the subscription ends.
    const layouts = Stream.callback<KeyboardLayout>((queue) => {
      const tell = (layout: KeyboardLayout) => void Queue.offerUnsafe(queue, layout)
      // An empty layout is not worth telling; such a subscriber gets its first value with the next
      // change.
      if (appearance.keyboardLayout.size > 0) tell(appearance.keyboardLayout)
      return Effect.acquireRelease(
        Effect.sync(() => void appearance.on("keyboard-layout", tell)),
        () => Effect.sync(() => void appearance.off("keyboard-layout", tell))
      )
    })
    // The leading null gives a page a state before any key is pressed. A failure turns into a last
    // "Unavailable" value with its reason, so the subscription ends without an error.
    const recording: Stream.Stream<RecordingState> = Stream.make(null).pipe(
      Stream.concat(recordedKeys),
      Stream.catch(({ reason }) => Stream.make({ _tag: "Unavailable" as const, reason }))
    )

    return ShortcutRpcs.of({
      "shortcuts.setBindings": ({ commandId, bindings }) =>
        edit({ commandId, edit: { type: "set", bindings } }),
      "shortcuts.reassign": reassign,
      "shortcuts.setEnabled": ({ commandId, enabled }) =>
        edit({ commandId, edit: { type: "enable", enabled } }),
      "shortcuts.reset": ({ commandId }) => edit({ commandId, edit: { type: "reset" } }),
      "shortcuts.resetAll": () => resetAll,
      "shortcuts.keymap": () => Subscription.fromValues(SubscriptionRef.changes(keymap)),
      "shortcuts.preferences": () => Subscription.fromValues(SubscriptionRef.changes(preferences)),
      "shortcuts.keyboardLayout": () => Subscription.fromValues(layouts),
      "shortcuts.globalStatus": () => Subscription.fromValues(status),
      "shortcuts.recordedKeys": () => Subscription.fromValues(recording)
    })
  })
)
