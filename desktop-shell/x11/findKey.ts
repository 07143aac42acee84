import { keysymNames } from "../system/keysymNames.ts"

/** What the keys of a keyboard type, as the X server tells it. */
export interface KeyboardMapping {
  readonly firstKeycode: number
  /** For each key its keysyms: alone and with Shift, then the same in a second layout, then the rest. */
  readonly keysyms: readonly (readonly number[])[]
}

export interface FoundKey {
  readonly keycode: number
  /** The character is on the key's upper half. */
  readonly needsShift: boolean
}

/** The number of a keysym's name, and of a character. */
export interface Keysyms {
  readonly ofName: (name: string) => number | undefined
  readonly ofCharacter: (character: string) => readonly number[]
}

/** Codes of the letter keys in their three rows, the same for all keyboards of an X server. */
const letterKeycodes = new Map(
  (
    [
      [24, "qwertyuiop"],
      [38, "asdfghjkl"],
      [52, "zxcvbnm"]
    ] as const
  ).flatMap(([first, row]) => Array.from(row, (letter, index) => [letter, first + index] as const))
)

const alone = [0, 2]
const withShift = [1, 3]

/** The key that an accelerator means by a name such as "K", "1" or "Space"; null when there is none. */
export function findKey(name: string, mapping: KeyboardMapping, keysyms: Keysyms): FoundKey | null {
  const character = name.toLowerCase()
  const keysymName = keysymNames[name]
  const wanted = keysymName
    ? [keysyms.ofName(keysymName)].filter((keysym) => keysym !== undefined)
    : keysyms.ofCharacter(character)
  const find = (columns: readonly number[]): number | undefined => {
    for (const column of columns) {
      const index = mapping.keysyms.findIndex((key) => wanted.includes(key[column] ?? 0))
      if (index !== -1) return mapping.firstKeycode + index
    }
    return undefined
  }
  const keycode = find(alone)
  if (keycode !== undefined) return { keycode, needsShift: false }
  const upperKeycode = find(withShift)
  if (upperKeycode !== undefined) {
    // Digits stay on their keys, also where those type something else alone. Num Lock does for the
    // keypad what Shift does for others.
    const isByPlace = /^\d$/.test(character) || keysymName !== undefined
    return { keycode: upperKeycode, needsShift: !isByPlace }
  }
  // A keyboard without Latin letters is used as if it had them.
  const letterKeycode = letterKeycodes.get(character)
  return letterKeycode === undefined ? null : { keycode: letterKeycode, needsShift: false }
}
