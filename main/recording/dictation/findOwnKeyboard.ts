import type { AppWindow } from "#desktop-shell"

/** The page is asked while somebody waits for their text. */
const PATIENCE_MS = 200

/** What stands on both sides of the caret: as much as it takes to see whether a text needs a space there. */
export interface TextAtCaret {
  readonly before: string
  readonly after: string
  readonly isInTerminal?: true
}

/**
 * Where the app's own window would take a text. "nowhere" is a button, a row or nothing at all: the page would take a
 * text and show none. Null: another program has the keyboard.
 */
export type OwnKeyboard = "nowhere" | TextAtCaret | null

const probe = `(() => {
  const field = document.activeElement
  if (!document.hasFocus() || !field) return null
  if (!field.matches(":read-write, iframe, [role=grid]")) return "nowhere"
  if (field.closest("[data-desktop-shell-unpressed]")) return { before: "", after: "", isInTerminal: true }
  // A cell would keep a space at its end.
  const end = field.closest("[role=grid], [role=application]") ? "\\n" : ""
  const around = (before, after) => ({ before: before.slice(-3), after: after.slice(0, 3) || end })
  if ("selectionStart" in field) {
    const { value, selectionStart, selectionEnd } = field
    return around(value.slice(0, selectionStart ?? 0), value.slice(selectionEnd ?? value.length))
  }
  if (!field.isContentEditable || !getSelection().rangeCount) return around("", "")
  const range = getSelection().getRangeAt(0)
  const read = (node, restrict) => {
    const element = node instanceof Element ? node : node.parentElement
    const line = new Range()
    line.selectNodeContents(element.closest("p, li, td, pre, h1, h2, h3, h4, h5, h6") ?? element)
    restrict(line)
    return line.toString()
  }
  return around(
    read(range.startContainer, (line) => line.setEnd(range.startContainer, range.startOffset)),
    read(range.endContainer, (line) => line.setStart(range.endContainer, range.endOffset))
  )
})()`

export async function findOwnKeyboard(mainWindow: AppWindow): Promise<OwnKeyboard> {
  if (mainWindow.isDestroyed()) return null
  try {
    return (await mainWindow.page.evaluate(probe, { timeoutMs: PATIENCE_MS })) as OwnKeyboard
  } catch {
    return null
  }
}
