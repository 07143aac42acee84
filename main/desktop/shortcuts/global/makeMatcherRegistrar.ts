/*
 * Sends the heard keys through one matcher, which publishes the events for the shortcuts it was
 * given. The accelerators are kept as text in byCommand and turned into the matcher's form by
 * match, on registering and again when the keyboard layout changes. The recorder shares the same
 * matcher and listener.
 */
import type { Appearance, KeyListener } from "#desktop-shell"
import { getLogger } from "../../../base/telemetry/index.ts"
import { acceleratorToBinding } from "../accelerators/acceleratorToBinding.ts"
import { makeKeyRecorder } from "../matcher/makeKeyRecorder.ts"
import { makeShortcutMatcher } from "../matcher/makeShortcutMatcher.ts"
import { toNativeLayout } from "../matcher/nativeLayout.ts"
import { toInternalShortcut } from "../matcher/toInternalShortcut.ts"
import type { RegistrarEvents, ShortcutRegistrar } from "./ShortcutRegistrar.ts"

const logger = getLogger("shortcuts")

/** Finds the shortcuts among all keys that the system-wide listener hears. */
export function makeMatcherRegistrar(
  listener: KeyListener,
  appearance: Appearance,
  { publish, onChange }: RegistrarEvents
): ShortcutRegistrar {
  const byCommand = new Map<string, readonly string[]>()
  const layout = () => toNativeLayout(appearance.keyboardLayout)
  const matcher = makeShortcutMatcher({ layout, publish })
  listener.on("key", (event) => void matcher.handleKeyEvent(event))

  // Replaces the command's whole list in the matcher, so callers pass all of its accelerators.
  // Those that can't be parsed fall out here.
  const match = (id: string, accelerators: readonly string[]): void => {
    const bindings = accelerators.flatMap((accelerator) => acceleratorToBinding(accelerator) ?? [])
    matcher.setShortcuts(
      id,
      bindings.map((binding) => toInternalShortcut(binding, appearance.keyboardLayout))
    )
  }
  // The matcher's shortcuts were made for the earlier layout, so they are made again from the kept
  // text.
  appearance.on("keyboard-layout", () => {
    for (const [id, accelerators] of byCommand) match(id, accelerators)
  })

  return {
    holdsChords: false,

    recordKeys(record) {
      const hear = makeKeyRecorder(matcher, layout, record)
      // Recording is on before the recorder hears its first key, and stays on until it hears none.
      matcher.setRecording(true)
      listener.on("key", hear)
      return () => {
        listener.off("key", hear)
        matcher.setRecording(false)
      }
    },

    registerUnsafe(id, accelerator) {
      if (!acceleratorToBinding(accelerator)) {
        logger.warn("Unsupported global shortcut accelerator", { id, accelerator })
      }
      const accelerators = [...(byCommand.get(id) ?? []), accelerator]
      byCommand.set(id, accelerators)
      match(id, accelerators)
      onChange()
    },

    unregisterUnsafe(id) {
      if (!byCommand.delete(id)) return
      matcher.setShortcuts(id, [])
      onChange()
    },

    // No answer has to come from outside here: an accelerator that can be parsed counts as bound,
    // and none is pending.
    stateOf: (_id, accelerator) =>
      acceleratorToBinding(accelerator) === undefined ? "refused" : "bound"
  }
}
