import { parseCssColor } from "../colour/parseCssColor.ts"
import { IDENTITY, inv, isIdentity, mapPoint, mulMatrix, type Matrix } from "../geometry/Matrix.ts"
import { mapSegments, PathBuilder, replaySegments } from "../geometry/PathBuilder.ts"
import type {
  DrawingSurface,
  FillRule,
  PatternRepetition,
  PixelBlock,
  SurfaceImage,
  SurfacePaint,
  SurfaceTextMetrics
} from "../surface/DrawingSurface.ts"
import { parseFont } from "../surface/cssFont.ts"
import { measureText } from "../surface/measureText.ts"
import { pictureImage } from "../surface/pictureImage.ts"
import { fmt, matrixAttr } from "./attributes.ts"
import { finishTree } from "./finishTree.ts"
import { cropPayload, payloadOf, type EncodedPicture, type ImagePayload } from "./ImagePayload.ts"
import { pathData } from "./pathData.ts"
import { paintOn, SvgGradient, SvgPattern } from "./paints.ts"
import { ShadowSurface, type SvgClip } from "./ShadowSurface.ts"
import type { SvgNode } from "./SvgNode.ts"

export interface SvgContextOptions {
  /** Makes the surface of pixels that raster operations read; without it they see nothing. */
  readonly shadow?: (() => DrawingSurface | null) | undefined
  /** "renderer" leaves the scaling of images to whoever shows the SVG. */
  readonly imageResampling?: ImageResampling | undefined
  readonly idPrefix?: string | undefined
}

export type ImageResampling = "renderer" | "exact"

interface SvgState {
  transform: Matrix
  fillStyle: SurfacePaint
  strokeStyle: SurfacePaint
  lineWidth: number
  lineDash: readonly number[]
  lineDashOffset: number
  lineCap: DrawingSurface["lineCap"]
  lineJoin: DrawingSurface["lineJoin"]
  miterLimit: number
  globalAlpha: number
  gco: string
  font: string
  textAlign: DrawingSurface["textAlign"]
  textBaseline: DrawingSurface["textBaseline"]
  imageSmoothingEnabled: boolean
  clip: SvgClip | null
}

interface ResolvedPaint {
  readonly paint: string
  readonly opacity: number
}

/** The last node, as long as it is a fill whose outline may join it. */
interface FilledPath {
  readonly node: SvgNode
  readonly segs: readonly number[]
  readonly length: number
  readonly clip: SvgClip | null
}

/** Text that further characters of the same run may join. */
interface OpenText {
  readonly node: SvgNode
  readonly key: string
  xs: string
}

const startState: SvgState = {
  transform: IDENTITY,
  fillStyle: "#000000",
  strokeStyle: "#000000",
  lineWidth: 1,
  lineDash: [],
  lineDashOffset: 0,
  lineCap: "butt",
  lineJoin: "miter",
  miterLimit: 10,
  globalAlpha: 1,
  gco: "source-over",
  font: "10px sans-serif",
  textAlign: "start",
  textBaseline: "alphabetic",
  imageSmoothingEnabled: true,
  clip: null
}

/** Records what is drawn on it as a tree of SVG nodes. */
export class SvgContext implements DrawingSurface {
  readonly takesPictures = true
  readonly keepsThinLines = true
  readonly keepsText = true
  readonly canvas: {
    readonly width: number
    readonly height: number
    readonly svgContext: SvgContext
  }
  readonly defs: SvgNode[] = []
  readonly body: SvgNode[] = []
  readonly images: { readonly node: SvgNode; readonly payload: ImagePayload }[] = []
  readonly imageResampling: ImageResampling
  readonly idPrefix: string
  state: SvgState = { ...startState }
  readonly stack: SvgState[] = []
  readonly #defKeys = new Map<string, string>()
  readonly #tiles = new Map<ImagePayload, { readonly id: string; readonly pixelated: boolean }>()
  readonly #path = new PathBuilder()
  readonly #shadow: ShadowSurface | null
  #group: { readonly node: SvgNode; readonly clipId: string } | null = null
  #openText: OpenText | null = null
  #filled: FilledPath | null = null
  #nextId = 0

  constructor(width: number, height: number, options: SvgContextOptions = {}) {
    this.canvas = { width, height, svgContext: this }
    this.#shadow = options.shadow ? new ShadowSurface(options.shadow) : null
    this.imageResampling = options.imageResampling ?? "renderer"
    this.idPrefix = options.idPrefix ?? "emf-"
  }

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
    if (width > 0 && Number.isFinite(width)) this.state.lineWidth = width
  }
  get lineCap(): SvgState["lineCap"] {
    return this.state.lineCap
  }
  set lineCap(cap: SvgState["lineCap"]) {
    this.state.lineCap = cap
  }
  get lineJoin(): SvgState["lineJoin"] {
    return this.state.lineJoin
  }
  set lineJoin(join: SvgState["lineJoin"]) {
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
    if (Number.isFinite(offset)) this.state.lineDashOffset = offset
  }
  get globalAlpha(): number {
    return this.state.globalAlpha
  }
  set globalAlpha(alpha: number) {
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
  get textAlign(): SvgState["textAlign"] {
    return this.state.textAlign
  }
  set textAlign(align: SvgState["textAlign"]) {
    this.state.textAlign = align
  }
  get textBaseline(): SvgState["textBaseline"] {
    return this.state.textBaseline
  }
  set textBaseline(baseline: SvgState["textBaseline"]) {
    this.state.textBaseline = baseline
  }
  get imageSmoothingEnabled(): boolean {
    return this.state.imageSmoothingEnabled
  }
  set imageSmoothingEnabled(smooth: boolean) {
    this.state.imageSmoothingEnabled = smooth
  }

  save(): void {
    this.stack.push({ ...this.state })
  }

  restore(): void {
    const saved = this.stack.pop()
    if (!saved) return
    this.state = saved
    this.#path.transform = saved.transform
  }

  setTransform(a: number, b: number, c: number, d: number, e: number, f: number): void {
    this.state.transform = [a, b, c, d, e, f]
    this.#path.transform = this.state.transform
  }

  setLineDash(lengths: readonly number[]): void {
    if (!lengths.every((length) => length >= 0 && Number.isFinite(length))) return
    this.state.lineDash = lengths.length % 2 === 0 ? [...lengths] : [...lengths, ...lengths]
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
    this.fillPath(this.#path.segs, rule)
  }

  stroke(): void {
    this.#strokePath(this.#path.segs)
  }

  fillRect(x: number, y: number, w: number, h: number): void {
    this.fillPath(this.#rectSegments(x, y, w, h), "nonzero")
  }

  strokeRect(x: number, y: number, w: number, h: number): void {
    this.#strokePath(this.#rectSegments(x, y, w, h))
  }

  /** SVG takes nothing away again, so only the pixels that are read back lose the rectangle. */
  clearRect(x: number, y: number, w: number, h: number): void {
    const { transform } = this.state
    this.#mirror((surface) => {
      surface.setTransform(...transform)
      surface.clearRect(x, y, w, h)
    })
  }

  isPointInPath(x: number, y: number, rule: FillRule = "nonzero"): boolean {
    const surface = this.#shadow?.drawn()
    if (!surface) return false
    surface.beginPath()
    replaySegments(surface, this.#path.segs)
    return surface.isPointInPath(x, y, rule)
  }

  clip(rule: FillRule = "nonzero"): void {
    const parent = this.state.clip
    const segs = this.#path.segs
    const d = pathData(segs) || "M0 0"
    // Saving and restoring brings the same clips again and again.
    const id = this.define(`c${parent?.id ?? ""}:${rule}:${d}`, "c", (id) => ({
      tag: "clipPath",
      attrs: { id },
      children: [
        {
          tag: "path",
          attrs: {
            d,
            ...(parent && { "clip-path": `url(#${parent.id})` }),
            ...(rule === "evenodd" && { "clip-rule": rule })
          }
        }
      ]
    }))
    this.state.clip = { id, parent, segs: [...segs], rule }
  }

  fillPath(segs: readonly number[], rule: FillRule): void {
    if (segs.length === 0) return
    const paint = this.resolvePaint(this.state.fillStyle, this.state.transform)
    if (paint) {
      const d = pathData(segs)
      if (!d) return
      const attrs: SvgNode["attrs"] = { d, fill: paint.paint }
      if (paint.opacity < 1) attrs["fill-opacity"] = fmt(paint.opacity)
      if (rule === "evenodd") attrs["fill-rule"] = rule
      const node = { tag: "path", attrs }
      this.#emitBlended(node)
      const { gco, clip } = this.state
      if (gco === "source-over") this.#filled = { node, segs, length: segs.length, clip }
    }
    const { transform, fillStyle } = this.state
    const end = segs.length
    this.#mirror((surface) => {
      const paint = paintOn(surface, fillStyle)
      if (!paint) return
      surface.beginPath()
      replaySegments(surface, segs, end)
      surface.setTransform(...transform)
      surface.fillStyle = paint
      surface.fill(rule)
    })
  }

  #strokePath(segs: readonly number[]): void {
    if (segs.length === 0) return
    const { state } = this
    const paint = this.resolvePaint(state.strokeStyle, state.transform)
    if (paint) this.#emitStroke(segs, paint)
    const { transform, strokeStyle, lineWidth, lineCap, lineJoin, miterLimit } = state
    const { lineDash, lineDashOffset } = state
    const end = segs.length
    this.#mirror((surface) => {
      const paint = paintOn(surface, strokeStyle)
      if (!paint) return
      surface.beginPath()
      replaySegments(surface, segs, end)
      surface.setTransform(...transform)
      Object.assign(surface, { lineWidth, lineCap, lineJoin, miterLimit, lineDashOffset })
      surface.setLineDash(lineDash)
      surface.strokeStyle = paint
      surface.stroke()
    })
  }

  #emitStroke(segs: readonly number[], { paint, opacity }: ResolvedPaint): void {
    const { state } = this
    const m = state.transform
    // A pen that the transform turns into an ellipse needs the path and the pen in user space.
    const width = state.lineWidth * largestScale(m)
    if (width <= COSMETIC) {
      this.#emitHairline(segs, paint, opacity)
      return
    }
    const scale = uniformScale(m)
    const back = scale === null ? inv(m) : null
    if (scale === null && !back) return
    const filled = back ? null : this.#filledAlready(segs)
    const attrs: SvgNode["attrs"] = filled?.attrs ?? {
      d: pathData(back ? mapSegments(segs, back) : segs),
      fill: "none"
    }
    if (!attrs["d"]) return
    const k = scale ?? 1
    attrs["stroke"] = paint
    attrs["stroke-width"] = fmt(state.lineWidth * k)
    if (opacity < 1) attrs["stroke-opacity"] = fmt(opacity)
    if (state.lineCap !== "butt") attrs["stroke-linecap"] = state.lineCap
    if (state.lineJoin !== "miter") attrs["stroke-linejoin"] = state.lineJoin
    else if (state.miterLimit !== 4) attrs["stroke-miterlimit"] = fmt(state.miterLimit)
    this.#addDashes(attrs, k)
    if (back) attrs["transform"] = matrixAttr(m)
    if (filled) this.#filled = null
    else this.#emitBlended({ tag: "path", attrs })
    // At first the line would be hardly there, and further up it is as wide as it should be.
    if (width < HAIRLINE && opacity === 1) this.#emitHairline(segs, paint, opacity)
  }

  /** One pixel of the screen, however large the picture is shown. */
  #emitHairline(segs: readonly number[], paint: string, opacity: number): void {
    const filled = this.#filledAlready(segs)
    const attrs: SvgNode["attrs"] = filled?.attrs ?? { d: pathData(segs), fill: "none" }
    if (!attrs["d"]) return
    attrs["stroke"] = paint
    if (opacity < 1) attrs["stroke-opacity"] = fmt(opacity)
    this.#addDashes(attrs, Math.max(1, largestScale(this.state.transform)))
    attrs["vector-effect"] = "non-scaling-stroke"
    if (filled) this.#filled = null
    else this.#emitBlended({ tag: "path", attrs })
  }

  #addDashes(attrs: SvgNode["attrs"], scale: number): void {
    const { lineDash, lineDashOffset } = this.state
    if (!lineDash.some((length) => length > 0)) return
    attrs["stroke-dasharray"] = lineDash.map((length) => fmt(length * scale)).join(" ")
    if (lineDashOffset) attrs["stroke-dashoffset"] = fmt(lineDashOffset * scale)
  }

  /** The node that fills the same path right before, so that one node can show both. */
  #filledAlready(segs: readonly number[]): SvgNode | null {
    const filled = this.#filled
    const isSame = filled?.segs === segs && filled.length === segs.length
    const { gco, clip } = this.state
    return isSame && gco === "source-over" && filled.clip === clip ? filled.node : null
  }

  fillText(text: string, x: number, y: number): void {
    if (!text.trim() || !Number.isFinite(x) || !Number.isFinite(y)) return
    const paint = this.resolvePaint(this.state.fillStyle, this.state.transform)
    if (paint) this.#emitText(text, x, y, paint)
    const { transform, fillStyle, font, textAlign, textBaseline } = this.state
    this.#mirror((surface) => {
      const paint = paintOn(surface, fillStyle)
      if (!paint) return
      surface.setTransform(...transform)
      Object.assign(surface, { font, textAlign, textBaseline, fillStyle: paint })
      surface.fillText(text, x, y)
    })
  }

  #emitText(text: string, x: number, y: number, { paint, opacity }: ResolvedPaint): void {
    const { state } = this
    const font = parseFont(state.font)
    const attrs: SvgNode["attrs"] = { x: fmt(x), y: fmt(y) }
    if (!isIdentity(state.transform)) attrs["transform"] = matrixAttr(state.transform)
    attrs["fill"] = paint
    if (opacity < 1) attrs["fill-opacity"] = fmt(opacity)
    attrs["font-family"] = font.family
    attrs["font-size"] = fmt(font.size)
    if (font.weight) attrs["font-weight"] = font.weight
    if (font.style) attrs["font-style"] = font.style
    const anchor = anchors[state.textAlign]
    if (anchor) attrs["text-anchor"] = anchor
    const baseline = baselines[state.textBaseline]
    if (baseline) attrs["dominant-baseline"] = baseline
    attrs["xml:space"] = "preserve"

    // Runs come character by character; one element with a list of places holds them all.
    const joins = text.length === 1 && !anchor && state.gco === "source-over"
    const key = joins ? `${state.clip?.id}|${Object.values(attrs).slice(1).join("|")}` : ""
    const open = this.#openText
    if (open && joins && open.key === key) {
      open.xs += ` ${fmt(x)}`
      open.node.attrs["x"] = open.xs
      open.node.text += text
      return
    }
    const node: SvgNode = { tag: "text", attrs, text }
    this.#emitBlended(node)
    this.#openText = joins ? { node, key, xs: fmt(x) } : null
  }

  measureText(text: string): SurfaceTextMetrics {
    return measureText(text, this.state.font)
  }

  drawImage(image: SurfaceImage | EncodedPicture, ...place: readonly number[]): void {
    const payload = payloadOf(image)
    if (!payload || !place.every((number) => Number.isFinite(number))) return
    const { width, height } = payload
    const [sx = 0, sy = 0, sw = width, sh = height] = place.length === 8 ? place : []
    const [dx = 0, dy = 0, dw = sw, dh = sh] = place.length === 8 ? place.slice(4) : place
    if (sw === 0 || sh === 0 || dw === 0 || dh === 0) return
    this.#emitImage(payload, [sx, sy, sw, sh], [dx, dy, dw, dh])
    if (payload.kind === "encoded") return
    const { transform, imageSmoothingEnabled } = this.state
    this.#mirror((surface) => {
      const source = pictureImage(surface, payload)
      if (!source) return
      surface.setTransform(...transform)
      surface.imageSmoothingEnabled = imageSmoothingEnabled
      surface.drawImage(source, sx, sy, sw, sh, dx, dy, dw, dh)
    })
  }

  #emitImage(payload: ImagePayload, source: Box, place: Box): void {
    const { globalAlpha, transform, imageSmoothingEnabled } = this.state
    if (globalAlpha <= 0) return
    const [sx, sy, sw, sh] = source
    const [dx, dy, dw, dh] = place
    const cropped = cropPayload(payload, sx, sy, sw, sh)
    if (!cropped) return
    // Whole pixels were kept, so the picture begins up to one pixel before the source rectangle.
    const left = cropped === payload ? 0 : Math.max(0, Math.floor(Math.min(sx, sx + sw)))
    const top = cropped === payload ? 0 : Math.max(0, Math.floor(Math.min(sy, sy + sh)))
    const kx = dw / sw
    const ky = dh / sh
    const toUser: Matrix = [kx, 0, 0, ky, dx + (left - sx) * kx, dy + (top - sy) * ky]
    const m = mulMatrix(toUser, transform)
    const corner = mapPoint(m, 0, 0)
    const upright = m[1] === 0 && m[2] === 0 && m[0] > 0 && m[3] > 0
    const node = upright
      ? this.imageNode(
          cropped,
          corner.x,
          corner.y,
          cropped.width * m[0],
          cropped.height * m[3],
          !imageSmoothingEnabled
        )
      : this.imageNode(cropped, 0, 0, cropped.width, cropped.height, !imageSmoothingEnabled)
    if (!upright) node.attrs["transform"] = matrixAttr(m)
    if (globalAlpha < 1) node.attrs["opacity"] = fmt(globalAlpha)
    if (coversAll(source, left, top, cropped)) {
      this.#emitBlended(node)
      return
    }
    const clip = this.state.clip
    const path = new PathBuilder()
    path.transform = transform
    path.rect(dx, dy, dw, dh)
    const before = this.#path.segs
    this.#path.segs = path.segs
    this.clip()
    this.#path.segs = before
    this.#emitBlended(node)
    this.state.clip = clip
  }

  putImageData(pixels: PixelBlock, x: number, y: number): void {
    const payload = { ...pixels, data: pixels.data.slice() }
    const { state } = this
    this.state = { ...startState }
    this.#emitImage(
      payload,
      [0, 0, pixels.width, pixels.height],
      [x, y, pixels.width, pixels.height]
    )
    this.state = state
    this.#shadow?.later(null, (surface) => surface.putImageData(payload, x, y))
  }

  getImageData(x: number, y: number, w: number, h: number): PixelBlock {
    return this.#shadow?.drawn()?.getImageData(x, y, w, h) ?? this.createImageData(w, h)
  }

  /** Whether `getImageData` gives what was drawn. */
  canReadBack(): boolean {
    return Boolean(this.#shadow?.drawn())
  }

  createImageData(w: number, h: number): PixelBlock {
    return { data: new Uint8ClampedArray(w * h * 4), width: w, height: h }
  }

  createPattern(image: SurfaceImage, repetition: PatternRepetition): SvgPattern | null {
    const payload = payloadOf(image)
    if (!payload || payload.kind === "encoded") return null
    return new SvgPattern(payload, repetition || "repeat", !this.state.imageSmoothingEnabled)
  }

  createLinearGradient(x0: number, y0: number, x1: number, y1: number): SvgGradient {
    return new SvgGradient("linear", [x0, y0, x1, y1])
  }

  createRadialGradient(...coords: Parameters<DrawingSurface["createRadialGradient"]>): SvgGradient {
    return new SvgGradient("radial", coords)
  }

  /** The paint in a user space, or null when nothing of it would show. */
  resolvePaint(paint: SurfacePaint, space: Matrix): ResolvedPaint | null {
    const { globalAlpha } = this.state
    if (typeof paint === "string") {
      const { color, opacity } = parseCssColor(paint)
      const seen = opacity * globalAlpha
      return seen > 0 ? { paint: color, opacity: seen } : null
    }
    if (globalAlpha <= 0) return null
    const id = this.#paintServer(paint, space)
    return id === null ? null : { paint: `url(#${id})`, opacity: globalAlpha }
  }

  #paintServer(paint: SurfacePaint, space: Matrix): string | null {
    if (paint instanceof SvgGradient) {
      if (paint.stops.length === 0) return null
      const key = `g${paint.uid}:${paint.stops.length}:${space.join(",")}`
      return this.define(key, "g", (id) => gradientNode(paint, id, space))
    }
    if (!(paint instanceof SvgPattern)) return null
    const key = `p${paint.uid}:${paint.matrix.join(",")}:${space.join(",")}`
    return this.define(key, "p", (id) => this.patternNode(paint, id, space))
  }

  patternNode(pattern: SvgPattern, id: string, space: Matrix): SvgNode {
    const { repetition, payload, pixelated } = pattern
    const { width, height } = payload
    const m = mulMatrix(pattern.matrix, space)
    let u = width
    let v = height
    const back = inv(m)
    if (back) {
      for (const x of [0, this.canvas.width]) {
        for (const y of [0, this.canvas.height]) {
          const corner = mapPoint(back, x, y)
          u = Math.max(u, Math.abs(corner.x))
          v = Math.max(v, Math.abs(corner.y))
        }
      }
    }
    // A tile that does not repeat is larger than all that can be seen.
    const tileWidth =
      repetition === "repeat" || repetition === "repeat-x" ? width : Math.ceil(2 * (u + width) + 1)
    const tileHeight =
      repetition === "repeat" || repetition === "repeat-y"
        ? height
        : Math.ceil(2 * (v + height) + 1)
    const place = { patternUnits: "userSpaceOnUse", width: tileWidth, height: tileHeight }
    // The picture stands in the document once, however many places it has.
    const same = this.#tiles.get(payload)
    if (same?.pixelated === pixelated) {
      const attrs = { id, href: `#${same.id}`, ...place, patternTransform: matrixAttr(m) }
      return { tag: "pattern", attrs }
    }
    this.#tiles.set(payload, { id, pixelated })
    return {
      tag: "pattern",
      attrs: { id, ...place, ...(!isIdentity(m) && { patternTransform: matrixAttr(m) }) },
      children: [this.imageNode(payload, 0, 0, width, height, pixelated)]
    }
  }

  /** Its picture is filled in when the tree is finished. */
  imageNode(
    payload: ImagePayload,
    x: number,
    y: number,
    w: number,
    h: number,
    pixelated: boolean
  ): SvgNode {
    const node: SvgNode = {
      tag: "image",
      attrs: {
        x: fmt(x),
        y: fmt(y),
        width: fmt(w),
        height: fmt(h),
        preserveAspectRatio: "none",
        ...(pixelated && { "image-rendering": "optimizeSpeed", style: "image-rendering:pixelated" })
      }
    }
    this.images.push({ node, payload })
    return node
  }

  /** The id of a definition that is made once for each key. */
  define(key: string, kind: "c" | "g" | "p", make: (id: string) => SvgNode): string {
    const known = this.#defKeys.get(key)
    if (known !== undefined) return known
    const id = `${this.idPrefix}${kind}${this.#nextId++}`
    this.#defKeys.set(key, id)
    this.defs.push(make(id))
    return id
  }

  /** Appends a drawn node. Neighbours under one clip share one group. */
  emit(node: SvgNode): void {
    this.#openText = null
    this.#filled = null
    const { clip } = this.state
    if (!clip) {
      this.#group = null
      this.body.push(node)
      return
    }
    if (this.#group?.clipId !== clip.id) {
      const group = { tag: "g", attrs: { "clip-path": `url(#${clip.id})` }, children: [] }
      this.body.push(group)
      this.#group = { node: group, clipId: clip.id }
    }
    this.#group.node.children!.push(node)
  }

  /** A place in the drawing order for an image that is drawn later, under the clip of now. */
  reserveSlot(): SvgNode {
    const slot: SvgNode = { tag: "g", attrs: {}, children: [] }
    this.emit(slot)
    return slot
  }

  /**
   * Draws a payload into its slot: `toDevice` maps its pixels to the surface, and the source rectangle
   * cuts it.
   */
  fillSlotCropped(
    slot: SvgNode,
    payload: ImagePayload,
    toDevice: Matrix,
    natural: { readonly width: number; readonly height: number },
    sx: number,
    sy: number,
    sw: number,
    sh: number
  ): void {
    const { width, height } = natural
    const image = this.imageNode(payload, 0, 0, width, height, !this.state.imageSmoothingEnabled)
    if (sx > 0 || sy > 0 || sx + sw < width || sy + sh < height) {
      const rect = { x: fmt(sx), y: fmt(sy), width: fmt(sw), height: fmt(sh) }
      const id = this.define(`s${Object.values(rect).join(":")}`, "c", (id) => ({
        tag: "clipPath",
        attrs: { id },
        children: [{ tag: "rect", attrs: rect }]
      }))
      image.attrs["clip-path"] = `url(#${id})`
    }
    slot.children!.push({
      tag: "g",
      attrs: isIdentity(toDevice) ? {} : { transform: matrixAttr(toDevice) },
      children: [image]
    })
  }

  toTree(options: { readonly includeSize?: boolean | undefined } = {}): Promise<SvgNode> {
    return finishTree(this, options.includeSize !== false)
  }

  /** Emits a node under the composite operation, as far as SVG has it. */
  #emitBlended(node: SvgNode): void {
    const { gco, clip } = this.state
    if (gco === "source-over" || gco === "copy") {
      this.emit(node)
      return
    }
    const blend = gco === "lighter" ? "plus-lighter" : gco
    if (!blendModes.has(blend)) return
    const style = `mix-blend-mode:${blend}`
    if (!clip) {
      node.attrs["style"] = node.attrs["style"] ? `${node.attrs["style"]};${style}` : style
      this.emit(node)
      return
    }
    // A clipped group blends as a whole, so the node needs one of its own.
    this.#openText = null
    this.#filled = null
    this.#group = null
    this.body.push({
      tag: "g",
      attrs: { "clip-path": `url(#${clip.id})`, style },
      children: [node]
    })
  }

  #mirror(draw: (surface: DrawingSurface) => void): void {
    if (!this.#shadow) return
    const { globalAlpha, gco } = this.state
    this.#shadow.later(this.state.clip, (surface) => {
      surface.globalAlpha = globalAlpha
      surface.globalCompositeOperation = gco
      draw(surface)
    })
  }

  #rectSegments(x: number, y: number, w: number, h: number): readonly number[] {
    const path = new PathBuilder()
    path.transform = this.state.transform
    path.rect(x, y, w, h)
    return path.segs
  }
}

type Box = readonly [x: number, y: number, w: number, h: number]

const anchors: Partial<Record<string, string>> = { center: "middle", right: "end", end: "end" }

const baselines: Partial<Record<string, string>> = {
  top: "text-before-edge",
  hanging: "hanging",
  middle: "central",
  ideographic: "ideographic",
  bottom: "text-after-edge"
}

const blendModes = new Set([
  "multiply",
  "screen",
  "overlay",
  "darken",
  "lighten",
  "color-dodge",
  "color-burn",
  "hard-light",
  "soft-light",
  "difference",
  "exclusion",
  "hue",
  "saturation",
  "color",
  "luminosity",
  "plus-lighter"
])

/** Pens so thin have no width of their own. */
const COSMETIC = 0.01
/** Lines narrower than half a pixel would hardly show. */
const HAIRLINE = 0.5

function largestScale([a, b, c, d]: Matrix): number {
  return Math.max(Math.hypot(a, b), Math.hypot(c, d))
}

/** How much a transform enlarges in every direction, or null when that depends on the direction. */
function uniformScale([a, b, c, d]: Matrix): number | null {
  const x = Math.hypot(a, b)
  const y = Math.hypot(c, d)
  const even = Math.abs(x - y) <= 1e-6 * x && Math.abs(a * c + b * d) <= 1e-6 * x * y
  return even && x > 0 ? x : null
}

function coversAll([sx, sy, sw, sh]: Box, left: number, top: number, shown: ImagePayload): boolean {
  return (
    Math.min(sx, sx + sw) <= left &&
    Math.min(sy, sy + sh) <= top &&
    Math.max(sx, sx + sw) >= left + shown.width &&
    Math.max(sy, sy + sh) >= top + shown.height
  )
}

function gradientNode(gradient: SvgGradient, id: string, space: Matrix): SvgNode {
  const names =
    gradient.type === "linear" ? ["x1", "y1", "x2", "y2"] : ["fx", "fy", "fr", "cx", "cy", "r"]
  const coords = names.map((name, index) => [name, fmt(gradient.coords[index] ?? 0)])
  return {
    tag: gradient.type === "linear" ? "linearGradient" : "radialGradient",
    attrs: {
      id,
      gradientUnits: "userSpaceOnUse",
      ...Object.fromEntries(coords),
      ...(!isIdentity(space) && { gradientTransform: matrixAttr(space) })
    },
    children: gradient.stops
      .toSorted((one, other) => one.offset - other.offset)
      .map(({ offset, color }) => {
        const { color: solid, opacity } = parseCssColor(color)
        return {
          tag: "stop",
          attrs: {
            offset: fmt(offset),
            "stop-color": solid,
            ...(opacity < 1 && { "stop-opacity": fmt(opacity) })
          }
        }
      })
  }
}
