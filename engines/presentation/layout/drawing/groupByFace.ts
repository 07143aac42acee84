import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { RendererRunProperties } from "../../renderer/RendererText.ts"
import { bidiLevels } from "../bidi/bidiLevels.ts"
import { type FacePart, faceParts } from "../faces/runFaces.ts"
import type { Segment } from "../lines/segments.ts"

export interface RunPart {
  readonly part: FacePart
  readonly properties: RendererRunProperties
}

export interface FaceGroup {
  /** Odd ones run from right to left. */
  readonly level: number
  readonly parts: readonly RunPart[]
}

const FROM_THE_RIGHT = /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc]/

/**
 * Cuts a line into what becomes one text each. A rasteriser that misses a letter in one face draws the whole text
 * in another one that has them all, so each text has but one face. Where directions mix, too, we put the texts in
 * order; a text of one face is left to the renderers.
 */
export function groupByFace(
  segments: readonly Segment[],
  isRightToLeft: boolean,
  context: RendererContext
): readonly FaceGroup[] {
  const parts = segments.flatMap(({ text, properties }) =>
    faceParts(text, properties, context).map((part): RunPart => ({ part, properties }))
  )
  const ownLevel = isRightToLeft ? 1 : 0
  if (parts.every(({ part }) => part.font === parts[0]!.part.font))
    return [{ level: ownLevel, parts }]
  const text = parts.map(({ part }) => part.text).join("")
  const hasOrder = isRightToLeft || FROM_THE_RIGHT.test(text)
  const levels = hasOrder ? bidiLevels(text, isRightToLeft) : new Uint8Array(text.length)
  const groups: { readonly level: number; readonly parts: RunPart[] }[] = []
  let at = 0
  for (const { part, properties } of parts) {
    for (const piece of cutAtLevels(part, levels, at)) {
      const level = levels[at]!
      const last = groups.at(-1)
      const drawn = { part: piece, properties }
      if (last?.level === level && last.parts[0]!.part.font === piece.font) last.parts.push(drawn)
      else groups.push({ level, parts: [drawn] })
      at += piece.text.length
    }
  }
  return groups
}

function cutAtLevels(part: FacePart, levels: Uint8Array, start: number): readonly FacePart[] {
  const pieces: FacePart[] = []
  const { text, offset } = part
  for (let from = 0, to = 0; from < text.length; from = to) {
    to = from + 1
    while (to < text.length && levels[start + to] === levels[start + from]) to++
    pieces.push({ ...part, text: text.slice(from, to), offset: offset + from })
  }
  return pieces
}
