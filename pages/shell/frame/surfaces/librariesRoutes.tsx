/*
 * Builds the routes for the list of libraries, a single library and a new crawler, and imports
 * their page code on demand. The window title of an open library is taken from the query cache,
 * with the general title as its fallback.
 */
import { skipToken, useQuery } from "@tanstack/react-query"
import { createRoute, lazyRouteComponent, useParams } from "@tanstack/react-router"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { SurfacePending } from "../../../service/routes/index.ts"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"

const loadPages = () => import("../../../places/libraries/index.ts")

const useTitle = () => useTranslations("Libraries")("title")

/** The user's libraries, each of them, and the way to one that holds a website. */
export const createLibrariesRoutes = (surfaceRoute: SurfaceRoute) => [
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: "/libraries",
    component: lazyRouteComponent(loadPages, "LibrariesRoute"),
    pendingComponent: SurfacePending,
    staticData: { useDocumentTitle: useTitle }
  }),
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: "/libraries/$libraryId",
    loader: async ({ context, params }) =>
      (await loadPages()).loadLibraryPage(context, params.libraryId),
    component: lazyRouteComponent(() => import("./LibraryPage.tsx"), "LibraryPage"),
    pendingComponent: SurfacePending,
    staticData: { useDocumentTitle: useLibraryTitle }
  }),
  createRoute({
    // `$libraryId` stands for one segment only, so this longer path is not taken for a library
    // called `crawlers`.
    getParentRoute: () => surfaceRoute,
    path: "/libraries/crawlers/new",
    component: lazyRouteComponent(loadPages, "CrawlerConfigRoute"),
    pendingComponent: lazyRouteComponent(loadPages, "CrawlerConfigLoading"),
    staticData: { useDocumentTitle: useTitle }
  })
]

/** What the window is called while a library is open. Its page asks for it. */
function useLibraryTitle(): string {
  // Without `strict` the hook reads the parameters of whatever is matched, so the id may be
  // missing.
  const { libraryId: id }: { readonly libraryId?: string } = useParams({ strict: false })
  const read = procedureUtils.library.get.queryOptions(id ? { id } : skipToken)
  // Disabled, so the title never starts a request of its own; it still updates when another read
  // fills the same cache entry.
  const { data } = useQuery({ ...read, enabled: false }, queryClient)
  const title = useTitle()
  return data?.name ?? title
}
