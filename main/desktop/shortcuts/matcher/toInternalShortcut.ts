import {
  sivoKeyComboInLayout,
  type SivoKeyboardLayout,
  type SivoKeyCombo
} from "#shared/desktop/keybindings/index.ts"
import { bindingToAccelerator } from "../accelerators/bindingToAccelerator.ts"
import { splitAcceleratorParts } from "../accelerators/splitAcceleratorParts.ts"
import { findLayoutKey } from "./layoutKeys.ts"
import { LISTENER_NAME_TO_DOM_CODE } from "./listenerKeys.ts"
import type { InternalShortcut } from "./matchesShortcut.ts"
import { toNativeLayout, type NativeLayout } from "./nativeLayout.ts"

/** A binding as the matcher compares it, with the label that its key has on the user's keyboard. */
export function toInternalShortcut(
  binding: SivoKeyCombo,
  layout: SivoKeyboardLayout
): InternalShortcut {
  const parts = splitAcceleratorParts(bindingToAccelerator(sivoKeyComboInLayout(binding, layout)))
  if (binding.type === "modifier" || binding.key === "") return { key: "", modifiers: parts }
  const key = parts.pop() ?? ""
  return { key: labelOf(key, toNativeLayout(layout)), modifiers: parts }
}

/**
 * A binding may name its key by the place, as it must for a dead key. Letters that the keyboard lacks
 * go by their place too.
 */
function labelOf(key: string, layout: NativeLayout): string {
  const keys = [...LISTENER_NAME_TO_DOM_CODE].map(([name, domCode]) => ({
    names: [name, domCode.toUpperCase()],
    label: findLayoutKey(name, layout)?.label
  }))
  if (keys.some(({ label }) => label === key)) return key
  return keys.find(({ names }) => names.includes(key))?.label ?? key
}
