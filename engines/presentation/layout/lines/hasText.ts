/*
 * Tells whether some run holds text; blanks count as text.
 */
import type { RendererParagraph } from "../../renderer/RendererText.ts"

export function hasText({ runs }: RendererParagraph): boolean {
  return runs.some(({ text }) => text !== "")
}
