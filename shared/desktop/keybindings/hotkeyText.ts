import type { SivoPlatform } from "./modifiers.ts"

/** A combination that somebody wrote as a text, such as "ctrl+shift+k". */
export interface Hotkey {
  readonly alt: boolean
  readonly ctrl: boolean
  readonly shift: boolean
  readonly meta: boolean
  readonly mod: boolean
  /** What is pressed with them. Absent when the text names modifiers only. */
  readonly keys?: readonly string[]
}

const RESERVED_MODIFIER_KEYWORDS = new Set(["alt", "ctrl", "control", "shift", "meta", "mod"])

const keyAliases: Readonly<Record<string, string>> = {
  esc: "escape",
  return: "enter",
  " ": "space",
  left: "arrowleft",
  right: "arrowright",
  up: "arrowup",
  down: "arrowdown",
  option: "alt",
  cmd: "meta",
  command: "meta"
}

const normalizeKey = (key: string): string => {
  const name = key.trim() || key
  return keyAliases[name] ?? name
}

export function parseHotkey(hotkey: string, splitKey = "+"): Hotkey {
  // Not by the user's language: "SHIFT" has another small i in Turkish.
  const parts = hotkey.toLowerCase().split(splitKey).map(normalizeKey)
  const keys = parts.filter((part) => !RESERVED_MODIFIER_KEYWORDS.has(part))
  return {
    alt: parts.includes("alt"),
    ctrl: parts.includes("ctrl") || parts.includes("control"),
    shift: parts.includes("shift"),
    meta: parts.includes("meta"),
    mod: parts.includes("mod"),
    ...(keys.length > 0 && { keys })
  }
}

const MAC_MODIFIER_ORDER = ["fn", "ctrl", "control", "alt", "shift", "meta", "mod"]
const WIN_MODIFIER_ORDER = ["fn", "meta", "mod", "ctrl", "control", "alt", "shift"]

/** Modifiers as the platform names them, then the other keys by the alphabet. */
export function sortModifiers(keys: readonly string[], platform: SivoPlatform): readonly string[] {
  const order = platform === "macos" ? MAC_MODIFIER_ORDER : WIN_MODIFIER_ORDER
  const placeOf = (key: string): number => order.indexOf(key.toLowerCase())
  const modifiers = keys.filter((key) => placeOf(key) !== -1)
  const others = keys.filter((key) => placeOf(key) === -1)
  return [
    ...modifiers.toSorted((left, right) => placeOf(left) - placeOf(right)),
    ...others.toSorted((left, right) =>
      left.localeCompare(right, undefined, { sensitivity: "base" })
    )
  ]
}
