/*
 * Turns raw key events into recorded shortcuts. Modifiers that go down are collected; another key
 * going down is recorded at once with those held, while modifiers alone are recorded when the
 * first of them is released. `toChord` brings the label and the held modifiers into the form of a
 * binding, and keys that give no binding are reported as unsupported.
 */
import type { ListenerEvent } from "#desktop-shell"
import { sivoIgnoresShift, type SivoKeyCombo } from "#shared/desktop/keybindings/index.ts"
import type { RecordedKeys } from "#shared/desktop/keybindings/rpc.ts"
import { SPECIFIC_TO_GENERIC_MODIFIER } from "../accelerators/acceleratorNames.ts"
import { acceleratorToBinding } from "../accelerators/acceleratorToBinding.ts"
import { getDomCodeForLabel } from "./layoutKeys.ts"
import { MOUSE_EVENT_NAMES } from "./listenerKeys.ts"
import type { ShortcutMatcher } from "./makeShortcutMatcher.ts"
import type { NativeLayout } from "./nativeLayout.ts"

type KeyNames = Pick<ShortcutMatcher, "toInternalKey" | "toInternalModifier">

/** Reads the keys that the user presses for a shortcut, from a listener that hears all of them. */
export function makeKeyRecorder(
  { toInternalKey, toInternalModifier }: KeyNames,
  layout: () => NativeLayout,
  record: (keys: RecordedKeys) => void
): (event: ListenerEvent) => void {
  const modifiers = new Set<string>()
  /** Modifiers that nothing followed are a shortcut themselves. */
  let isAlone = true
  const recordBinding = (binding: SivoKeyCombo | undefined): void =>
    record(binding ? { _tag: "Binding", binding } : { _tag: "UnsupportedKey" })

  return ({ name = "UNKNOWN", state }) => {
    if (MOUSE_EVENT_NAMES.has(name)) return
    const modifier = toInternalModifier(name)
    if (state === "UP") {
      if (modifier === undefined) return
      // Recorded before the delete, so that the released key still counts. With left Ctrl and left
      // Alt down, releasing Alt records both; Ctrl is still held, so `isAlone` turns false and its
      // release records nothing more.
      if (isAlone) recordBinding(acceleratorToBinding([...modifiers].join("+")))
      modifiers.delete(modifier)
      isAlone = modifiers.size === 0
    } else if (modifier === undefined) {
      // After Ctrl+K this is false, so releasing Ctrl does not record Ctrl as well. With no
      // modifier held it is true, ready for the next one.
      isAlone = modifiers.size === 0
      const label = toInternalKey(name)
      recordBinding(label === undefined ? undefined : toChord([...modifiers], label, layout()))
    } else modifiers.add(modifier)
  }
}

function toChord(
  modifiers: readonly string[],
  label: string,
  layout: NativeLayout
): SivoKeyCombo | undefined {
  // Shortcuts keep to the keys of the digits, whatever those type.
  const digit = /^Digit(\d)$/.exec(getDomCodeForLabel(label, layout) ?? "")?.[1]
  // Left and right Ctrl held together come down to one name, which the set keeps once.
  const parts = modifiers.map((name) => SPECIFIC_TO_GENERIC_MODIFIER.get(name) ?? name)
  const binding = acceleratorToBinding([...new Set(parts), digit ?? label].join("+"))
  if (binding?.type !== "chord" || !sivoIgnoresShift(binding.key)) return binding
  return { ...binding, modifiers: binding.modifiers.filter((name) => name !== "shift") }
}
