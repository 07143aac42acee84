export { matchSurfaceHref, matchSurfaceRoute, type SurfaceMatch } from "./matchSurfaceRoute.ts"
export type { ProductSurface } from "./surfaceRoutes.ts"
