/** In the order in which macOS names them. */
const macSymbols = new Map([
  ["Ctrl", "⌃"],
  ["Alt", "⌥"],
  ["Shift", "⇧"],
  ["Command", "⌘"]
])

/** Keys with a sign or a name that is shorter on keyboards too. */
const keyLabels = new Map([
  ["Up", "↑"],
  ["Down", "↓"],
  ["Left", "←"],
  ["Right", "→"],
  ["PageUp", "PgUp"],
  ["PageDown", "PgDn"],
  ["Escape", "Esc"],
  ["Delete", "Del"],
  ["Insert", "Ins"]
])

/** "Ctrl+Shift+N" as a menu shows it: "Ctrl Shift N", or "⌃⇧N" on macOS. */
export function formatAccelerator(accelerator: string, platform = process.platform): string {
  // The last sign of "Ctrl++" is a key.
  const names: readonly string[] = accelerator.match(/[^+]+|\+$/g) ?? []
  const parts = names.map((name) => keyLabels.get(name) ?? name)
  if (platform !== "darwin") return parts.join(" ")
  const symbols = [...macSymbols].flatMap(([name, symbol]) => (parts.includes(name) ? symbol : []))
  return [...symbols, ...parts.filter((part) => !macSymbols.has(part))].join("")
}
