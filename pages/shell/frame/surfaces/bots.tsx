import { createRoute } from "@tanstack/react-router"
import { SurfaceLayout } from "../../../service/routes/index.ts"
import type { AppSurface } from "./AppSurface.ts"

/** Closed: its gate leads everybody home, and no page is behind it. */
export const bots: AppSurface = {
  Layout: SurfaceLayout,
  createRoutes: (surfaceRoute) => [
    createRoute({ getParentRoute: () => surfaceRoute, path: "/bots" })
  ]
}
