import type { SivoKeyCombo } from "./keyCombo.ts"
import { sivoKeyPosition, type SivoKeyboardLayout } from "./keyPosition.ts"

/** The same keys, named by what the user's keyboard types: the key of "1" types "&" in France. */
export function sivoKeyComboInLayout(
  binding: SivoKeyCombo,
  layout: SivoKeyboardLayout
): SivoKeyCombo {
  if (binding.type === "modifier") return binding
  const position = sivoKeyPosition(binding.key, layout)
  const typed = [...layout].find(([code]) => code.toLowerCase() === position)?.[1]
  return typed ? { ...binding, key: typed.toLowerCase() } : binding
}
