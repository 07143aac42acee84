import {
  type PresetGeometry,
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
  return sitesOf(outline, frame).map((site) => pointInFrame(site, frame))
}

type Sites = ReturnType<typeof presetConnectionSites>
const latest = new WeakMap<PresetGeometry, { width: number; height: number; sites: Sites }>()

/** Each edit asks for those of the whole slide, where most are as they were. */
function sitesOf(outline: PresetGeometry, { width, height }: SourceTransform): Sites {
  const known = latest.get(outline)
  if (known?.width === width && known.height === height) return known.sites
  const sites = presetConnectionSites(outline, width, height)
  latest.set(outline, { width, height, sites })
  return sites
}
