export interface PressedKey {
  readonly key: string
  /** Of the key on a keyboard; empty for characters that have none of their own. */
  readonly code: string
  /** Bits as the protocol has them. */
  readonly modifiers: number
  /** Missing when the key types nothing. */
  readonly text?: string
  readonly windowsVirtualKeyCode?: number
}

const ALT = 1
const CONTROL = 2
const META = 4
const SHIFT = 8

/** By all the names that people and models have for them. */
const MODIFIERS: ReadonlyMap<string, number> = new Map([
  ["alt", ALT],
  ["option", ALT],
  ["control", CONTROL],
  ["ctrl", CONTROL],
  ["meta", META],
  ["command", META],
  ["cmd", META],
  ["shift", SHIFT]
])

const SYNONYMS: ReadonlyMap<string, string> = new Map([
  [" ", "space"],
  ["del", "delete"],
  ["down", "arrowdown"],
  ["esc", "escape"],
  ["left", "arrowleft"],
  ["return", "enter"],
  ["right", "arrowright"],
  ["up", "arrowup"]
])

type NamedKey = Omit<PressedKey, "modifiers">

const named = (code: string, windowsVirtualKeyCode: number, others: Partial<NamedKey> = {}) =>
  [code.toLowerCase(), { key: code, code, windowsVirtualKeyCode, ...others }] as const

const NAMED_KEYS: ReadonlyMap<string, NamedKey> = new Map([
  named("Backspace", 8),
  named("Tab", 9),
  named("Enter", 13, { text: "\r" }),
  named("Escape", 27),
  named("Space", 32, { key: " ", text: " " }),
  named("PageUp", 33),
  named("PageDown", 34),
  named("End", 35),
  named("Home", 36),
  named("ArrowLeft", 37),
  named("ArrowUp", 38),
  named("ArrowRight", 39),
  named("ArrowDown", 40),
  named("Insert", 45),
  named("Delete", 46),
  ...Array.from({ length: 12 }, (_, index) => named(`F${index + 1}`, 112 + index))
])

/** A key as "Enter", "a" or "Control+Shift+Tab". Null when there is no such key. */
export function parsePressKey(keySpec: string): PressedKey | null {
  const [, held = "", name = ""] = /^(.*\+)?(.+)$/su.exec(keySpec) ?? []
  let modifiers = 0
  for (const modifier of held.split("+").slice(0, -1)) {
    const bit = MODIFIERS.get(modifier.trim().toLowerCase())
    if (bit === undefined) return null
    modifiers |= bit
  }
  const lowerName = name.toLowerCase()
  const key = NAMED_KEYS.get(SYNONYMS.get(lowerName) ?? lowerName) ?? characterKey(name, modifiers)
  if (!key) return null
  const { text, ...silent } = key
  // With these it is a command, and types nothing.
  const isTyped = text !== undefined && (modifiers & (ALT | CONTROL | META)) === 0
  return { ...silent, modifiers, ...(isTyped && { text }) }
}

function characterKey(name: string, modifiers: number): NamedKey | null {
  if (!/^[^\p{C}]$/u.test(name)) return null
  const key = modifiers & SHIFT ? name.toUpperCase() : name
  const capital = name.toUpperCase()
  if (/^[A-Z]$/.test(capital)) {
    return { key, code: `Key${capital}`, text: key, windowsVirtualKeyCode: capital.charCodeAt(0) }
  }
  if (/^\d$/.test(name)) {
    return { key, code: `Digit${name}`, text: key, windowsVirtualKeyCode: name.charCodeAt(0) }
  }
  return { key, code: "", text: key }
}
