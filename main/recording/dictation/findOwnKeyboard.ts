import type { AppWindow } from "#desktop-shell"

/** The page is asked while somebody waits for their text. */
const PATIENCE_MS = 200

/** Where the app's own window would take a text. Null: another program has the keyboard, or a field that is free. */
export type OwnKeyboard =
  /** A button or nothing at all: the page would take a text and show none. */
  | "nowhere"
  /** Right behind a word or its full stop. */
  | "behind_text"
  | null

const probe = `(() => {
  const field = document.activeElement
  if (!document.hasFocus() || !field) return null
  if (field.matches("body, a, button, [role=button], [role=menuitem], [role=dialog], [role=alertdialog]")) {
    return "nowhere"
  }
  const readBefore = () => {
    if ("selectionStart" in field) return field.value.slice(0, field.selectionStart ?? 0)
    const selection = getSelection()
    if (!selection?.rangeCount) return ""
    const { startContainer, startOffset } = selection.getRangeAt(0)
    const around = startContainer instanceof Element ? startContainer : startContainer.parentElement
    const line = new Range()
    line.selectNodeContents(around.closest("p, li, td, pre, h1, h2, h3, h4, h5, h6") ?? around)
    line.setEnd(startContainer, startOffset)
    return line.toString()
  }
  return /[^\\s(\\[{«“‘"'/-]$/.test(readBefore()) ? "behind_text" : null
})()`

export async function findOwnKeyboard(mainWindow: AppWindow): Promise<OwnKeyboard> {
  if (mainWindow.isDestroyed()) return null
  try {
    return (await mainWindow.page.evaluate(probe, { timeoutMs: PATIENCE_MS })) as OwnKeyboard
  } catch {
    return null
  }
}
