/*
 * Swaps the placeholders that geometry markup carries for lighter and darker areas against fill
 * attributes derived from the shape's own fill. Solid colours and the stops of gradients are
 * blended channel by channel towards white or black. New gradients go into the caller's list of
 * definitions, which is changed in place, while the finished markup is returned.
 */
import type { FillModifier } from "../../../reading/geometry/GeometryPath.ts"
import type { Paint, Size } from "../../markup/RenderResult.ts"
import type { RendererFill } from "../../model/RendererPaint.ts"
import { FILL_MODIFIER_MARK } from "../../shapes/paths/fillModifierMark.ts"
import { renderGradientDefs } from "./renderGradientDefs.ts"

/** Each channel moves towards `to` by a share of the way. */
const MODIFIER_BLENDS: Readonly<
  Record<FillModifier, { readonly to: number; readonly share: number }>
> = {
  lighten: { to: 255, share: 0.4 },
  lightenLess: { to: 255, share: 0.2 },
  darken: { to: 0, share: 0.4 },
  darkenLess: { to: 0, share: 0.2 }
}

/** Replaces the marks of lighter and darker paths by their paint. */
export function paintModifiedFills(
  markup: string,
  fill: RendererFill,
  box: Size,
  definitions: string[]
): string {
  // One paint for each modifier, so that two darkened paths share a single gradient definition.
  const painted = new Map<string, string>()
  return markup.replaceAll(FILL_MODIFIER_MARK, (_mark, modifier: FillModifier) => {
    let attributes = painted.get(modifier)
    if (attributes === undefined) {
      const paint = renderModifiedFillAttrs(fill, modifier, box)
      definitions.push(...paint.definitions)
      // The space parts the attributes from what stands before the mark. Empty attributes stay
      // empty, so the mark just vanishes.
      attributes = paint.attributes && ` ${paint.attributes}`
      painted.set(modifier, attributes)
    }
    return attributes
  })
}

/** Other fills than colours and gradients stay as they are. */
export function renderModifiedFillAttrs(
  fill: RendererFill,
  modifier: FillModifier,
  box: Size
): Paint {
  if (fill.type === "solid") {
    return { attributes: `fill="${modifyHex(fill.color.hex, modifier)}"`, definitions: [] }
  }
  if (fill.type !== "gradient") return { attributes: "", definitions: [] }
  const stops = fill.stops.map(({ position, color }) => ({
    position,
    color: { hex: modifyHex(color.hex, modifier), alpha: color.alpha }
  }))
  const gradient = renderGradientDefs({ ...fill, stops }, box)
  return { attributes: `fill="${gradient.reference}"`, definitions: [gradient.definition] }
}

/**
 * Reads the digits at fixed places, so the colour has to be written as # and six hex digits.
 */
export function modifyHex(hex: string, modifier: FillModifier): string {
  const { to, share } = MODIFIER_BLENDS[modifier]
  const channels = [1, 3, 5].map((at) => {
    const value = Number.parseInt(hex.slice(at, at + 2), 16)
    // For example, darken turns 255 into 255 - 255 * 0.4 = 153, which is 99 in hex.
    const blended = Math.round(value + (to - value) * share)
    // Values below 16 need the leading zero, or the colour would come out too short.
    return blended.toString(16).padStart(2, "0")
  })
  return `#${channels.join("").toUpperCase()}`
}
