import {
  bundledSurfaces,
  surfaceRoutes,
  type OwnedRoute,
  type ProductSurface,
  type RouteKind
} from "./surfaceRoutes.ts"

export interface SurfaceMatch {
  readonly surface: ProductSurface
  /** What follows the route's own path. */
  readonly segments: readonly string[]
}

/** Where another program returns to after signing in to a connector; it belongs to no surface. */
const connectorCallbackPath = "/connections/oauth/callback"

const id = /^[0-9a-f]{8}-(?:[0-9a-f]{4}-){3}[0-9a-f]{12}$/i
const idBeginning = /^[0-9a-f][0-9a-f-]{0,34}$/i
const kindsWithId: ReadonlySet<RouteKind> = new Set(["conversations", "meetings", "entry"])

/** The surface that a path belongs to, or null. Pages and main process decide by the same table. */
export function matchSurfaceRoute(pathname: string): SurfaceMatch | null {
  if (pathname === connectorCallbackPath) return null
  for (const surface of bundledSurfaces) {
    for (const route of surfaceRoutes[surface]) {
      const segments = matchOwnedRoute(route, pathname)
      if (segments) return { surface, segments }
    }
  }
  return null
}

/** The surface of a path that may carry a query and a fragment. */
export function matchSurfaceHref(href: string): ProductSurface | null {
  const [pathname = ""] = href.split(/[?#]/)
  return matchSurfaceRoute(pathname)?.surface ?? null
}

/** Whether a path would lead to a page of the app if its id were whole: a part of the link was left behind. */
export function isCutShort(href: string): boolean {
  const [pathname = ""] = href.split(/[?#]/)
  if (matchSurfaceRoute(pathname)) return false
  return Object.values(surfaceRoutes)
    .flat()
    .some((route) => {
      const [first, ...others] = segmentsBelow(route, pathname) ?? ["no"]
      if (first === undefined) return route.kind === "entry"
      return kindsWithId.has(route.kind) && others.length === 0 && idBeginning.test(first)
    })
}

function matchOwnedRoute(route: OwnedRoute, pathname: string): string[] | null {
  const rest = segmentsBelow(route, pathname)
  return rest && ownsSegments(route.kind, rest) ? rest : null
}

function segmentsBelow({ path }: OwnedRoute, pathname: string): string[] | null {
  const own = segmentsOf(path)
  const segments = segmentsOf(pathname)
  const isBelow = own.every((segment, index) => segment === segments[index])
  return isBelow ? segments.slice(own.length) : null
}

function ownsSegments(kind: RouteKind, segments: readonly string[]): boolean {
  const [first, ...others] = segments
  if (kind === "subtree") return true
  if (kind === "children") return first !== undefined
  if (first === undefined) return kind !== "project" && kind !== "entry"
  if (kind === "page" || others.length > 0) return false
  return kind === "project" || id.test(first)
}

function segmentsOf(path: string): string[] {
  return path.split("/").filter(Boolean)
}
