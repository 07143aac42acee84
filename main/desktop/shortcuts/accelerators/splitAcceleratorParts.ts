/** "Ctrl++" has the parts "Ctrl" and "+". */
export function splitAcceleratorParts(accelerator: string): string[] {
  const text = accelerator.trim()
  // Splitting "Ctrl++" directly would leave two empty parts, which the filter drops, and the plus
  // key with them.
  const hasPlusKey = text.endsWith("++")
  const parts = (hasPlusKey ? text.slice(0, -2) : text)
    .split("+")
    .map((part) => part.trim())
    .filter(Boolean)
  return hasPlusKey ? [...parts, "+"] : parts
}
