import { createPlatformCanvas } from "../host.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import type { WorkBudget } from "../surface/WorkBudget.ts"
import { SoftwareRasterCanvas } from "./SoftwareRasterCanvas.ts"
import { SoftwareRasterContext } from "./SoftwareRasterContext.ts"

const MOST_PIXELS = 1 << 26

/** A new transparent surface of pixels: a canvas of the platform or, where it has none, of our own. */
export function createRasterSurface(
  width: number,
  height: number,
  budget?: WorkBudget
): DrawingSurface | null {
  const platform = createPlatformCanvas(width, height)
  if (platform || !(width >= 1 && height >= 1) || width * height > MOST_PIXELS) return platform
  return new SoftwareRasterContext(new SoftwareRasterCanvas(width, height), budget)
}
