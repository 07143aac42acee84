import type { ClipShape } from "../geometry/ClipRegion.ts"
import { mapSegments, PathBuilder, replaySegments } from "../geometry/PathBuilder.ts"
import { replayGdiPathCmds } from "../geometry/pathCommands.ts"
import type { FillRule } from "../geometry/PathTarget.ts"
import { drawPicture } from "../software-canvas/drawPicture.ts"
import type {
  DrawingSurface,
  PatternRepetition,
  PixelBlock,
  SurfaceImage,
  SurfaceTextMetrics
} from "../surface/DrawingSurface.ts"
import { measureText } from "../surface/measureText.ts"
import { startState, type SurfaceState } from "../surface/SurfaceWithState.ts"
import type { WorkBudget } from "../surface/WorkBudget.ts"
import { fmt, matrixAttr } from "./attributes.ts"
import { crossingCost } from "./crossingCost.ts"
import { payloadOf, type EncodedPicture, type ImagePayload } from "./ImagePayload.ts"
import { paintOn, type SvgPattern } from "./paints.ts"
import { pathData } from "./pathData.ts"
import { placeImage, type Box } from "./placeImage.ts"
import { ShadowSurface } from "./ShadowSurface.ts"
import { strokesOf, type SvgStroke } from "./strokesOf.ts"
import {
  boundsOf,
  meeting,
  narrowClip,
  rectangleOf,
  type ClipPath,
  type SvgClip
} from "./SvgClip.ts"
import type { SvgNode } from "./SvgNode.ts"
import { SvgPaintServers } from "./SvgPaintServers.ts"
import { isSameText, textNode } from "./textNode.ts"

export interface SvgContextOptions {
  /** Makes the surface of pixels that raster operations read; without it they see nothing. */
  readonly shadow?: (() => DrawingSurface | null) | undefined
  /** "renderer" leaves the scaling of images to whoever shows the SVG. */
  readonly imageResampling?: ImageResampling | undefined
  readonly idPrefix?: string | undefined
  /** Once it is spent, no more pictures are taken. */
  readonly budget?: WorkBudget | undefined
}

/** What a new picture costs, and each pixel of it: they are packed when the document is finished. */
const PICTURE_COST = 50_000
const PACKED_PIXEL_COST = 3
/**
 * Pixels so much larger than those of the surface may show as squares. Others would lose some of their
 * neighbours as soon as the picture is shown a bit smaller.
 */
const COARSE = 2
/** Of a clip. */
const CORNER_COST = 1000
/** What showing the document costs: each pixel under a gradient or pattern, and each letter. */
const PAINTED_PIXEL_COST = 1 / 4
const LETTER_COST = 2000
/** A browser takes the square of their number for the letters of one text. */
const MOST_LETTERS = 500

export type ImageResampling = "renderer" | "exact"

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
  readonly state: SurfaceState<SvgClip>
  readonly y: number
  readonly letters: string[]
  readonly xs: number[]
}

/** Records what is drawn on it as a tree of SVG nodes. */
export class SvgContext extends SvgPaintServers implements DrawingSurface {
  readonly takesPictures = true
  readonly keepsThinLines = true
  readonly keepsText = true
  readonly imageResampling: ImageResampling
  readonly #shadow: ShadowSurface | null
  readonly #budget: WorkBudget | null
  readonly #pictures = new WeakSet<ImagePayload>()
  /** By the clip that they narrow, and then by their paths. */
  readonly #clips = new Map<SvgClip | null, Map<string, SvgClip>>()
  /** The clip that each shape made of the one before. */
  readonly #shapes = new WeakMap<
    ClipShape,
    { readonly before: SvgClip | null; readonly clip: SvgClip | null }
  >()
  #openText: OpenText | null = null
  #filled: FilledPath | null = null

  constructor(width: number, height: number, options: SvgContextOptions = {}) {
    super(width, height, options.idPrefix ?? "emf-")
    this.#shadow = options.shadow ? new ShadowSurface(options.shadow, options.budget ?? null) : null
    this.#budget = options.budget ?? null
    this.imageResampling = options.imageResampling ?? "renderer"
  }

  fill(rule: FillRule = "nonzero"): void {
    this.fillPath(this.path.segs, rule)
  }

  stroke(): void {
    this.#strokePath(this.path.segs)
  }

  fillRect(x: number, y: number, w: number, h: number): void {
    this.fillPath(this.rectangle(x, y, w, h), "nonzero")
  }

  strokeRect(x: number, y: number, w: number, h: number): void {
    this.#strokePath(this.rectangle(x, y, w, h))
  }

  /** SVG takes nothing away again, so only the pixels that are read back lose the rectangle. */
  clearRect(x: number, y: number, w: number, h: number): void {
    const { transform } = this.state
    this.#mirror(this.rectangle(x, y, w, h), (surface) => {
      surface.setTransform(...transform)
      surface.clearRect(x, y, w, h)
    })
  }

  isPointInPath(x: number, y: number, rule: FillRule = "nonzero"): boolean {
    const surface = this.#drawn()
    if (!surface) return false
    surface.beginPath()
    replaySegments(surface, this.path.segs)
    return surface.isPointInPath(x, y, rule)
  }

  clip(rule: FillRule = "nonzero"): void {
    this.#clipTo(this.path.segs, rule)
  }

  clipShape(shape: ClipShape): void {
    const { clip: before } = this.state
    const known = this.#shapes.get(shape)
    if (known?.before === before) {
      this.state.clip = known.clip
      return
    }
    const path = new PathBuilder()
    const { cmds, fillRule } = shape
    // Without its path, it hides everything.
    if (this.#budget?.takePixels(cmds.length * CORNER_COST) !== false) replayGdiPathCmds(path, cmds)
    this.#clipTo(path.segs, fillRule)
    this.#shapes.set(shape, { before, clip: this.state.clip })
  }

  #clipTo(segs: readonly number[], rule: FillRule): void {
    const path = narrowClip(this.state.clip, segs, rule, this.canvas)
    this.state.clip = path && !("d" in path) ? this.#clipOf(path) : path
  }

  /** Saving and restoring brings the same clips again and again. */
  #clipOf(path: ClipPath): SvgClip {
    const { parent, segs, rule } = path
    const d = pathData(segs) || "M0 0"
    if (parent?.d === d && parent.rule === rule) return parent
    const siblings = this.#clips.get(parent) ?? new Map<string, SvgClip>()
    this.#clips.set(parent, siblings)
    // The path may go on after it has clipped.
    const made = { ...path, segs: [...segs], d, depth: (parent?.depth ?? 0) + 1 }
    const clip = siblings.get(rule + d) ?? made
    siblings.set(rule + d, clip)
    return clip
  }

  fillPath(segs: readonly number[], rule: FillRule): void {
    if (segs.length === 0) return
    const paint = this.resolvePaint(this.state.fillStyle, this.state.transform)
    if (paint && this.#canPaint(segs)) {
      const d = pathData(segs)
      if (!d) return
      const attrs: SvgNode["attrs"] = { d, fill: paint.paint }
      if (paint.opacity < 1) attrs["fill-opacity"] = fmt(paint.opacity)
      if (rule === "evenodd") attrs["fill-rule"] = rule
      const node = { tag: "path", attrs }
      this.emitBlended(node)
      const { gco, clip } = this.state
      if (gco === "source-over") {
        this.#filled = { node, segs, length: segs.length, clip }
        const isPlain = paint.opacity === 1 && typeof this.state.fillStyle === "string"
        const hidden = isPlain && clip ? rectangleOf(segs) : null
        if (hidden) this.hideBelow(hidden)
      }
    }
    const { transform, fillStyle } = this.state
    const end = segs.length
    this.#mirror(segs, (surface) => {
      const paint = paintOn(surface, fillStyle)
      if (!paint) return
      surface.beginPath()
      replaySegments(surface, segs, end)
      surface.setTransform(...transform)
      surface.fillStyle = paint
      surface.fill(rule)
    })
  }

  /** Whether the budget has room for what it takes to show the path with its paint. */
  #canPaint(segs: readonly number[]): boolean {
    const { fillStyle, clip } = this.state
    if (this.#budget?.takePixels(crossingCost(segs, this.canvas)) === false) return false
    if (typeof fillStyle === "string" || !this.#budget) return true
    const { width, height } = this.canvas
    const seen = clip?.reach ?? { left: 0, top: 0, right: width, bottom: height }
    const { left, top, right, bottom } = meeting(boundsOf(segs), seen)
    return this.#budget.takePixels((right - left) * (bottom - top) * PAINTED_PIXEL_COST)
  }

  #strokePath(segs: readonly number[]): void {
    if (segs.length === 0) return
    // Its outline has two sides.
    if (this.#budget?.takePixels(4 * crossingCost(segs, this.canvas)) === false) return
    const { state } = this
    const paint = this.resolvePaint(state.strokeStyle, state.transform)
    const { width, height } = this.canvas
    const strokes = paint ? strokesOf(state, paint, Math.max(width, height)) : []
    for (const stroke of strokes) this.#emitStroke(segs, stroke)
    const { transform, strokeStyle, lineWidth, lineCap, lineJoin, miterLimit } = state
    const { lineDash, lineDashOffset } = state
    const end = segs.length
    this.#mirror(segs, (surface) => {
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

  #emitStroke(segs: readonly number[], { attrs, back }: SvgStroke): void {
    const filled = back ? null : this.#filledAlready(segs)
    if (filled) {
      Object.assign(filled.attrs, attrs)
      this.#filled = null
      return
    }
    const d = pathData(back ? mapSegments(segs, back) : segs)
    if (!d) return
    const node = { tag: "path", attrs: { d, fill: "none", ...attrs } as SvgNode["attrs"] }
    if (back) node.attrs["transform"] = matrixAttr(this.state.transform)
    this.emitBlended(node)
  }

  /** The node that fills the same path right before, so that one node can show both. */
  #filledAlready(segs: readonly number[]): SvgNode | null {
    const filled = this.#filled
    const isSame = filled?.segs === segs && filled.length === segs.length
    const { gco, clip } = this.state
    return isSame && gco === "source-over" && filled.clip === clip ? filled.node : null
  }

  /** Runs come character by character; one element with a list of places holds them all. */
  fillText(text: string, x: number, y: number): void {
    if (!text.trim() || !Number.isFinite(x) || !Number.isFinite(y)) return
    if (this.#budget?.takePixels(text.length * LETTER_COST) === false) return
    const { state } = this
    const open = this.#openText
    const joinsOpen = open && text.length === 1 && open.letters.length < MOST_LETTERS
    if (joinsOpen && open.y === y && isSameText(open.state, state)) {
      open.node.attrs["x"] += ` ${fmt(x)}`
      open.node.text += text
      open.letters.push(text)
      open.xs.push(x)
      return
    }
    const paint = this.resolvePaint(state.fillStyle, state.transform)
    const node = paint && textNode(state, text, x, y, paint)
    if (node) this.emitBlended(node)
    const [letters, xs] = [[text], [x]]
    const { transform, fillStyle, font, textAlign, textBaseline } = state
    this.#mirror([], (surface) => {
      const paint = paintOn(surface, fillStyle)
      if (!paint) return
      surface.setTransform(...transform)
      Object.assign(surface, { font, textAlign, textBaseline, fillStyle: paint })
      for (const [i, letter] of letters.entries()) surface.fillText(letter, xs[i]!, y)
    })
    const joins = text.length === 1 && node && !node.attrs["text-anchor"]
    if (joins && state.gco === "source-over") {
      this.#openText = { node, state: { ...state }, y, letters, xs }
    }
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
    if (sw === 0 || sh === 0 || dw === 0 || dh === 0 || !this.#takePicture(payload)) return
    this.#emitImage(payload, [sx, sy, sw, sh], [dx, dy, dw, dh])
    if (payload.kind === "encoded") return
    const { transform, imageSmoothingEnabled } = this.state
    this.#mirror(this.rectangle(dx, dy, dw, dh), (surface) => {
      surface.setTransform(...transform)
      surface.imageSmoothingEnabled = imageSmoothingEnabled
      const place = { x: dx, y: dy, w: dw, h: dh }
      drawPicture(surface, payload, place, { x: sx, y: sy, w: sw, h: sh })
    })
  }

  #takePicture(payload: ImagePayload): boolean {
    if (!this.#budget || this.#pictures.has(payload)) return true
    this.#pictures.add(payload)
    const { width, height } = payload
    return this.#budget.takePixels(PICTURE_COST + width * height * PACKED_PIXEL_COST)
  }

  #emitImage(payload: ImagePayload, source: Box, place: Box): void {
    const { globalAlpha, transform, imageSmoothingEnabled, clip } = this.state
    const placed = globalAlpha > 0 ? placeImage(payload, source, place, transform) : null
    if (!placed) return
    const { shown, matrix: m, isLarger } = placed
    const { width, height } = shown
    const isUpright = m[1] === 0 && m[2] === 0 && m[0] > 0 && m[3] > 0
    const [x, y, w, h] = isUpright
      ? [m[4], m[5], width * m[0], height * m[3]]
      : [0, 0, width, height]
    const isCoarse = Math.min(Math.hypot(m[0], m[1]), Math.hypot(m[2], m[3])) >= COARSE
    const node = this.imageNode(shown, x, y, w, h, !imageSmoothingEnabled && isCoarse)
    if (!isUpright) node.attrs["transform"] = matrixAttr(m)
    if (globalAlpha < 1) node.attrs["opacity"] = fmt(globalAlpha)
    if (isLarger) this.#clipTo(this.rectangle(...place), "nonzero")
    this.emitBlended(node)
    this.state.clip = clip
  }

  override createPattern(image: SurfaceImage, repetition: PatternRepetition): SvgPattern | null {
    const pattern = super.createPattern(image, repetition)
    return pattern?.shapes || (pattern && this.#takePicture(pattern.payload)) ? pattern : null
  }

  putImageData(pixels: PixelBlock, x: number, y: number): void {
    const payload = { ...pixels, data: pixels.data.slice() }
    const { state } = this
    this.state = { ...startState }
    const { width, height } = pixels
    this.#emitImage(payload, [0, 0, width, height], [x, y, width, height])
    this.state = state
    this.#shadow?.later(null, [], (surface) => surface.putImageData(payload, x, y))
  }

  getImageData(x: number, y: number, w: number, h: number): PixelBlock {
    return this.#drawn()?.getImageData(x, y, w, h) ?? this.createImageData(w, h)
  }

  /** Whether `getImageData` gives what was drawn. */
  canReadBack(): boolean {
    return this.#drawn() !== null
  }

  /** The pixels so far, with the text of the last run. */
  #drawn(): DrawingSurface | null {
    this.#openText = null
    return this.#shadow?.drawn() ?? null
  }

  createImageData(w: number, h: number): PixelBlock {
    return { data: new Uint8ClampedArray(w * h * 4), width: w, height: h }
  }

  override emit(node: SvgNode): void {
    this.#closeLast()
    super.emit(node)
  }

  protected override emitBlended(node: SvgNode): void {
    this.#closeLast()
    super.emitBlended(node)
  }

  /** Nothing joins the last node any more. */
  #closeLast(): void {
    this.#openText = null
    this.#filled = null
  }

  /** `around` are segments that enclose the drawing. */
  #mirror(around: readonly number[], draw: (surface: DrawingSurface) => void): void {
    if (!this.#shadow) return
    const { globalAlpha, gco, clip } = this.state
    const isPlain = globalAlpha === 1 && gco === "source-over"
    this.#shadow.later(
      clip,
      around,
      isPlain
        ? draw
        : (surface) => {
            surface.globalAlpha = globalAlpha
            surface.globalCompositeOperation = gco
            draw(surface)
          }
    )
  }
}
