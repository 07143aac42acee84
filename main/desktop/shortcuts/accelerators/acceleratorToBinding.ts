/*
 * Reads an accelerator by sorting its pieces into modifiers and keys, and leaves the final
 * judgement to the schema.
 */
import { sivoKeyComboSchema, type SivoKeyCombo } from "#shared/desktop/keybindings/index.ts"
import { ACCELERATOR_KEYS, ACCELERATOR_MODIFIERS } from "./acceleratorNames.ts"

/** Nothing for what is no shortcut, and for the key "+", whose sign is the separator here. */
export function acceleratorToBinding(accelerator: string): SivoKeyCombo | undefined {
  const pieces = accelerator.split("+").map((piece) => piece.trim())
  const modifiers = pieces.flatMap((piece) => ACCELERATOR_MODIFIERS.get(piece) ?? [])
  const keys = pieces.filter((piece) => !ACCELERATOR_MODIFIERS.has(piece))
  // "Ctrl++" ends here too, as it splits into Ctrl and two empty keys.
  if (keys.length > 1) return undefined
  const [key = ""] = keys
  // A lone "Fn" is a binding by itself, whereas "Ctrl+Alt+" has one empty key and becomes a chord.
  const binding =
    keys.length === 0 && modifiers.length === 1
      ? { type: "modifier", key: modifiers[0] }
      : { type: "chord", key: ACCELERATOR_KEYS.get(key) ?? key.toLowerCase(), modifiers }
  return sivoKeyComboSchema.safeParse(binding).data
}
