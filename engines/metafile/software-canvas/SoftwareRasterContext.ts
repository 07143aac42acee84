/*
 * Draws paths, pictures and lines into the premultiplied pixels of a SoftwareRasterCanvas. Path
 * segments are held in surface pixels, with the transform already applied. Areas pass through
 * #fillPolygons: polylines go to scanBands, whose runs reach a painter made from the paint and the
 * current state, by way of the clip mask if one is set. Wide strokes become outlines that are
 * filled in the same way, while those at most one pixel wide are plotted pixel by pixel. Text
 * changes no pixel and only leaves a marked quadrilateral on the canvas.
 */
import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { flattenSegments, type Polyline } from "../geometry/flattenSegments.ts"
import { inv, mapPoint, mulMatrix, type Matrix } from "../geometry/Matrix.ts"
import { mapSegments } from "../geometry/PathBuilder.ts"
import type { FillRule } from "../geometry/PathTarget.ts"
import { parseFont } from "../surface/cssFont.ts"
import type {
  DrawingSurface,
  PatternRepetition,
  PixelBlock,
  SurfaceImage,
  SurfacePaint,
  SurfaceTextMetrics
} from "../surface/DrawingSurface.ts"
import { estimateTextWidth } from "../surface/measureText.ts"
import { SurfaceWithState } from "../surface/SurfaceWithState.ts"
import type { WorkBudget } from "../surface/WorkBudget.ts"
import { clipAt, createClipMask, throughClip, type ClipMask } from "./ClipMask.ts"
import { createPainter, type Painter } from "./createPainter.ts"
import { cutDashes } from "./cutDashes.ts"
import { SoftwareGradient } from "./gradients.ts"
import { drawHairlines, hairlineCubicSegments } from "./hairlines.ts"
import { imageShader, makeShader, SoftwarePattern, type Shader } from "./paints.ts"
import { pointInPolylines } from "./pointInPolylines.ts"
import { scanBands, type PixelBox } from "./scanBands.ts"
import { SoftwareRasterCanvas } from "./SoftwareRasterCanvas.ts"
import { strokeOutline } from "./strokeOutline.ts"
import { textInkBox } from "./textInkBox.ts"

/**
 * Measured in surface pixels; work done in user units has to divide it by the scale first.
 */
const FLATTEN_TOLERANCE = 0.1

/**
 * A canvas of our own, for hosts without one. It draws what a browser's would, but no letters: where text
 * stands, it only remembers that the pixels are unknown. Once its budget is spent, it draws nothing more.
 */
export class SoftwareRasterContext extends SurfaceWithState<ClipMask> implements DrawingSurface {
  readonly takesPictures = true
  readonly canvas: SoftwareRasterCanvas & { getContext: () => SoftwareRasterContext }
  /**
   * Null means no limit: the painter then charges for nothing.
   */
  readonly #budget: WorkBudget | null

  constructor(canvas: SoftwareRasterCanvas, budget: WorkBudget | null = null) {
    super()
    // The canvas passed in is itself extended, not wrapped, so canvas and context refer to each
    // other from here on.
    this.canvas = Object.assign(canvas, { getContext: () => this })
    this.#budget = budget
  }

  fill(rule: FillRule = "nonzero"): void {
    // The path needs no transform any more, but the paint does, so #shader passes it on.
    this.#fillPolygons(this.#flattened(), rule, this.#shader(this.state.fillStyle))
  }

  stroke(): void {
    this.#strokeSegments(this.path.segs)
  }

  clip(rule: FillRule = "nonzero"): void {
    const { clip } = this.state
    // The clip so far goes in together with its bounds, since a canvas clip can only shrink.
    this.state.clip = createClipMask(this.#flattened(), rule, this.surfaceBounds(), clip)
  }

  isPointInPath(x: number, y: number, rule: FillRule = "nonzero"): boolean {
    return pointInPolylines(this.#flattened(), x, y, rule)
  }

  fillRect(x: number, y: number, w: number, h: number): void {
    const shader = this.#shader(this.state.fillStyle)
    this.#fillPolygons(flattenSegments(this.rectangle(x, y, w, h)), "nonzero", shader)
  }

  strokeRect(x: number, y: number, w: number, h: number): void {
    this.#strokeSegments(this.rectangle(x, y, w, h))
  }

  clearRect(x: number, y: number, w: number, h: number): void {
    // Numbers that aren't finite would spoil the outline, and an empty rectangle has nothing to
    // clear.
    if (![x, y, w, h].every((value) => Number.isFinite(value)) || w === 0 || h === 0) return
    const { gco, globalAlpha } = this.state
    // #painter reads operation and alpha from the state, so both are switched for this one fill
    // and put back after it. Opaque black under "destination-out" keeps nothing of a fully covered
    // pixel and a share of one at a slanted edge. The clip stays in force.
    this.state.gco = "destination-out"
    this.state.globalAlpha = 1
    const black = { solid: [0, 0, 0, 255] } as const
    this.#fillPolygons(flattenSegments(this.rectangle(x, y, w, h)), "nonzero", black)
    this.state.gco = gco
    this.state.globalAlpha = globalAlpha
  }

  drawImage(image: SurfaceImage, ...place: readonly number[]): void {
    const picture = sourcePixels(image)
    if (!picture || !place.every((value) => Number.isFinite(value))) return
    const { width, height } = picture
    // Eight numbers give source and target, four only the target, two only its corner. For a
    // picture of 30 by 40, the place (10, 20) yields source 0, 0, 30, 40 and target 10, 20, 30,
    // 40.
    const [sx = 0, sy = 0, sw = width, sh = height] = place.length === 8 ? place : []
    const [dx = 0, dy = 0, dw = sw, dh = sh] = place.length === 8 ? place.slice(4) : place
    // Comes before the matrix, which divides by the source size.
    if (sw === 0 || sh === 0 || dw === 0 || dh === 0) return
    // Takes source pixels to user units. With sx 10, sw 20, dx 100 and dw 40 the scale is 2 and
    // the offset 80, so column 10 lands at 100 and column 30 at 140.
    const toUser: Matrix = [dw / sw, 0, 0, dh / sh, dx - (sx * dw) / sw, dy - (sy * dh) / sh]
    const { transform, imageSmoothingEnabled } = this.state
    const shader = imageShader(picture, mulMatrix(toUser, transform), imageSmoothingEnabled, {
      wrapX: false,
      wrapY: false,
      extend: true
    })
    this.#fillPolygons(flattenSegments(this.rectangle(dx, dy, dw, dh)), "nonzero", shader)
  }

  putImageData({ data, width, height }: PixelBlock, x: number, y: number): void {
    const { canvas } = this
    // Starts and ends are cut to the surface: with y at -2 the first row taken is 2. Clip,
    // transform, alpha and operation play no part, as in any canvas.
    for (let row = Math.max(0, -y); row < Math.min(height, canvas.height - y); row++) {
      for (let column = Math.max(0, -x); column < Math.min(width, canvas.width - x); column++) {
        const from = (row * width + column) * 4
        const to = ((y + row) * canvas.width + x + column) * 4
        // The block has straight alpha, the surface premultiplied: 200 at alpha 128 is stored as
        // 100. Pixels are replaced, not mixed, so clear ones erase.
        const alpha = data[from + 3]! / 255
        canvas.data[to] = data[from]! * alpha
        canvas.data[to + 1] = data[from + 1]! * alpha
        canvas.data[to + 2] = data[from + 2]! * alpha
        canvas.data[to + 3] = data[from + 3]!
      }
    }
  }

  getImageData(x: number, y: number, w: number, h: number): PixelBlock {
    // A negative size reaches left or up from the corner: x 10 with w -5 reads columns 5 to 9.
    const [fx, fy, fw, fh] = [x, y, w, h].map(Math.floor) as [number, number, number, number]
    const width = Math.abs(fw)
    const height = Math.abs(fh)
    const data = this.canvas.readRgba(fx + Math.min(0, fw), fy + Math.min(0, fh), width, height)
    return { data, width, height }
  }

  createImageData(w: number, h: number): PixelBlock {
    return { data: new Uint8ClampedArray(w * h * 4), width: w, height: h }
  }

  createPattern(image: SurfaceImage, repetition: PatternRepetition): SoftwarePattern | null {
    const picture = sourcePixels(image)
    return picture && new SoftwarePattern(picture, repetition)
  }

  createLinearGradient(x0: number, y0: number, x1: number, y1: number): SoftwareGradient {
    return new SoftwareGradient("linear", [x0, y0, x1, y1])
  }

  createRadialGradient(
    ...coords: Parameters<DrawingSurface["createRadialGradient"]>
  ): SoftwareGradient {
    return new SoftwareGradient("radial", coords)
  }

  measureText(text: string): SurfaceTextMetrics {
    // Only the size of the font counts; at 20 the box rises 18 and drops 5.
    const { size } = parseFont(this.state.font)
    return {
      width: estimateTextWidth(text, size),
      fontBoundingBoxAscent: 0.9 * size,
      fontBoundingBoxDescent: 0.25 * size
    }
  }

  fillText(text: string, x: number, y: number, maxWidth?: number): void {
    const { globalAlpha, transform, clip, font, textAlign, textBaseline } = this.state
    const shader = this.#shader(this.state.fillStyle)
    const isClear = !shader || ("solid" in shader && shader.solid[3] === 0)
    // Text that would show nothing must not mark pixels as unknown. The sum x + y catches a bad
    // value in either.
    if (!text.trim() || !Number.isFinite(x + y) || globalAlpha <= 0 || isClear) return
    this.canvas.textDraws++
    // The box is in user units. Its corners are mapped one by one, so turned text gives a tilted
    // quadrilateral.
    const [x0, y0, x1, y1] = textInkBox(text, x, y, font, textAlign, textBaseline, maxWidth)
    const ring = [
      mapPoint(transform, x0, y0),
      mapPoint(transform, x1, y0),
      mapPoint(transform, x1, y1),
      mapPoint(transform, x0, y1)
    ]
    this.canvas.markUnknown(ring, clip)
  }

  /** The pixels that anything drawn now can reach. */
  surfaceBounds(): PixelBox {
    const { width, height } = this.canvas
    // The clip's box only bounds the work; its exact shape is applied by throughClip or clipAt.
    return this.state.clip?.box ?? { x0: 0, y0: 0, x1: width, y1: height }
  }

  #flattened(): readonly Polyline[] {
    return flattenSegments(this.path.segs, FLATTEN_TOLERANCE)
  }

  #shader(style: SurfacePaint): Shader | null {
    const { transform, imageSmoothingEnabled } = this.state
    return makeShader(style, transform, imageSmoothingEnabled)
  }

  #painter(shader: Shader | null): Painter | null {
    const { globalAlpha, gco } = this.state
    // Null tells the callers that there is nothing to paint.
    if (!shader || globalAlpha <= 0) return null
    return createPainter(this.canvas, shader, globalAlpha, gco, this.#budget)
  }

  #fillPolygons(polygons: readonly Polyline[], rule: FillRule, shader: Shader | null): void {
    const painter = this.#painter(shader)
    if (!painter) return
    const { clip } = this.state
    const visit = clip ? throughClip(clip, painter.paintBand) : painter.paintBand
    scanBands(polygons, rule, this.surfaceBounds(), visit, this.#budget)
  }

  #strokeSegments(segs: readonly number[]): void {
    const { transform, lineWidth } = this.state
    // A transform without an inverse gives no way back to user units, so nothing is stroked.
    const back = inv(transform)
    if (!back) return
    const [a, b, c, d] = transform
    // How wide the pen gets on the surface along each user axis. Width 2 under scales 0.5 and 0.25
    // gives 1 and 0.5, hence a hairline at 0.75 of its strength.
    const across = lineWidth * Math.hypot(a, b)
    const down = lineWidth * Math.hypot(c, d)
    if (across <= 1 && down <= 1) {
      this.#strokeHairlines(segs, back, (across + down) / 2)
      return
    }
    // Dashes and widths are those of user units, so the outline is made there.
    const scale = Math.sqrt(Math.abs(a * d - b * c))
    // At scale 4 the tolerance becomes 0.025 user units, which is again 0.1 pixel.
    const lines = flattenSegments(mapSegments(segs, back), FLATTEN_TOLERANCE / scale)
    const outline = strokeOutline(lines, this.state, transform)
    // "nonzero" keeps parts of the outline that overlap from cancelling each other.
    this.#fillPolygons(outline, "nonzero", this.#shader(this.state.strokeStyle))
  }

  #strokeHairlines(segs: readonly number[], back: Matrix, coverage: number): void {
    const painter = this.#painter(this.#shader(this.state.strokeStyle))
    if (!painter) return
    const { clip, lineCap, lineDash, transform } = this.state
    let lines = flattenSegments(segs, FLATTEN_TOLERANCE, hairlineCubicSegments)
    if (lineDash.length > 0) {
      // Dash lengths are in user units, so each line goes back there to be cut, and the dashes
      // return to the surface.
      lines = lines
        .flatMap((line) => cutDashes(mapped(line, back), this.state))
        .map((dash) => mapped(dash, transform))
    }
    const plot = (x: number, y: number, alpha: number) => {
      // Alpha 255 under a clip of 128 at coverage 0.5 gives a weight of about 0.25. The painter
      // itself drops pixels outside the surface.
      const shown = clip && alpha > 0 ? (alpha * clipAt(clip, x, y)) / 255 : alpha
      painter.paintPixel(x, y, (shown * coverage) / 255)
    }
    drawHairlines(lines, lineCap, this.canvas, plot, this.#budget)
  }
}

function mapped({ pts, closed }: Polyline, m: Matrix): Polyline {
  const moved: number[] = []
  for (let i = 0; i < pts.length; i += 2) {
    const { x, y } = mapPoint(m, pts[i]!, pts[i + 1]!)
    moved.push(x, y)
  }
  return { pts: moved, closed }
}

/** The straight pixels of a decoded picture, image data or a canvas of ours. */
function sourcePixels(image: SurfaceImage): DecodedPicture | null {
  // `pixels` builds a new array on each call, so a canvas can be drawn onto itself without reading
  // what it just wrote.
  if (image instanceof SoftwareRasterCanvas) {
    return { data: image.pixels, width: image.width, height: image.height }
  }
  return "data" in image && image.width > 0 && image.height > 0 ? image : null
}
