import type { AnyRoute } from "@tanstack/react-router"
import type { ComponentType, ReactNode } from "react"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"

/** What one of the product's surfaces adds to the app. */
export interface AppSurface {
  /** Stands around each of the surface's pages, and around its not-found screen. */
  readonly Layout: ComponentType<{ readonly children: ReactNode }>
  readonly createRoutes: (surfaceRoute: SurfaceRoute) => readonly AnyRoute[]
}
