import { flushSync } from "react-dom"

/** Escape is meant for what lies below a tooltip, which is gone when that hears of the key. */
export function closeBeforeEscape(close: () => void): () => void {
  const follow = (event: KeyboardEvent): void => {
    if (event.key === "Escape") flushSync(close)
  }
  window.addEventListener("keydown", follow, true)
  return () => window.removeEventListener("keydown", follow, true)
}
