import type { EditorContent } from "./EditorContent.ts"
import { isTyped } from "./pastedTexts.ts"

export const isBlank = (content: EditorContent): boolean =>
  content.every((run) => run.type === "text" && !run.content.trim())

/** One text after the other, with a blank line between them. */
export function joinMessages(first: EditorContent, second: EditorContent): EditorContent {
  if (isBlank(second)) return first
  if (isBlank(first)) return second
  const last = first.at(-1)
  const [next] = second
  const before = isTyped(last) ? last.content : ""
  const after = isTyped(next) ? next.content : ""
  return [
    ...(isTyped(last) ? first.slice(0, -1) : first),
    // Two texts side by side would count as one that was pasted.
    { type: "text", content: `${before}\n\n${after}` },
    ...(isTyped(next) ? second.slice(1) : second)
  ]
}
