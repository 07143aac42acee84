import type { ElementState } from "#shared/records/presentations/PresentationState.ts"

/** By which word people call an element: what has a text is one. */
export function kindLabelKey(
  { kind, textParagraphs }: Pick<ElementState, "kind" | "textParagraphs">,
  isEditingText: boolean
): ElementState["kind"] | "text" {
  const hasText = textParagraphs.some(({ text }) => text !== "")
  return kind === "shape" && (isEditingText || hasText) ? "text" : kind
}
