import { flattenSegments } from "../geometry/flattenSegments.ts"
import { replaySegments } from "../geometry/PathBuilder.ts"
import type { DrawingSurface, FillRule } from "../surface/DrawingSurface.ts"
import type { WorkBudget } from "../surface/WorkBudget.ts"

/** A clip of an SVG surface: its own path, cut by its parent's. */
export interface SvgClip {
  readonly id: string
  readonly parent: SvgClip | null
  readonly segs: readonly number[]
  readonly rule: FillRule
}

/** In pixels that are mixed one by one. */
const DRAWING_COST = 200
const FILLED_COST = 1 / 48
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
    if (surface) drawAll(surface, waiting, this.#budget)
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
    if (!surface.takesPictures && budget?.takePixels(costOf(around, surface.canvas)) === false)
      break
    if (clip && clip !== held && clip.parent === held) {
      // Most clips are kept for many drawings, or only become narrower.
      addClip(surface, clip)
    } else if (clip !== held) {
      surface.restore()
      surface.save()
      for (let part = clip; part; part = part.parent) addClip(surface, part)
    }
    held = clip
    surface.save()
    draw(surface)
    surface.restore()
  }
  surface.restore()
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
