import { replaySegments } from "../geometry/PathBuilder.ts"
import type { DrawingSurface, FillRule } from "../surface/DrawingSurface.ts"

/** A clip of an SVG surface: its own path, cut by its parent's. */
export interface SvgClip {
  readonly id: string
  readonly parent: SvgClip | null
  readonly segs: readonly number[]
  readonly rule: FillRule
}

type Draw = (surface: DrawingSurface) => void

/**
 * The pixels of what an SVG surface drew, for raster operations that read them back. Most pictures never
 * do, so each drawing waits here, and all are made when the first pixel is asked for.
 */
export class ShadowSurface {
  readonly #make: () => DrawingSurface | null
  #surface: DrawingSurface | null | undefined
  #waiting: { readonly clip: SvgClip | null; readonly draw: Draw }[] = []

  constructor(make: () => DrawingSurface | null) {
    this.#make = make
  }

  /** `draw` meets a surface with default state and the clip in force. */
  later(clip: SvgClip | null, draw: Draw): void {
    if (this.#surface !== null) this.#waiting.push({ clip, draw })
  }

  /** The surface with all that was drawn so far, or null where none can be made. */
  drawn(): DrawingSurface | null {
    if (this.#surface === undefined) this.#surface = this.#make()
    const waiting = this.#waiting
    this.#waiting = []
    if (this.#surface) for (const { clip, draw } of waiting) drawClipped(this.#surface, clip, draw)
    return this.#surface
  }
}

function drawClipped(surface: DrawingSurface, clip: SvgClip | null, draw: Draw): void {
  surface.save()
  for (let part = clip; part; part = part.parent) {
    surface.beginPath()
    replaySegments(surface, part.segs)
    surface.clip(part.rule)
  }
  draw(surface)
  surface.restore()
}
