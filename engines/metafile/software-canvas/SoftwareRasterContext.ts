import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { flattenSegments, type Polyline } from "../geometry/flattenSegments.ts"
import { IDENTITY, inv, mapPoint, mulMatrix, type Matrix } from "../geometry/Matrix.ts"
import { mapSegments, PathBuilder } from "../geometry/PathBuilder.ts"
import { parseFont } from "../surface/cssFont.ts"
import type {
  DrawingSurface,
  FillRule,
  PatternRepetition,
  PixelBlock,
  SurfaceImage,
  SurfacePaint,
  SurfaceTextMetrics
} from "../surface/DrawingSurface.ts"
import { estimateTextWidth } from "../surface/measureText.ts"
import { clipAt, createClipMask, type ClipMask, type PixelBox } from "./ClipMask.ts"
import { compositePixel } from "./compositePixel.ts"
import {
  imageShader,
  makeShader,
  SoftwareGradient,
  SoftwarePattern,
  type Premultiplied,
  type Shader
} from "./paints.ts"
import { pointInPolylines } from "./pointInPolylines.ts"
import { scanCoverage } from "./scanCoverage.ts"
import { SoftwareRasterCanvas } from "./SoftwareRasterCanvas.ts"
import { strokeOutline } from "./strokeOutline.ts"
import { textInkBox } from "./textInkBox.ts"

interface SoftwareState {
  transform: Matrix
  fillStyle: SurfacePaint
  strokeStyle: SurfacePaint
  lineWidth: number
  lineCap: DrawingSurface["lineCap"]
  lineJoin: DrawingSurface["lineJoin"]
  miterLimit: number
  lineDash: readonly number[]
  lineDashOffset: number
  globalAlpha: number
  gco: string
  font: string
  textAlign: DrawingSurface["textAlign"]
  textBaseline: DrawingSurface["textBaseline"]
  imageSmoothingEnabled: boolean
  clip: ClipMask | null
}

const startState: SoftwareState = {
  transform: IDENTITY,
  fillStyle: "#000000",
  strokeStyle: "#000000",
  lineWidth: 1,
  lineCap: "butt",
  lineJoin: "miter",
  miterLimit: 10,
  lineDash: [],
  lineDashOffset: 0,
  globalAlpha: 1,
  gco: "source-over",
  font: "10px sans-serif",
  textAlign: "start",
  textBaseline: "alphabetic",
  imageSmoothingEnabled: true,
  clip: null
}

const FLATTEN_TOLERANCE = 0.1

/**
 * A canvas of our own, for hosts without one. It draws what a browser's would, but no letters: where text
 * stands, it only remembers that the pixels are unknown.
 */
export class SoftwareRasterContext implements DrawingSurface {
  readonly takesPictures = true
  readonly canvas: SoftwareRasterCanvas & { getContext: () => SoftwareRasterContext }
  #state: SoftwareState = { ...startState }
  readonly #stack: SoftwareState[] = []
  readonly #path = new PathBuilder()
  readonly #color: Premultiplied = [0, 0, 0, 0]

  constructor(canvas: SoftwareRasterCanvas) {
    this.canvas = Object.assign(canvas, { getContext: () => this })
  }

  get fillStyle(): SurfacePaint {
    return this.#state.fillStyle
  }
  set fillStyle(paint: SurfacePaint) {
    this.#state.fillStyle = paint
  }
  get strokeStyle(): SurfacePaint {
    return this.#state.strokeStyle
  }
  set strokeStyle(paint: SurfacePaint) {
    this.#state.strokeStyle = paint
  }
  get lineWidth(): number {
    return this.#state.lineWidth
  }
  set lineWidth(width: number) {
    if (width > 0 && Number.isFinite(width)) this.#state.lineWidth = width
  }
  get lineCap(): SoftwareState["lineCap"] {
    return this.#state.lineCap
  }
  set lineCap(cap: SoftwareState["lineCap"]) {
    this.#state.lineCap = cap
  }
  get lineJoin(): SoftwareState["lineJoin"] {
    return this.#state.lineJoin
  }
  set lineJoin(join: SoftwareState["lineJoin"]) {
    this.#state.lineJoin = join
  }
  get miterLimit(): number {
    return this.#state.miterLimit
  }
  set miterLimit(limit: number) {
    if (limit > 0 && Number.isFinite(limit)) this.#state.miterLimit = limit
  }
  get lineDashOffset(): number {
    return this.#state.lineDashOffset
  }
  set lineDashOffset(offset: number) {
    if (Number.isFinite(offset)) this.#state.lineDashOffset = offset
  }
  get globalAlpha(): number {
    return this.#state.globalAlpha
  }
  set globalAlpha(alpha: number) {
    if (alpha >= 0 && alpha <= 1) this.#state.globalAlpha = alpha
  }
  get globalCompositeOperation(): string {
    return this.#state.gco
  }
  set globalCompositeOperation(operation: string) {
    this.#state.gco = operation
  }
  get font(): string {
    return this.#state.font
  }
  set font(font: string) {
    this.#state.font = font
  }
  get textAlign(): SoftwareState["textAlign"] {
    return this.#state.textAlign
  }
  set textAlign(align: SoftwareState["textAlign"]) {
    this.#state.textAlign = align
  }
  get textBaseline(): SoftwareState["textBaseline"] {
    return this.#state.textBaseline
  }
  set textBaseline(baseline: SoftwareState["textBaseline"]) {
    this.#state.textBaseline = baseline
  }
  get imageSmoothingEnabled(): boolean {
    return this.#state.imageSmoothingEnabled
  }
  set imageSmoothingEnabled(smooth: boolean) {
    this.#state.imageSmoothingEnabled = smooth
  }

  save(): void {
    this.#stack.push({ ...this.#state })
  }
  restore(): void {
    const saved = this.#stack.pop()
    if (!saved) return
    this.#state = saved
    this.#path.transform = saved.transform
  }
  setTransform(a: number, b: number, c: number, d: number, e: number, f: number): void {
    this.#state.transform = [a, b, c, d, e, f]
    this.#path.transform = this.#state.transform
  }
  setLineDash(lengths: readonly number[]): void {
    if (!lengths.every((length) => length >= 0 && Number.isFinite(length))) return
    this.#state.lineDash = lengths.length % 2 === 0 ? [...lengths] : [...lengths, ...lengths]
  }

  beginPath(): void {
    this.#path.reset()
  }
  moveTo(x: number, y: number): void {
    this.#path.moveTo(x, y)
  }
  lineTo(x: number, y: number): void {
    this.#path.lineTo(x, y)
  }
  bezierCurveTo(ax: number, ay: number, bx: number, by: number, x: number, y: number): void {
    this.#path.bezierCurveTo(ax, ay, bx, by, x, y)
  }
  arcTo(x1: number, y1: number, x2: number, y2: number, radius: number): void {
    this.#path.arcTo(x1, y1, x2, y2, radius)
  }
  ellipse(...args: Parameters<DrawingSurface["ellipse"]>): void {
    this.#path.ellipse(...args)
  }
  rect(x: number, y: number, w: number, h: number): void {
    this.#path.rect(x, y, w, h)
  }
  closePath(): void {
    this.#path.closePath()
  }

  fill(rule: FillRule = "nonzero"): void {
    this.#paint(this.#flattened(), rule, this.#shader(this.#state.fillStyle))
  }

  stroke(): void {
    this.#strokeSegments(this.#path.segs)
  }

  clip(rule: FillRule = "nonzero"): void {
    const { clip } = this.#state
    this.#state.clip = createClipMask(this.#flattened(), rule, this.surfaceBounds(), clip)
  }

  isPointInPath(x: number, y: number, rule: FillRule = "nonzero"): boolean {
    return pointInPolylines(this.#flattened(), x, y, rule)
  }

  fillRect(x: number, y: number, w: number, h: number): void {
    this.#paint(this.#rectangle(x, y, w, h), "nonzero", this.#shader(this.#state.fillStyle))
  }

  strokeRect(x: number, y: number, w: number, h: number): void {
    const path = new PathBuilder()
    path.transform = this.#state.transform
    path.rect(x, y, w, h)
    this.#strokeSegments(path.segs)
  }

  clearRect(x: number, y: number, w: number, h: number): void {
    if (![x, y, w, h].every((value) => Number.isFinite(value)) || w === 0 || h === 0) return
    const { gco, globalAlpha } = this.#state
    this.#state.gco = "destination-out"
    this.#state.globalAlpha = 1
    this.#paint(this.#rectangle(x, y, w, h), "nonzero", { solid: [0, 0, 0, 255] })
    this.#state.gco = gco
    this.#state.globalAlpha = globalAlpha
  }

  drawImage(image: SurfaceImage, ...place: readonly number[]): void {
    const picture = sourcePixels(image)
    if (!picture || !place.every((value) => Number.isFinite(value))) return
    const { width, height } = picture
    const [sx = 0, sy = 0, sw = width, sh = height] = place.length === 8 ? place : []
    const [dx = 0, dy = 0, dw = sw, dh = sh] = place.length === 8 ? place.slice(4) : place
    if (sw === 0 || sh === 0 || dw === 0 || dh === 0) return
    const toUser: Matrix = [dw / sw, 0, 0, dh / sh, dx - (sx * dw) / sw, dy - (sy * dh) / sh]
    const { transform, imageSmoothingEnabled } = this.#state
    const shader = imageShader(picture, mulMatrix(toUser, transform), imageSmoothingEnabled)
    this.#paint(this.#rectangle(dx, dy, dw, dh), "nonzero", shader)
  }

  putImageData({ data, width, height }: PixelBlock, x: number, y: number): void {
    const { canvas } = this
    for (let row = Math.max(0, -y); row < Math.min(height, canvas.height - y); row++) {
      for (let column = Math.max(0, -x); column < Math.min(width, canvas.width - x); column++) {
        const from = (row * width + column) * 4
        const to = ((y + row) * canvas.width + x + column) * 4
        const alpha = data[from + 3]! / 255
        canvas.data[to] = data[from]! * alpha
        canvas.data[to + 1] = data[from + 1]! * alpha
        canvas.data[to + 2] = data[from + 2]! * alpha
        canvas.data[to + 3] = data[from + 3]!
      }
    }
  }

  getImageData(x: number, y: number, w: number, h: number): PixelBlock {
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
    const { size } = parseFont(this.#state.font)
    return {
      width: estimateTextWidth(text, size),
      fontBoundingBoxAscent: 0.9 * size,
      fontBoundingBoxDescent: 0.25 * size
    }
  }

  fillText(text: string, x: number, y: number, maxWidth?: number): void {
    const { globalAlpha, transform, clip, font, textAlign, textBaseline } = this.#state
    const shader = this.#shader(this.#state.fillStyle)
    const isClear = !shader || ("solid" in shader && shader.solid[3] === 0)
    if (!text.trim() || !Number.isFinite(x + y) || globalAlpha <= 0 || isClear) return
    this.canvas.textDraws++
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
    return this.#state.clip?.box ?? { x0: 0, y0: 0, x1: width, y1: height }
  }

  #flattened(): readonly Polyline[] {
    return flattenSegments(this.#path.segs, FLATTEN_TOLERANCE)
  }

  #rectangle(x: number, y: number, w: number, h: number): readonly Polyline[] {
    const path = new PathBuilder()
    path.transform = this.#state.transform
    path.rect(x, y, w, h)
    return flattenSegments(path.segs)
  }

  #shader(style: SurfacePaint): Shader | null {
    const { transform, imageSmoothingEnabled } = this.#state
    return makeShader(style, transform, imageSmoothingEnabled)
  }

  /** Dashes and widths are those of user units, so the outline is made there. */
  #strokeSegments(segs: readonly number[]): void {
    const { transform } = this.#state
    const back = inv(transform)
    if (!back) return
    const scale = Math.sqrt(Math.abs(transform[0] * transform[3] - transform[1] * transform[2]))
    const lines = flattenSegments(mapSegments(segs, back), FLATTEN_TOLERANCE / scale)
    const outline = strokeOutline(lines, this.#state, transform)
    this.#paint(outline, "nonzero", this.#shader(this.#state.strokeStyle))
  }

  #paint(polygons: readonly Polyline[], rule: FillRule, shader: Shader | null): void {
    const { globalAlpha, gco, clip } = this.#state
    if (!shader || globalAlpha <= 0) return
    const { data, width } = this.canvas
    const color = this.#color
    const solid = "solid" in shader ? shader.solid : null
    if (solid) for (let channel = 0; channel < 4; channel++) color[channel] = solid[channel]!
    scanCoverage(polygons, rule, this.surfaceBounds(), (y, x0, coverage) => {
      for (let i = 0; i < coverage.length; i++) {
        const x = x0 + i
        const covered = clip ? (coverage[i]! * clipAt(clip, x, y)) / 255 : coverage[i]!
        if (covered === 0) continue
        if ("shade" in shader && !shader.shade(x, y, color)) continue
        compositePixel(
          data,
          (y * width + x) * 4,
          color[0] * globalAlpha,
          color[1] * globalAlpha,
          color[2] * globalAlpha,
          color[3] * globalAlpha,
          covered / 255,
          gco
        )
      }
    })
  }
}

/** The straight pixels of a decoded picture, image data or a canvas of ours. */
function sourcePixels(image: SurfaceImage): DecodedPicture | null {
  if (image instanceof SoftwareRasterCanvas) {
    return { data: image.pixels, width: image.width, height: image.height }
  }
  return "data" in image && image.width > 0 && image.height > 0 ? image : null
}
