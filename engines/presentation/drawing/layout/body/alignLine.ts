import type { RendererParagraphProperties } from "../../model/RendererText.ts"
import { canBeSpaced, countCharacters } from "../faces/measureText.ts"
import { countSpaces } from "../lines/countSpaces.ts"
import type { Segment } from "../lines/segments.ts"

interface Room {
  /** Where the line begins at the earliest, from the side where the paragraph's text begins. */
  readonly start: number
  readonly width: number
  /** Where it ends at the latest, from the same side. */
  readonly room: number
  /** From one side to the other. */
  readonly textWidth: number
  readonly isEnd: boolean
}

const MOST_SQUEEZED = 0.03

export interface AlignedLine {
  /** Of the line's left end. */
  readonly x: number
  readonly width: number
  readonly wordSpacing: number
  readonly letterSpacing: number
}

export function alignLine(
  segments: readonly Segment[],
  { align, rightToLeft }: RendererParagraphProperties,
  { start, width, room, textWidth, isEnd }: Room
): AlignedLine {
  const spare = room - start - width
  const isStretched = align === "distribute" || (align === "justify" && !isEnd)
  // A line may be a little too long: its words were measured one by one.
  if (isStretched && spare > -MOST_SQUEEZED * width) {
    const stretched = stretchLine(segments, spare)
    if (stretched) {
      return { ...stretched, x: rightToLeft ? textWidth - room : start, width: width + spare }
    }
  }
  const atStart = rightToLeft ? "right" : "left"
  const side = align === "justify" || align === "distribute" ? atStart : align
  const before = side === "center" ? spare / 2 : side === atStart ? 0 : spare
  const x = rightToLeft ? textWidth - start - before - width : start + before
  return { x, width, wordSpacing: 0, letterSpacing: 0 }
}

/** Blanks take what is spare; where a text has none, all its characters do. */
function stretchLine(segments: readonly Segment[], spare: number) {
  const stretched = segments.slice(segments.findLastIndex(({ tab }) => tab) + 1)
  const spaces = stretched.reduce((sum, { text }) => sum + countSpaces(text), 0)
  if (spaces > 0) return { wordSpacing: spare / spaces, letterSpacing: 0 }
  if (!stretched.every(({ text }) => canBeSpaced(text))) return undefined
  const characters = stretched.reduce((sum, { text }) => sum + countCharacters(text), 0)
  return characters > 1 ? { wordSpacing: 0, letterSpacing: spare / (characters - 1) } : undefined
}
