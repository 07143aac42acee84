import { frameSize } from "../../markup/frameSize.ts"
import type { RendererEffects, RendererOutline } from "../../model/RendererPaint.ts"
import type { RendererGeometry, RendererTransform } from "../../model/RendererSlide.ts"
import { customPathsStayInBox } from "../../shapes/paths/customPathsStayInBox.ts"
import type { EffectsResult } from "../effects/renderEffectGroup.ts"
import { renderEffects } from "../effects/renderEffects.ts"
import { buildMarker } from "./buildMarker.ts"
import { connectorCurves, hasOpenOutline, isStraightLine } from "./lineShape.ts"
import { renderCurvedLine } from "./renderCurvedLine.ts"
import { renderLine } from "./renderLine.ts"
import { outlineWidth } from "./renderOutlineAttrs.ts"

export interface OutlinedGeometry {
  readonly markup: string
  /** Of the line's ends and the effects. */
  readonly definitions: readonly string[]
  readonly effects: EffectsResult
  /** A connector encloses nothing that a fill could show. */
  readonly isConnector: boolean
}

/** Their pointers and bends may lie far outside the box. */
const wanderingPresets = /Callout|Connector/i

/** A geometry with the ends of its line and the effects that are to be put around it. */
export function renderOutlinedGeometry(
  geometry: RendererGeometry,
  transform: RendererTransform,
  outline: RendererOutline | null,
  effects: RendererEffects | null,
  holdsText = false
): OutlinedGeometry {
  const { width, height } = frameSize(transform)
  const isStraight = isStraightLine(geometry)
  const endedOutline = hasOpenOutline(geometry) ? outline : null
  const curves = connectorCurves(geometry, width, height)
  const { markup, markers } = curves
    ? renderCurvedLine(curves, endedOutline)
    : renderLine(geometry, width, height, endedOutline, isStraight)

  const staysInBox =
    isStraight ||
    (geometry.type === "custom"
      ? customPathsStayInBox(geometry.paths, width, height)
      : width === 0 || height === 0 || !wanderingPresets.test(geometry.preset))
  const padding = outline ? outlineWidth(outline) + markerReach(endedOutline) : 0
  const box = staysInBox ? { width, height, padding, holdsText } : undefined
  const rendered = renderEffects(effects, transform, box)
  return {
    markup,
    definitions: [...markers.definitions, ...rendered.filterDefs],
    effects: rendered,
    isConnector: curves !== undefined
  }
}

/** How far the heads reach beyond the line. */
function markerReach(outline: RendererOutline | null): number {
  if (!outline) return 0
  const reaches = [outline.headEnd, outline.tailEnd].map(
    (end) => buildMarker(end, outlineWidth(outline))?.reach ?? 0
  )
  return Math.max(...reaches)
}
