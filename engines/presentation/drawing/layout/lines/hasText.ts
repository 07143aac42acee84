/*
 * Looks for a run with characters; blanks count, no runs give false.
 */
import type { RendererParagraph } from "../../model/RendererText.ts"

export function hasText({ runs }: RendererParagraph): boolean {
  return runs.some(({ text }) => text !== "")
}
