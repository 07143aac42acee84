import type { RefObject } from "react"
import type { SivoKeyboardLayout } from "#shared/desktop/keybindings/index.ts"
import type { RecordedKeys } from "#shared/desktop/keybindings/rpc.ts"
import { recordedKeysFromKeyboardEvent } from "./recordedKeysFromKeyboardEvent.ts"

export interface RecorderListener {
  readonly onKeys: (keys: RecordedKeys) => void
  readonly onCancel: () => void
}

/**
 * Keeps all keys from the rest of the page while the recorder has the focus. Tab alone still leads
 * out of it and Escape ends it; neither can be a shortcut. Gives the function that ends it.
 */
export function listenToRecorder(
  recorder: RefObject<HTMLElement | null>,
  layout: SivoKeyboardLayout,
  { onKeys, onCancel }: RecorderListener
): () => void {
  const hear = (event: KeyboardEvent) => {
    if (event.target !== recorder.current) return
    const isAlone = !event.ctrlKey && !event.altKey && !event.metaKey
    if (isAlone && event.code === "Tab") return
    event.preventDefault()
    event.stopImmediatePropagation()
    if (isAlone && event.code === "Escape") {
      onCancel()
      return
    }
    const keys = recordedKeysFromKeyboardEvent(event, layout)
    if (keys) onKeys(keys)
  }
  // Dialogs hear Escape on its way down, so only the window is early enough.
  window.addEventListener("keydown", hear, { capture: true })
  return () => window.removeEventListener("keydown", hear, { capture: true })
}
