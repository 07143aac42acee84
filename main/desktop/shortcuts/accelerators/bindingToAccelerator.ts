import type { SivoKeyCombo } from "#shared/desktop/keybindings/index.ts"
import { ACCELERATOR_KEYS, BINDING_MODIFIERS } from "./acceleratorNames.ts"

const acceleratorKeys = new Map([...ACCELERATOR_KEYS].map(([name, key]) => [key, name] as const))

/** The keys as menus and systems take them, such as "Ctrl+Alt+K". */
export function bindingToAccelerator(binding: SivoKeyCombo): string {
  if (binding.type === "modifier") return BINDING_MODIFIERS[binding.key]
  const key = acceleratorKeys.get(binding.key) ?? toCapital(binding.key)
  return [...binding.modifiers.map((modifier) => BINDING_MODIFIERS[modifier]), key].join("+")
}

function toCapital(key: string): string {
  const capital = key.toUpperCase()
  // "ß" has no capital of one letter.
  return capital.length === key.length ? capital : key
}
