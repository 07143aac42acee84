import { sivoKeyComboParts } from "./display.ts"
import type { SivoKeyCombo } from "./keyCombo.ts"
import type { SivoPlatform } from "./modifiers.ts"

/** Whether somebody means a combination by what they have typed, such as "ctrl+k", "Ctrl K" or "⌘K". */
export function sivoKeyComboMatchesQuery(
  binding: SivoKeyCombo,
  query: string,
  platform: SivoPlatform
): boolean {
  const wanted = readKeys(query)
  const labels = sivoKeyComboParts(binding, platform).map((label) => label.toLowerCase())
  return (
    // One key alone is a letter of a search.
    wanted.length > 1 &&
    wanted.length === labels.length &&
    labels.every((label) => wanted.includes(nameOf(label)))
  )
}

/** What the symbols and the other names of keys are called here. */
const names: Readonly<Record<string, string>> = {
  "⌃": "ctrl",
  control: "ctrl",
  "⌥": "alt",
  option: "alt",
  opt: "alt",
  "⇧": "shift",
  "⌘": "meta",
  cmd: "meta",
  command: "meta",
  win: "meta",
  windows: "meta",
  super: "meta",
  escape: "esc",
  return: "enter",
  "↩": "enter",
  plus: "+"
}

const nameOf = (key: string): string => names[key] ?? key

const symbols = /[⌃⌥⇧⌘]/g

function readKeys(query: string): readonly string[] {
  const text = query.toLowerCase().replaceAll(symbols, (symbol) => `${symbol} `)
  // A plus at the end is a key, as in "ctrl++" and "ctrl +".
  const [, before = text, last = ""] = /^(.*[+\s])(\+)$/s.exec(text.trim()) ?? []
  return [...before.split(/[+\s]+/), last].filter((key) => key !== "").map(nameOf)
}
