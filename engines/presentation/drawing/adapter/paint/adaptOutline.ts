/*
 * Turns computed outlines into the renderer's, one way for shapes and a narrower way for text. A
 * shape's line may lose its fill and still be there, while text has no outline unless its fill is
 * a solid colour or a gradient with stops. Dash, cap and join come from the outline's `source`,
 * width and fill from the computed values.
 */
import { type PartPath, withoutUndefined } from "../../../../office-files/index.ts"
import type { ComputedSlide } from "../../../reading/computed/ComputedView.ts"
import type { ComputedOutline } from "../../../reading/inherited/ComputedPaint.ts"
import type { RendererOutline } from "../../model/RendererPaint.ts"
import type { RendererTextOutline } from "../../model/RendererText.ts"
import type { RendererAdapterDiagnostic } from "../RendererAdapterDiagnostic.ts"
import { adaptColor } from "./adaptColor.ts"
import { adaptFill, adaptGradient } from "./adaptFill.ts"

/** One point. */
const DEFAULT_WIDTH = 12700
/**
 * Three quarters of the point above.
 */
const DEFAULT_TEXT_WIDTH = 9525

/** Null for a line that the file takes away. */
export function adaptOutline(
  outline: ComputedOutline | undefined,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[],
  partPath: PartPath
): RendererOutline | null {
  if (!outline) return null
  const { width = DEFAULT_WIDTH, source } = outline
  const fill = outline.fill && adaptFill(outline.fill, slide, diagnostics, partPath)
  // "none" takes the whole line away. A missing fill doesn't: the line goes on with a null fill.
  if (fill?.type === "none") return null
  // Lines take no picture and no background, so these become null too. The dashes are copied, to
  // keep the renderer's array apart from the source's. The compound "sng" is the plain single line
  // and is left out.
  return withoutUndefined({
    width,
    fill: fill && fill.type !== "image" && fill.type !== "background" ? fill : null,
    dashStyle: source.dashStyle ?? "solid",
    customDash: source.customDash && [...source.customDash],
    lineCap: source.lineCap,
    lineJoin: source.lineJoin,
    compound: source.compound === "sng" ? undefined : source.compound,
    headEnd: source.headEnd ?? null,
    tailEnd: source.tailEnd ?? null
  })
}

export function adaptTextOutline(outline: ComputedOutline | undefined): RendererTextOutline | null {
  const fill = adaptTextOutlineFill(outline)
  if (!outline || !fill) return null
  const { width = DEFAULT_TEXT_WIDTH, source } = outline
  return withoutUndefined({
    width,
    fill,
    dashStyle: source.dashStyle ?? "solid",
    customDash: source.customDash && [...source.customDash],
    lineCap: source.lineCap,
    lineJoin: source.lineJoin,
    headEnd: null,
    tailEnd: null
  })
}

function adaptTextOutlineFill(
  outline: ComputedOutline | undefined
): RendererTextOutline["fill"] | undefined {
  const fill = outline?.fill
  // Without a colour this gives undefined, and so no outline at all.
  if (fill?.kind === "solid") return fill.color && { type: "solid", color: adaptColor(fill.color) }
  return fill?.kind === "gradient" && fill.stops.length > 0 ? adaptGradient(fill) : undefined
}
