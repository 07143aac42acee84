/*
 * Holds the contract between SurfaceSwitch, which works out the state of the tabs, and what draws
 * them and reports a choice back.
 */
import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import type {
  LastProductSurfaceRoutes,
  SurfaceStatus
} from "../../../service/product-surfaces/index.ts"

/** How the user asked for another surface. */
export type SurfaceSwitchTrigger = "click" | "keyboard" | "shortcut"

export interface SurfaceTabs {
  readonly activeSurface: ProductSurface
  readonly surfaceStatus: SurfaceStatus
  /**
   * Needn't have an entry for each surface: the gallery passes an empty object.
   */
  readonly lastRoutes: LastProductSurfaceRoutes
  /** Never the active one. */
  readonly surfacesWithUnseenActivity: readonly ProductSurface[]
  readonly onSurfaceSelect: (surface: ProductSurface, trigger: SurfaceSwitchTrigger) => void
}
