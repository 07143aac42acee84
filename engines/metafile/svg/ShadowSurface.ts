import { flattenSegments } from "../geometry/flattenSegments.ts"
import { replaySegments } from "../geometry/PathBuilder.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import type { WorkBudget } from "../surface/WorkBudget.ts"
import type { SvgClip } from "./SvgClip.ts"

/** In pixels that are mixed one by one. */
const DRAWING_COST = 200
const FILLED_COST = 1 / 48
/** Each number of a clip's path. */
const CLIP_COST = 300
/**
 * What the first look at new pixels costs: a canvas then copies itself with its next drawing. Large ones get
 * fresh memory each time.
 */
const copyingCost = (size: number): number => size * (size > 1 << 23 ? 1 / 4 : 1 / 40)
/** Only the size of a shape is asked for. */
const FLATNESS = 100

interface Drawing {
  readonly clip: SvgClip | null
  /** Segments that enclose it, in surface pixels. */
  readonly around: readonly number[]
  readonly draw: (surface: DrawingSurface) => void
}

/**
 * The pixels of what an SVG surface drew, for raster operations that read them back. Most pictures never
 * do, so each drawing waits here, and all are made when the first pixel is asked for.
 */
export class ShadowSurface {
  readonly #make: () => DrawingSurface | null
  readonly #budget: WorkBudget | null
  #surface: DrawingSurface | null | undefined
  #waiting: Drawing[] = []

  constructor(make: () => DrawingSurface | null, budget: WorkBudget | null) {
    this.#make = make
    this.#budget = budget
  }

  /** `draw` meets a surface with default state and the clip in force. */
  later(clip: SvgClip | null, around: readonly number[], draw: Drawing["draw"]): void {
    if (this.#surface !== null) this.#waiting.push({ clip, around, draw })
  }

  /** The surface with all that was drawn so far, or null where none can be made. */
  drawn(): DrawingSurface | null {
    if (this.#surface === undefined) this.#surface = this.#make()
    const surface = this.#surface
    const waiting = this.#waiting
    this.#waiting = []
    if (surface && waiting.length > 0) {
      const { width, height } = surface.canvas
      if (!surface.takesPictures) this.#budget?.takePixels(copyingCost(width * height))
      drawAll(surface, waiting, this.#budget)
    }
    return surface
  }
}

function drawAll(
  surface: DrawingSurface,
  drawings: readonly Drawing[],
  budget: WorkBudget | null
): void {
  let held: SvgClip | null = null
  surface.save()
  for (const { clip, around, draw } of drawings) {
    // Our own surface counts by itself what it paints.
    const painting = surface.takesPictures ? 0 : costOf(around, surface.canvas)
    // Most clips are kept for many drawings, or only become narrower.
    const isNarrower = clip !== null && clip !== held && clip.parent === held
    const added = clip === held ? [] : isNarrower ? [clip] : partsOf(clip)
    const clipping = added.reduce((sum, { segs }) => sum + segs.length * CLIP_COST, 0)
    if (budget?.takePixels(painting + clipping) === false) break
    if (clip !== held && !isNarrower) {
      surface.restore()
      surface.save()
    }
    for (const part of added) addClip(surface, part)
    held = clip
    surface.save()
    draw(surface)
    surface.restore()
  }
  surface.restore()
}

function partsOf(clip: SvgClip | null): readonly SvgClip[] {
  return clip ? [clip, ...partsOf(clip.parent)] : []
}

/** What a drawing costs on a canvas of the platform: mostly the memory that it goes through. */
function costOf(
  around: readonly number[],
  { width, height }: { readonly width: number; readonly height: number }
): number {
  let [x0, y0, x1, y1] = [width, height, 0, 0]
  for (const { pts } of flattenSegments(around, FLATNESS)) {
    for (let i = 0; i < pts.length; i += 2) {
      x0 = Math.min(x0, Math.max(0, pts[i]!))
      y0 = Math.min(y0, Math.max(0, pts[i + 1]!))
      x1 = Math.max(x1, Math.min(width, pts[i]!))
      y1 = Math.max(y1, Math.min(height, pts[i + 1]!))
    }
  }
  return DRAWING_COST + Math.max(0, x1 - x0) * Math.max(0, y1 - y0) * FILLED_COST
}

function addClip(surface: DrawingSurface, { segs, rule }: SvgClip): void {
  surface.beginPath()
  replaySegments(surface, segs)
  surface.clip(rule)
}
