import { AGENTS_ROUTE, type ProductSurface } from "#shared/desktop/navigation/index.ts"

/** Pages that belong to no one surface: people see them beside the one they came from. */
const sharedRoutes = [
  "/apps",
  "/connections",
  "/chat-agents",
  "/libraries",
  "/plugins",
  "/shared/canvas",
  "/skills",
  "/tasks"
]
export const isSharedRoute = (pathname: string): boolean => isWithin(pathname, sharedRoutes)

/** Surfaces whose own route takes in nothing that is not theirs. */
const routeRestrictedProductSurfaces: readonly ProductSurface[] = ["code", "bots", "work", "chat"]
/** Pages of one surface that lie outside of its own route. */
const routeRestrictedProductSurfaceAliases: readonly (readonly [string, ProductSurface])[] = [
  ["/incognito", "chat"],
  ["/knowledge", "work"]
]

/** Pages of code that the bots' sidebar leads to as well: whoever comes from there stays with it. */
const botsVisitedRoutes = ["/code/inbox"]
export const isBotsVisitedRoute = (pathname: string): boolean =>
  isWithin(pathname, botsVisitedRoutes)

/** The surface's own first page. */
export const getProductSurfaceRoute = (surface: ProductSurface): string => `/${surface}`

/** The one surface that a path can be shown on, if there is only one. */
export function getRouteRestrictedProductSurface(pathname: string): ProductSurface | undefined {
  if (pathname.startsWith(`${AGENTS_ROUTE}/`)) return "code"
  return (
    routeRestrictedProductSurfaces.find((surface) =>
      isWithin(pathname, [getProductSurfaceRoute(surface)])
    ) ?? routeRestrictedProductSurfaceAliases.find(([route]) => isWithin(pathname, [route]))?.[1]
  )
}

function isWithin(pathname: string, routes: readonly string[]): boolean {
  return routes.some((route) => pathname === route || pathname.startsWith(`${route}/`))
}
