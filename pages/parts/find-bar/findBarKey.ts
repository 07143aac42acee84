type Key = Pick<KeyboardEvent, "key" | "metaKey" | "ctrlKey" | "altKey" | "shiftKey">

/** What a key means in the find bar; null when the field has it. */
export function findBarKey(
  { key, metaKey, ctrlKey, altKey, shiftKey }: Key,
  isMac: boolean
): "next" | "previous" | "close" | null {
  if (key === "Escape") return "close"
  const isMod = isMac ? metaKey && !ctrlKey : ctrlKey && !metaKey
  const isStep =
    (key.toLowerCase() === "g" && isMod && !altKey) ||
    (key === "F3" && !metaKey && !ctrlKey && !altKey)
  if (!isStep) return null
  return shiftKey ? "previous" : "next"
}
