import type { RendererContext } from "../../fonts/RendererContext.ts"
import { bidiLevels } from "../bidi/bidiLevels.ts"
import { cutAtLevels } from "../bidi/cutAtLevels.ts"
import { runDirections } from "../bidi/runDirections.ts"
import { type FacePart, faceParts } from "../faces/runFaces.ts"
import type { Segment } from "../lines/segments.ts"

export interface RunPart {
  readonly part: FacePart
  readonly segment: Segment
}

export interface FaceGroup {
  /** Odd ones run from right to left. */
  readonly level: number
  readonly parts: readonly RunPart[]
}

/**
 * Cuts a line into what becomes one text each. A rasteriser that misses a letter in one face draws the whole text
 * in another one that has them all, so each text has but one face. Where directions mix, too, we put the texts in
 * order; a text of one face is left to the renderers. Each emoji is a text of its own: some renderers need a picture
 * of it.
 */
export function groupByFace(
  segments: readonly Segment[],
  isRightToLeft: boolean,
  context: RendererContext
): readonly FaceGroup[] {
  const parts = segments.flatMap((segment) =>
    faceParts(segment.text, segment.properties, context).map((part): RunPart => ({ part, segment }))
  )
  const text = parts.map(({ part }) => part.text).join("")
  const directions = runDirections(segments, isRightToLeft)
  const hasOneFace = parts.every(({ part }) => isOneFace(part, parts[0]!.part))
  const base = isRightToLeft ? "R" : "L"
  if (hasOneFace && directions.every(({ direction }) => direction === base)) {
    return [{ level: isRightToLeft ? 1 : 0, parts }]
  }
  const levels = bidiLevels(text, isRightToLeft, directions)
  const groups: { readonly level: number; readonly parts: RunPart[] }[] = []
  let at = 0
  for (const { part, segment } of parts) {
    const { text, offset } = part
    for (const { level, start, end } of cutAtLevels(levels, at, text.length)) {
      const piece = { ...part, text: text.slice(start, end), offset: offset + start }
      const last = groups.at(-1)
      const isSame = last?.level === level && isOneFace(part, last.parts[0]!.part)
      if (isSame) last.parts.push({ part: piece, segment })
      else groups.push({ level, parts: [{ part: piece, segment }] })
    }
    at += text.length
  }
  return groups
}

function isOneFace(part: FacePart, other: FacePart): boolean {
  return part.font === other.font && !part.isEmoji && !other.isEmoji
}
