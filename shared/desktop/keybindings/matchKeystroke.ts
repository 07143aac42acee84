import type { SivoKeyCombo } from "./keyCombo.ts"
import { sivoKeyPosition, type SivoKeyboardLayout } from "./keyPosition.ts"
import { modifierFamilies, type SivoPlatform } from "./modifiers.ts"
import { sivoIgnoresShift } from "./shiftedKeys.ts"

/** One key press, as the key event of a page or of a window reports it. */
export interface SivoKeystroke {
  /** What the key types or is called: "k", "K", "Enter", " ". */
  readonly key: string
  /** The place of the key, named after a US keyboard: "KeyK". */
  readonly code: string
  readonly meta: boolean
  readonly ctrl: boolean
  readonly alt: boolean
  readonly shift: boolean
}

/** Shift follows a rule of its own. */
const KEYSTROKE_FAMILIES = ["meta", "ctrl", "alt"] as const

/** Whether a key press is a key combination. Modifiers held alone are watched for elsewhere. */
export function matchSivoKeystroke(
  binding: SivoKeyCombo,
  keystroke: SivoKeystroke,
  platform: SivoPlatform,
  layout?: SivoKeyboardLayout
): boolean {
  if (binding.type === "modifier" || binding.key === "") return false
  const families = modifierFamilies(binding, platform)
  return (
    !families.has("fn") &&
    isPressed(binding.key, keystroke, layout) &&
    KEYSTROKE_FAMILIES.every((family) => keystroke[family] === families.has(family)) &&
    (sivoIgnoresShift(binding.key) || keystroke.shift === families.has("shift"))
  )
}

function isPressed(key: string, keystroke: SivoKeystroke, layout?: SivoKeyboardLayout): boolean {
  const code = keystroke.code.toLowerCase()
  const position = sivoKeyPosition(key, layout)
  if (position !== undefined) return position === code
  return [keystroke.key.toLowerCase(), sivoTypedKey(keystroke, layout), code].includes(key)
}

/**
 * What a key press types, in lower case. A letter key may type what no shortcut names: with Alt a
 * special character ("µ" for M on a Mac), and on Cyrillic, Arabic or Korean keyboards always. It
 * then counts as the letter that it types alone, or else as the Latin letter at its place.
 */
export function sivoTypedKey(
  { key, code, alt }: Pick<SivoKeystroke, "key" | "code" | "alt">,
  layout?: SivoKeyboardLayout
): string {
  if (key === " ") return "space"
  const typed = key.toLowerCase()
  if (/^[a-z]$/.test(typed)) return typed
  const alone = alt ? (layout?.get(code)?.toLowerCase() ?? typed) : typed
  if (/^[a-z]$/.test(alone)) return alone
  const latinLetter = /^Key([A-Z])$/.exec(code)?.[1]?.toLowerCase()
  return (isLetterOfAnotherScript(alone) && latinLetter) || typed
}

function isLetterOfAnotherScript(character: string): boolean {
  return /^(?!\p{Script=Latin})\p{L}$/u.test(character)
}
