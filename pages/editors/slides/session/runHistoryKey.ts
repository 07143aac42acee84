import type { DeckSession } from "./DeckSession.ts"

/** The keys of undo and redo, pressed with Ctrl or the command key. False for any other. */
export function runHistoryKey(
  deck: DeckSession,
  { key, shiftKey }: Pick<KeyboardEvent, "key" | "shiftKey">
): boolean {
  const letter = key.toLowerCase()
  if (letter !== "z" && letter !== "y") return false
  deck.stepHistory(letter === "y" || shiftKey ? "redo" : "undo")
  return true
}
