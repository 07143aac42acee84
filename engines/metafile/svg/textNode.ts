/*
 * Turns one piece of text and its drawing state into an SVG `text` node, and compares two states
 * for callers that need to know whether their text would look alike. The state's font string is
 * split into separate attributes, and canvas names for alignment and baseline are looked up in
 * tables.
 */
import { isIdentity } from "../geometry/Matrix.ts"
import { parseFont } from "../surface/cssFont.ts"
import type { SurfaceState } from "../surface/SurfaceWithState.ts"
import { fmt, matrixAttr } from "./attributes.ts"
import type { SvgNode } from "./SvgNode.ts"
import type { ResolvedPaint } from "./SvgPaintServers.ts"

/**
 * An alignment without an entry, such as `left`, gets no attribute, so SVG's default `start`
 * holds.
 */
const anchors: Partial<Record<string, string>> = { center: "middle", right: "end", end: "end" }

const baselines: Partial<Record<string, string>> = {
  top: "text-before-edge",
  hanging: "hanging",
  middle: "central",
  ideographic: "ideographic",
  bottom: "text-after-edge"
}

/** A text at its place, in the font of a state. Its `x` comes first among the attributes. */
export function textNode(
  state: SurfaceState<unknown>,
  text: string,
  x: number,
  y: number,
  { paint, opacity }: ResolvedPaint
): SvgNode {
  const font = parseFont(state.font)
  const anchor = anchors[state.textAlign]
  const baseline = baselines[state.textBaseline]
  const attrs: SvgNode["attrs"] = { x: fmt(x), y: fmt(y) }
  if (!isIdentity(state.transform)) attrs["transform"] = matrixAttr(state.transform)
  attrs["fill"] = paint
  if (opacity < 1) attrs["fill-opacity"] = fmt(opacity)
  attrs["font-family"] = font.family
  attrs["font-size"] = fmt(font.size)
  if (font.weight) attrs["font-weight"] = font.weight
  if (font.style) attrs["font-style"] = font.style
  if (anchor) attrs["text-anchor"] = anchor
  if (baseline) attrs["dominant-baseline"] = baseline
  // Without this, SVG would collapse runs of blanks in the text.
  attrs["xml:space"] = "preserve"
  return { tag: "text", attrs, text }
}

/** Whether text looks the same in two states, and lies under the same clip. */
export function isSameText(one: SurfaceState<unknown>, other: SurfaceState<unknown>): boolean {
  // Matrices are compared by identity: equal ones in separate arrays count as different.
  return (
    one.font === other.font &&
    one.fillStyle === other.fillStyle &&
    one.transform === other.transform &&
    one.clip === other.clip &&
    one.globalAlpha === other.globalAlpha &&
    one.gco === other.gco &&
    one.textAlign === other.textAlign &&
    one.textBaseline === other.textBaseline
  )
}
