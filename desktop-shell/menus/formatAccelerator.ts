/** In the order in which macOS names them. */
const macSymbols = new Map([
  ["Ctrl", "⌃"],
  ["Alt", "⌥"],
  ["Shift", "⇧"],
  ["Command", "⌘"]
])

/** "Ctrl+Shift+N" as a menu shows it: "Ctrl Shift N", or "⌃⇧N" on macOS. */
export function formatAccelerator(accelerator: string, platform = process.platform): string {
  // The last sign of "Ctrl++" is a key.
  const parts: readonly string[] = accelerator.match(/[^+]+|\+$/g) ?? []
  if (platform !== "darwin") return parts.join(" ")
  const symbols = [...macSymbols].flatMap(([name, symbol]) => (parts.includes(name) ? symbol : []))
  return [...symbols, ...parts.filter((part) => !macSymbols.has(part))].join("")
}
