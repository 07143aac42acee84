import type { SivoChord, SivoKeyCombo } from "./keyCombo.ts"
import { modifierFamilies, type SivoModifierFamily, type SivoPlatform } from "./modifiers.ts"
import { sivoIgnoresShift } from "./shiftedKeys.ts"

interface CanonicalOverlapKey {
  readonly key: string
  readonly modifiers: Set<SivoModifierFamily>
  readonly ignoresShift: boolean
}

/** Signs on the keys that shortcuts find by their place, so that "!" and Shift with "1" are one. */
const SHIFTED_POSITION_CHARS: ReadonlyMap<string, string> = new Map([
  ["~", "`"],
  ["{", "["],
  ["}", "]"],
  ..."!@#$%^&*()".split("").map((sign, index) => [sign, String((index + 1) % 10)] as const)
])

const CHARACTERS_OF_CODES: Readonly<Record<string, string>> = {
  backquote: "`",
  backslash: "\\",
  bracketleft: "[",
  bracketright: "]",
  comma: ",",
  equal: "=",
  minus: "-",
  period: ".",
  quote: "'",
  semicolon: ";",
  slash: "/"
}

/** Whether two key combinations would be pressed by the same keys. */
export function sivoKeyCombosOverlap(
  left: SivoKeyCombo,
  right: SivoKeyCombo,
  platform: SivoPlatform
): boolean {
  if (left.type === "modifier" || right.type === "modifier") {
    return left.type === right.type && left.key === right.key
  }
  const one = canonicalOverlapKey(left, platform)
  const other = canonicalOverlapKey(right, platform)
  if (one.key !== other.key) return false
  if (one.ignoresShift || other.ignoresShift) {
    one.modifiers.delete("shift")
    other.modifiers.delete("shift")
  }
  return (
    one.modifiers.size === other.modifiers.size &&
    [...one.modifiers].every((family) => other.modifiers.has(family))
  )
}

function canonicalOverlapKey(binding: SivoChord, platform: SivoPlatform): CanonicalOverlapKey {
  const modifiers = modifierFamilies(binding, platform)
  const unshifted = SHIFTED_POSITION_CHARS.get(binding.key)
  if (unshifted !== undefined) {
    return { key: unshifted, modifiers: modifiers.add("shift"), ignoresShift: false }
  }
  return {
    key: pressedKey(binding.key),
    modifiers,
    ignoresShift: sivoIgnoresShift(binding.key)
  }
}

/** The character of a key that is named by its code: "keym" is the key that types "m". */
export function pressedKey(key: string): string {
  return CHARACTERS_OF_CODES[key] ?? /^(?:key|digit)([a-z\d])$/.exec(key)?.[1] ?? key
}
