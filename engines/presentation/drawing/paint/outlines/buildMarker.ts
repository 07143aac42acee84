import type { ArrowEndpoint, ArrowSize, ArrowType } from "../../../reading/paint/SourceLine.ts"

/** The head of a line, in pixels. It points to the right, its tip at the origin. */
export interface LineHead {
  /** How far it reaches back from the tip. */
  readonly length: number
  /** How far the line is shortened, so that its stroke ends under the head. */
  readonly inset: number
  /** How far from the tip it is as wide as the line. */
  readonly cover: number
  /** How far it reaches beyond the line, to the sides and ahead. */
  readonly reach: number
  /** Takes its colour from the element around. */
  readonly markup: string
}

/** In widths of the line. */
const sizes: Readonly<Record<ArrowSize, number>> = { sm: 2, med: 3, lg: 5 }
/** Thinner lines have the heads of a line of two points, or nobody would see them. */
const THINNEST = 8 / 3

type DrawHead = (length: number, width: number, lineWidth: number) => LineHead

const heads: Readonly<Record<Exclude<ArrowType, "none">, DrawHead>> = {
  triangle: (length, width, lineWidth) => ({
    length,
    inset: length - lineWidth / 2,
    cover: (lineWidth * length) / width,
    reach: width / 2,
    markup: polygon(`0,0 ${-length},${width / 2} ${-length},${-width / 2}`)
  }),
  stealth: (length, width, lineWidth) => {
    const notch = 0.65 * length
    return {
      length,
      inset: Math.max(0, notch - lineWidth / 4),
      cover: (lineWidth * length) / width,
      reach: width / 2,
      markup: polygon(`0,0 ${-length},${width / 2} ${-notch},0 ${-length},${-width / 2}`)
    }
  },
  arrow: (length, width, lineWidth) => {
    // The corner of the two strokes is to touch the tip.
    const corner = (lineWidth * Math.hypot(length, width / 2)) / width
    const points = `${-length - corner},${width / 2} ${-corner},0 ${-length - corner},${-width / 2}`
    return {
      length: length + corner,
      inset: corner,
      cover: corner,
      reach: (width + lineWidth) / 2,
      markup:
        `<polyline points="${points}" fill="none" stroke-width="${lineWidth}" ` +
        `stroke-linejoin="miter" stroke-miterlimit="10" stroke-linecap="round"/>`
    }
  },
  diamond: (length, width) => ({
    length: length / 2,
    inset: 0,
    cover: 0,
    reach: Math.max(length, width) / 2,
    markup: polygon(`${length / 2},0 0,${width / 2} ${-length / 2},0 0,${-width / 2}`)
  }),
  oval: (length, width) => ({
    length: length / 2,
    inset: 0,
    cover: 0,
    reach: Math.max(length, width) / 2,
    markup: `<ellipse rx="${length / 2}" ry="${width / 2}" stroke="none"/>`
  })
}

/** Nothing for a line without an end. */
export function buildMarker(end: ArrowEndpoint | null, lineWidth: number): LineHead | undefined {
  if (!end || end.type === "none") return undefined
  const base = Math.max(THINNEST, lineWidth)
  return heads[end.type](sizes[end.length] * base, sizes[end.width] * base, lineWidth)
}

function polygon(points: string): string {
  return `<polygon points="${points}" stroke="none"/>`
}
