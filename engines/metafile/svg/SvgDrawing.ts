import { isIdentity, type Matrix } from "../geometry/Matrix.ts"
import { SurfaceWithState } from "../surface/SurfaceWithState.ts"
import { fmt, matrixAttr } from "./attributes.ts"
import { finishTree } from "./finishTree.ts"
import type { ImagePayload } from "./ImagePayload.ts"
import type { SvgClip } from "./ShadowSurface.ts"
import type { SvgNode } from "./SvgNode.ts"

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
  #group: { readonly node: SvgNode; readonly clipId: string } | null = null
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
    this.#group = null
    const attrs = { "clip-path": `url(#${clip.id})`, style }
    this.body.push({ tag: "g", attrs, children: [node] })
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
