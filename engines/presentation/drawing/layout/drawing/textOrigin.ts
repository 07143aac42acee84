import {
  PRESENTATION_RUN_ATTRIBUTE,
  PRESENTATION_RUN_OFFSET_ATTRIBUTE
} from "../../markup/editorAttributes.ts"
import type { RendererParagraph } from "../../model/RendererText.ts"
import type { Segment } from "../lines/segments.ts"

/** Where a drawn text stands in its file. */
export interface TextOrigin {
  /** Its run among those of the paragraph that can be edited. */
  readonly run: number
  /** Where it begins in the run's text. */
  readonly offset: number
}

/** Null for what nobody can edit, such as a formula. */
export function originOf(
  { runs }: RendererParagraph,
  { runIndex, sourceStart }: Segment,
  offset: number
): TextOrigin | null {
  if (!runs[runIndex]?.handle) return null
  let run = 0
  for (let before = 0; before < runIndex; before++) if (runs[before]!.handle) run++
  return { run, offset: sourceStart + offset }
}

export const writeOrigin = (origin: TextOrigin | null, further = 0): string =>
  origin
    ? ` ${PRESENTATION_RUN_ATTRIBUTE}="${origin.run}" ${PRESENTATION_RUN_OFFSET_ATTRIBUTE}="${origin.offset + further}"`
    : ""
