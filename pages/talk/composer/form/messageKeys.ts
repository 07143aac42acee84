import type { RichTextEditorHandle } from "../editor/RichTextEditorHandle.ts"

export interface SubmitKeyOptions {
  readonly submitsOnEnter: boolean
  /** Mod+Enter runs a command of the surface. */
  readonly leavesModEnterToCommands: boolean
  /** Its state alone decides whether a message can be sent. */
  readonly submitButton: HTMLButtonElement | null
  /** Something is in the way. */
  readonly onHeldBack: () => void
}

/** Enter sends. True: the editor must not make a new line of it, whether something was sent or not. */
export function handleSubmitEvent(
  event: KeyboardEvent,
  { submitsOnEnter, leavesModEnterToCommands, submitButton, onHeldBack }: SubmitKeyOptions
): boolean {
  if (!submitsOnEnter || event.key !== "Enter" || event.shiftKey || event.isComposing) return false
  if (leavesModEnterToCommands && isModEnter(event)) return false
  event.preventDefault()
  // Held down, the key would send whatever comes next, too.
  if (event.repeat) return true
  if (submitButton && !submitButton.disabled) submitButton.click()
  else onHeldBack()
  return true
}

export const isModEnter = ({ key, ctrlKey, metaKey, altKey }: KeyboardEvent): boolean =>
  key === "Enter" && (ctrlKey || metaKey) && !altKey

export interface ArrowKeyOptions {
  readonly isCursorAt: RichTextEditorHandle["isCursorAt"]
  /** Earlier messages are being looked through: the arrows go on with it wherever the cursor is. */
  readonly isBrowsingHistory: () => boolean
  readonly handleArrowUpAtBoundary: () => boolean
  readonly handleArrowDownAtBoundary: () => boolean
}

/** Up at the start of the text and down at its end lead out of it. True: the key is used up. */
export function handleArrowEvent(event: KeyboardEvent, options: ArrowKeyOptions): boolean {
  if (event.shiftKey || event.ctrlKey || event.altKey || event.metaKey) return false
  const isCollapsed = getSelection()?.isCollapsed ?? true
  const isAt = (edge: "start" | "end") =>
    isCollapsed && (options.isCursorAt(edge) || options.isBrowsingHistory())
  const isUsed =
    (event.key === "ArrowUp" && isAt("start") && options.handleArrowUpAtBoundary()) ||
    (event.key === "ArrowDown" && isAt("end") && options.handleArrowDownAtBoundary())
  if (!isUsed) return false
  event.preventDefault()
  event.stopPropagation()
  return true
}
