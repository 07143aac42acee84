/*
 * Keeps the drawing state and current path of a canvas, without drawing anything itself. Setters
 * write into one state object, which `save` copies onto a stack and `restore` replaces with the
 * latest copy. The path lives outside that state, as on a canvas, so a restore does not bring back
 * an earlier path. Its transform must still follow the state's, which is why `setTransform` and
 * `restore` update both.
 */
import { IDENTITY, type Matrix } from "../geometry/Matrix.ts"
import { PathBuilder } from "../geometry/PathBuilder.ts"
import type { PathTarget } from "../geometry/PathTarget.ts"
import type { DrawingSurface, SurfacePaint } from "./DrawingSurface.ts"

/** What a canvas saves and restores. */
export interface SurfaceState<Clip> {
  transform: Matrix
  fillStyle: SurfacePaint
  strokeStyle: SurfacePaint
  lineWidth: number
  lineCap: DrawingSurface["lineCap"]
  lineJoin: DrawingSurface["lineJoin"]
  miterLimit: number
  /**
   * Set through `setLineDash`, it has an even number of entries, dash and gap in turn; empty means
   * a solid line.
   */
  lineDash: readonly number[]
  lineDashOffset: number
  globalAlpha: number
  gco: string
  font: string
  textAlign: DrawingSurface["textAlign"]
  textBaseline: DrawingSurface["textBaseline"]
  imageSmoothingEnabled: boolean
  /**
   * Null while nothing is clipped.
   */
  clip: Clip | null
}

/**
 * With `never` as its clip type, the clip can only be null, so this one object can start a surface
 * of any clip type.
 */
export const startState: SurfaceState<never> = {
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

/** State and path of a canvas, which takes only values that make sense; our own surfaces build on it. */
export class SurfaceWithState<Clip> implements PathTarget {
  /**
   * A copy, because the setters write into it; without one, a change on one surface would alter
   * the defaults of all others.
   */
  protected state: SurfaceState<Clip> = { ...startState }
  protected readonly path = new PathBuilder()
  readonly stack: SurfaceState<Clip>[] = []

  get fillStyle(): SurfacePaint {
    return this.state.fillStyle
  }
  set fillStyle(paint: SurfacePaint) {
    this.state.fillStyle = paint
  }
  get strokeStyle(): SurfacePaint {
    return this.state.strokeStyle
  }
  set strokeStyle(paint: SurfacePaint) {
    this.state.strokeStyle = paint
  }
  get lineWidth(): number {
    return this.state.lineWidth
  }
  set lineWidth(width: number) {
    // Zero, negative, infinite and NaN widths are ignored and the old width stays, as on a canvas.
    if (width > 0 && Number.isFinite(width)) this.state.lineWidth = width
  }
  get lineCap(): DrawingSurface["lineCap"] {
    return this.state.lineCap
  }
  set lineCap(cap: DrawingSurface["lineCap"]) {
    this.state.lineCap = cap
  }
  get lineJoin(): DrawingSurface["lineJoin"] {
    return this.state.lineJoin
  }
  set lineJoin(join: DrawingSurface["lineJoin"]) {
    this.state.lineJoin = join
  }
  get miterLimit(): number {
    return this.state.miterLimit
  }
  set miterLimit(limit: number) {
    if (limit > 0 && Number.isFinite(limit)) this.state.miterLimit = limit
  }
  get lineDashOffset(): number {
    return this.state.lineDashOffset
  }
  set lineDashOffset(offset: number) {
    // Unlike a dash length, an offset may be negative.
    if (Number.isFinite(offset)) this.state.lineDashOffset = offset
  }
  get globalAlpha(): number {
    return this.state.globalAlpha
  }
  set globalAlpha(alpha: number) {
    // Values out of range are ignored, not clamped: after 0.5, setting 1.5 leaves 0.5. NaN fails
    // both comparisons.
    if (alpha >= 0 && alpha <= 1) this.state.globalAlpha = alpha
  }
  get globalCompositeOperation(): string {
    return this.state.gco
  }
  set globalCompositeOperation(operation: string) {
    this.state.gco = operation
  }
  get font(): string {
    return this.state.font
  }
  set font(font: string) {
    this.state.font = font
  }
  get textAlign(): DrawingSurface["textAlign"] {
    return this.state.textAlign
  }
  set textAlign(align: DrawingSurface["textAlign"]) {
    this.state.textAlign = align
  }
  get textBaseline(): DrawingSurface["textBaseline"] {
    return this.state.textBaseline
  }
  set textBaseline(baseline: DrawingSurface["textBaseline"]) {
    this.state.textBaseline = baseline
  }
  get imageSmoothingEnabled(): boolean {
    return this.state.imageSmoothingEnabled
  }
  set imageSmoothingEnabled(smooth: boolean) {
    this.state.imageSmoothingEnabled = smooth
  }

  save(): void {
    // A shallow copy is enough, since the transform and dash list are replaced as a whole and not
    // changed in place.
    this.stack.push({ ...this.state })
  }
  restore(): void {
    const saved = this.stack.pop()
    // A restore without a matching save changes nothing.
    if (!saved) return
    this.state = saved
    // Otherwise points added next would still be placed by the transform that was in force before
    // the restore.
    this.path.transform = saved.transform
  }
  setTransform(a: number, b: number, c: number, d: number, e: number, f: number): void {
    // The plain case shares the `IDENTITY` object instead of making an equal array.
    const isPlain = a === 1 && b === 0 && c === 0 && d === 1 && e === 0 && f === 0
    this.state.transform = isPlain ? IDENTITY : [a, b, c, d, e, f]
    this.path.transform = this.state.transform
  }
  setLineDash(lengths: readonly number[]): void {
    // One bad length refuses the whole list and keeps the old one. An empty list passes and ends
    // dashing.
    if (!lengths.every((length) => length >= 0 && Number.isFinite(length))) return
    // An odd list is doubled so that dashes and gaps alternate: [1, 2, 3] becomes [1, 2, 3, 1, 2,
    // 3]. Either way it is a copy, which later changes to the caller's array don't reach.
    this.state.lineDash = lengths.length % 2 === 0 ? [...lengths] : [...lengths, ...lengths]
  }

  beginPath(): void {
    this.path.reset()
  }
  moveTo(x: number, y: number): void {
    this.path.moveTo(x, y)
  }
  lineTo(x: number, y: number): void {
    this.path.lineTo(x, y)
  }
  bezierCurveTo(ax: number, ay: number, bx: number, by: number, x: number, y: number): void {
    this.path.bezierCurveTo(ax, ay, bx, by, x, y)
  }
  arcTo(x1: number, y1: number, x2: number, y2: number, radius: number): void {
    this.path.arcTo(x1, y1, x2, y2, radius)
  }
  ellipse(...args: Parameters<PathTarget["ellipse"]>): void {
    this.path.ellipse(...args)
  }
  rect(x: number, y: number, w: number, h: number): void {
    this.path.rect(x, y, w, h)
  }
  closePath(): void {
    this.path.closePath()
  }

  /** A rectangle in surface pixels, as segments of a path of its own. */
  protected rectangle(x: number, y: number, w: number, h: number): readonly number[] {
    // A builder of its own leaves the current path as it is, which a canvas promises for calls
    // such as `fillRect`.
    const path = new PathBuilder()
    path.transform = this.state.transform
    path.rect(x, y, w, h)
    return path.segs
  }
}
