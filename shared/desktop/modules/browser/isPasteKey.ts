/** Whether a key as "Control+V" puts into a page what somebody has copied, wherever that was. */
export function isPasteKey(keySpec: string): boolean {
  const held = keySpec.toLowerCase().split("+")
  const name = held.pop()?.trim()
  const isHeld = (...names: readonly string[]) => held.some((key) => names.includes(key.trim()))
  if (name === "insert") return isHeld("shift")
  return name === "v" && isHeld("control", "ctrl", "meta", "command", "cmd")
}
