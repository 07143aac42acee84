import { isIdentity, type Matrix } from "../geometry/Matrix.ts"
import type { FillRule } from "../geometry/PathTarget.ts"
import { SurfaceWithState } from "../surface/SurfaceWithState.ts"
import { fmt, matrixAttr } from "./attributes.ts"
import { finishTree } from "./finishTree.ts"
import type { ImagePayload } from "./ImagePayload.ts"
import { joinTiles, type Tile } from "./joinTiles.ts"
import { pathData } from "./pathData.ts"
import { rectangleSegments, type Sides, type SvgClip } from "./SvgClip.ts"
import type { SvgNode } from "./SvgNode.ts"

/** Only neighbours in the drawing order can be neighbours on the surface. */
const MOST_TILES = 16

/** The tree of an SVG document while it grows: what is drawn, and the definitions that it refers to. */
export class SvgDrawing extends SurfaceWithState<SvgClip> {
  readonly canvas: {
    readonly width: number
    readonly height: number
    readonly svgContext: SvgDrawing
  }
  readonly defs: SvgNode[] = []
  readonly body: SvgNode[] = []
  readonly images: { readonly node: SvgNode; readonly payload: ImagePayload }[] = []
  readonly idPrefix: string
  readonly #defKeys = new Map<string, string>()
  /** The group of each clip in force at the last node, the outermost first. */
  readonly #open: { readonly clip: SvgClip; readonly nodes: SvgNode[] }[] = []
  /** The last groups under rectangles. */
  readonly #tiles: Tile[] = []
  #nextId = 0

  constructor(width: number, height: number, idPrefix: string) {
    super()
    this.canvas = { width, height, svgContext: this }
    this.idPrefix = idPrefix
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
    this.#nodesUnder(this.state.clip).push(node)
  }

  /** Tells that the last node, a plain path, hides what is below these sides. */
  protected hideBelow(hidden: Sides): void {
    const tile = this.#tiles.at(-1)
    if (!tile || tile.group.children!.length > 1 || this.#open.length !== 1) return
    const { width, height } = this.canvas
    const surface = { left: 0, top: 0, right: width, bottom: height }
    joinTiles(this.#tiles.slice(0, -1), tile, hidden, surface, (sides) =>
      this.#clipUrl(pathData(rectangleSegments(sides)), "nonzero")
    )
  }

  #clipGroup({ d, rule }: Pick<SvgClip, "d" | "rule">, children: SvgNode[]): SvgNode {
    return { tag: "g", attrs: { "clip-path": this.#clipUrl(d, rule) }, children }
  }

  #clipUrl(d: string, rule: FillRule): string {
    const id = this.define(`c${rule}:${d}`, "c", (id) => {
      const attrs = { d, ...(rule === "evenodd" && { "clip-rule": rule }) }
      return { tag: "clipPath", attrs: { id }, children: [{ tag: "path", attrs }] }
    })
    return `url(#${id})`
  }

  /** Where the next node under a clip belongs. Groups lie in each other as the clips do. */
  #nodesUnder(clip: SvgClip | null): SvgNode[] {
    const depth = clip?.depth ?? 0
    const open = clip && this.#open[depth - 1]
    if (!clip || open?.clip === clip) {
      this.#open.length = depth
      return open?.nodes ?? this.body
    }
    const outer = this.#nodesUnder(clip.parent)
    const nodes: SvgNode[] = []
    const group = this.#clipGroup(clip, nodes)
    outer.push(group)
    this.#open.push({ clip, nodes })
    if (clip.sides && !clip.parent) {
      this.#tiles.push({ group, sides: clip.sides })
      if (this.#tiles.length > MOST_TILES) this.#tiles.shift()
    }
    return nodes
  }

  /** Emits a node under the composite operation, as far as SVG has it. */
  protected emitBlended(node: SvgNode): void {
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
    let group = node
    for (let part: SvgClip | null = clip; part; part = part.parent)
      group = this.#clipGroup(part, [group])
    group.attrs["style"] = style
    this.#open.length = 0
    this.body.push(group)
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
