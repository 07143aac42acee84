import {
  presetConnectionSites,
  type SourceGeometry,
  type SourceTransform
} from "#engines/presentation/index.ts"
import type { SlidePoint } from "#shared/records/presentations/choices.ts"
import { pointInFrame } from "./lineEnds.ts"

const BOX = { preset: "rect" }

interface Drawing {
  readonly kind: string
  readonly geometry?: SourceGeometry
}

/** Where lines can be glued to a drawing that lies there, in the frame's own unit and in the order of the file. */
export function connectionSitesOf(
  { kind, geometry }: Drawing,
  frame: SourceTransform
): readonly SlidePoint[] {
  if (kind !== "shape" && kind !== "image") return []
  // Lines go to the sides of a picture, whatever it is cut to.
  const outline = (kind === "shape" && geometry) || BOX
  if (!("preset" in outline)) return []
  const sites = presetConnectionSites(outline, frame.width, frame.height)
  return sites.map((site) => pointInFrame(site, frame))
}
