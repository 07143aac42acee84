/*
 * Builds the app's router from a home route and the four surfaces under one root. The caller's
 * context is passed on to the routes, along with two functions made here that depend on this
 * router's own state.
 */
import { createRouter, type RouterHistory } from "@tanstack/react-router"
import { SurfaceRouteError, type AppRouteContext } from "../../../service/routes/index.ts"
import { createSurfaceRoute } from "./createSurfaceRoute.tsx"
import { reportAppRouteError } from "./reportAppRouteError.ts"
import { homeRoute, rootRoute } from "./rootRoute.tsx"
import { parseSearch, stringifySearch } from "./searchText.ts"

export type AppRouter = ReturnType<typeof createAppRouter>

export interface AppRouterOptions extends Omit<AppRouteContext, "readNavigation"> {
  readonly findLanding: () => Promise<string | null>
}

export function createAppRouter(
  { findLanding, ...context }: AppRouterOptions,
  history: RouterHistory
) {
  let hasLanded = false
  const takeLanding = async (): Promise<string | null> => {
    if (hasLanded) return null
    // Set before the search begins, so that a second call gets null even while the first still
    // waits. The redirect to the landing runs the root's `beforeLoad` again, which must not land
    // once more.
    hasLanded = true
    return findLanding()
  }
  const router = createRouter({
    routeTree: rootRoute.addChildren([
      homeRoute,
      createSurfaceRoute("chat"),
      createSurfaceRoute("work"),
      createSurfaceRoute("code"),
      createSurfaceRoute("bots")
    ]),
    history,
    parseSearch,
    stringifySearch,
    notFoundMode: "root",
    defaultPendingMs: 0,
    defaultPendingMinMs: 0,
    // The query cache knows how fresh it is.
    defaultPreloadStaleTime: 0,
    defaultErrorComponent: SurfaceRouteError,
    defaultOnCatch: reportAppRouteError,
    context: {
      ...context,
      takeLanding,
      // The first address is where the history stands, the second the last one that finished
      // loading, null before the first. They differ during a navigation.
      readNavigation: () => ({
        href: history.location.href,
        shownHref: router.state.resolvedLocation?.href ?? null
      })
    }
  })
  return router
}
