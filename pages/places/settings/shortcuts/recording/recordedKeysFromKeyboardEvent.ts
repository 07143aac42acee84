import {
  sivoIgnoresShift,
  sivoKeyComboSchema,
  sivoKeyPosition,
  sivoTypedKey,
  type SivoKeyboardLayout,
  type SivoModifier
} from "#shared/desktop/keybindings/index.ts"
import type { RecordedKeys } from "#shared/desktop/keybindings/rpc.ts"

type KeyDown = Pick<
  KeyboardEvent,
  "key" | "code" | "repeat" | "ctrlKey" | "altKey" | "shiftKey" | "metaKey"
>

const modifierCode = /^(?:Control|Alt|Shift|Meta|OS)(?:Left|Right)$|^Fn(?:Lock)?$/

/** What a key press says for a shortcut; null while the user is still on the way to it. */
export function recordedKeysFromKeyboardEvent(
  event: KeyDown,
  layout: SivoKeyboardLayout
): RecordedKeys | null {
  if (event.repeat || modifierCode.test(event.code)) return null
  const key = keyFromKeyboardEvent(event, layout)
  if (key === null) return { _tag: "UnsupportedKey" }
  const held: readonly (readonly [SivoModifier, boolean])[] = [
    ["ctrl", event.ctrlKey],
    ["alt", event.altKey],
    ["shift", event.shiftKey && !sivoIgnoresShift(key)],
    ["meta", event.metaKey]
  ]
  const modifiers = held.filter(([, isHeld]) => isHeld).map(([name]) => name)
  const { success, data } = sivoKeyComboSchema.safeParse({ type: "chord", key, modifiers })
  return success ? { _tag: "Binding", binding: data } : { _tag: "UnsupportedKey" }
}

/**
 * The name under which a shortcut knows the key. Keys with a fixed place come first: what they type
 * differs from keyboard to keyboard.
 */
function keyFromKeyboardEvent(
  { key, code, altKey }: KeyDown,
  layout: SivoKeyboardLayout
): string | null {
  const place = code.toLowerCase()
  if (place === sivoKeyPosition("`", layout)) return "`"
  if (namedKeys.test(code)) return place
  const digit = /^Digit(\d)$/.exec(code)?.[1]
  if (digit !== undefined) return digit
  if (key === " ") return "space"
  if (key === "Dead" || key === "Unidentified") return null
  for (const bracket of ["[", "]"]) {
    if (place === sivoKeyPosition(bracket, layout)) return bracket
  }
  // As commands hear it: a letter of another script counts as the Latin one at its place.
  const typed = sivoTypedKey({ key, code, alt: altKey }, layout)
  return /^.$/u.test(typed) ? typed : null
}

const namedKeys = new RegExp(
  `^(?:${[
    "Arrow(?:Down|Left|Right|Up)",
    "Backspace|Delete|End|Enter|Escape|Home|Insert|PageDown|PageUp|PrintScreen|Space|Tab",
    String.raw`F\d{1,2}`,
    String.raw`Numpad(?:\d|Add|Decimal|Divide|Enter|Multiply|Subtract)`
  ].join("|")})$`
)
