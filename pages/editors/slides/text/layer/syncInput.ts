import type { TextEditingSession } from "../model/TextEditingSession.ts"

export interface FieldSelection {
  readonly anchor: number
  readonly focus: number
}

export function selectionOf(input: HTMLTextAreaElement): FieldSelection {
  const { selectionStart, selectionEnd, selectionDirection } = input
  return selectionDirection === "backward"
    ? { anchor: selectionEnd, focus: selectionStart }
    : { anchor: selectionStart, focus: selectionEnd }
}

/** The hidden field says what the draft says. To set what is there already would end a composition. */
export function syncInput(
  input: HTMLTextAreaElement,
  { text, anchor, focus }: Pick<TextEditingSession, "text" | "anchor" | "focus">
): void {
  if (input.value !== text) input.value = text
  const [start, end] = [Math.min(anchor, focus), Math.max(anchor, focus)]
  if (input.selectionStart === start && input.selectionEnd === end) return
  input.setSelectionRange(start, end, focus < anchor ? "backward" : "forward")
}
