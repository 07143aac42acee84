import type { HintedGlyph } from "../hinting/HintedSize.ts"
import { monoBox } from "./monoBox.ts"
import { FLAG, PREC, Raster, type Profile } from "./Raster.ts"

/** Places are those of the top left pixel from the origin of the glyph, y upward. */
export interface GlyphBitmap {
  readonly width: number
  readonly height: number
  readonly left: number
  readonly top: number
  /** One value a pixel, row by row from the top. */
  readonly data: Uint8Array
}

/** What becomes of thin parts that pass between the centres of the pixels. */
interface DropOuts {
  /** The pixel nearer to the middle, not simply the left one. */
  readonly smart: boolean
  readonly keepsStubs: boolean
}

const dropOutsOfType: Partial<Record<number, DropOuts>> = {
  0: { smart: false, keepsStubs: true },
  1: { smart: false, keepsStubs: false },
  4: { smart: true, keepsStubs: true },
  5: { smart: true, keepsStubs: false }
}

/** A stem of one pixel stays one, though rounding made it that much wider. */
const PREC_JITTER = 480
const MOST_PIXELS = 1 << 24

interface Crossing {
  readonly x: number
  /** It lies on the centre of a pixel that stays out. */
  readonly isOut: boolean
  readonly profile: Profile
}

interface Span {
  readonly left: Crossing
  readonly right: Crossing
}

/** The pixels of a glyph in black and white: those whose centres lie inside. Null when there are none. */
export function scanGlyph(glyph: HintedGlyph, directedTies = false): GlyphBitmap | null {
  const box = monoBox(glyph)
  if (!box) return null
  const width = box.xMax - box.xMin
  const height = box.yMax - box.yMin
  if (width * height > MOST_PIXELS) return null
  const data = new Uint8Array(width * height)
  const at = (x: number, y: number) => (box.yMax - 1 - y) * width + x - box.xMin
  const isInside = (x: number, y: number) =>
    x >= box.xMin && x < box.xMax && y >= box.yMin && y < box.yMax
  const raster = new Raster(glyph.scanType & 7)
  raster.directedTies = directedTies
  // A font that never speaks of drop-outs means no harm to its thin parts.
  const dropOuts = glyph.scanControl || !glyph.scanSet ? dropOutsOfType[glyph.scanType] : undefined

  const thin: { readonly span: Span; readonly line: number; readonly flipped: boolean }[] = []
  for (const flipped of dropOuts ? [false, true] : [false]) {
    const [min, max] = flipped ? [box.xMin, box.xMax] : [box.yMin, box.yMax]
    if (!raster.convert(glyph, flipped, min * PREC, (max - 1) * PREC)) continue
    for (const [line, crossings] of crossingsByRow(raster)) {
      for (const span of spansOf(crossings)) {
        const [first, last] = pixelsOf(span)
        if (first > last) thin.push({ span, line, flipped })
        else if (!flipped) {
          for (let x = Math.max(first, box.xMin); x <= last && x < box.xMax; x++) {
            data[at(x, line)] = 1
          }
        }
      }
    }
  }
  if (!dropOuts) return { width, height, left: box.xMin, top: box.yMax, data }
  // After all others: a pixel that is on already closes the gap.
  for (const { span, line, flipped } of thin) {
    if (!dropOuts.keepsStubs && isStub(span, line)) continue
    const [after, before] = pixelsOf(span)
    const nearest = Math.floor((span.left.x + span.right.x) / 2 / PREC + 0.5)
    const chosen = dropOuts.smart ? nearest : before
    const candidates = [chosen, chosen === before ? after : before]
    const places = candidates
      .map((place) => (flipped ? ([line, place] as const) : ([place, line] as const)))
      .filter(([x, y]) => isInside(x, y))
      .map(([x, y]) => at(x, y))
    if (places.length > 0 && places.every((place) => data[place] === 0)) data[places[0]!] = 1
  }
  return { width, height, left: box.xMin, top: box.yMax, data }
}

function crossingsByRow(raster: Raster): ReadonlyMap<number, Crossing[]> {
  const rows = new Map<number, Crossing[]>()
  for (const profile of raster.profiles) {
    const way = profile.flags & FLAG.flowUp ? 1 : -1
    for (const [index, x] of profile.xs.entries()) {
      profile.offset = index
      const crossing = { x, profile, isOut: raster.tieExcluded(profile) }
      const row = profile.start + index * way
      const crossings = rows.get(row)
      if (crossings) crossings.push(crossing)
      else rows.set(row, [crossing])
    }
  }
  return rows
}

/** Inside is where the contours wind around a place at least once. */
function spansOf(crossings: Crossing[]): readonly Span[] {
  const spans: Span[] = []
  let winding = 0
  let left: Crossing | null = null
  for (const crossing of crossings.toSorted((a, b) => a.x - b.x)) {
    left ??= crossing
    winding += crossing.profile.flags & FLAG.flowUp ? 1 : -1
    if (winding === 0) {
      spans.push({ left, right: crossing })
      left = null
    }
  }
  return spans
}

/** The first and the last pixel with its centre in the span; the other way round when there is none. */
function pixelsOf({ left, right }: Span): readonly [first: number, last: number] {
  const first = Math.ceil(left.x / PREC) + (left.isOut ? 1 : 0)
  const last = Math.floor(right.x / PREC) - (right.isOut ? 1 : 0)
  const width = right.x - left.x
  return [first, width > PREC && width <= PREC + PREC_JITTER ? first : last]
}

/** The outline only dips into the row here and turns back, so nothing is torn without the pixel. */
function isStub({ left, right }: Span, row: number): boolean {
  const a = left.profile
  const b = right.profile
  if (a.next !== b && b.next !== a) return false
  // A shallow bend that is wide belongs to a bowl.
  const isWide = right.x - left.x >= PREC / 2
  const [topA, topB] = [endsOf(a)[1], endsOf(b)[1]]
  const [bottomA, bottomB] = [endsOf(a)[0], endsOf(b)[0]]
  const turnsAbove = topA === row && topB === row
  const turnsBelow = bottomA === row && bottomB === row
  return (
    (turnsAbove && !(isWide && a.flags & FLAG.overshootTop)) ||
    (turnsBelow && !(isWide && a.flags & FLAG.overshootBottom))
  )
}

function endsOf({ start, height, flags }: Profile): readonly [bottom: number, top: number] {
  return flags & FLAG.flowUp ? [start, start + height - 1] : [start - height + 1, start]
}
