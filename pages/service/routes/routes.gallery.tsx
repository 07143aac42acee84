/*
 * Gathers what a page shows while it is late, missing or failed into one gallery section. Whole
 * screens go through `page`, which puts them in a navigation provider whose movements do nothing;
 * the two list placeholders are rendered without it.
 */
import type { ReactNode } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import {
  AppNavigationProvider,
  createAppLinks,
  createAppNavigationLocationStore
} from "../navigation/index.ts"
import { CatalogListSkeleton } from "./placeholders/CatalogListSkeleton.tsx"
import { TwoColumnListSkeleton } from "./placeholders/TwoColumnListSkeleton.tsx"
import { RouteErrorScreen } from "./screens/RouteErrorScreen.tsx"
import { RouteOfflineScreen } from "./screens/RouteOfflineScreen.tsx"
import { SurfacePending } from "./screens/SurfacePending.tsx"
import { SurfaceRouteNotFound } from "./screens/SurfaceRouteNotFound.tsx"

const ignore = () => {}
const movement = { push: ignore, replace: ignore, prefetch: ignore }
const actions = { ...movement, ...createAppLinks(movement) }
/**
 * Shared by all the examples that `page` makes. The movements above are empty, so they leave this
 * location as it is.
 */
const store = createAppNavigationLocationStore({ pathname: "/nothing", queryString: "" })

/**
 * The column has a definite height, so that a screen that grows with `flex-1` has something to
 * fill.
 */
const page = (screen: ReactNode) => ({
  Example: () => (
    <AppNavigationProvider store={store} actions={actions}>
      <div className="flex h-dvh flex-col">{screen}</div>
    </AppNavigationProvider>
  ),
  frameHeight: 320
})

/**
 * `isRetrying` is fixed in each example and `ignore` changes nothing, so pressing retry leaves a
 * screen in the state it shows.
 */
const routes: GallerySection = {
  title: "Pages that are late, gone or refused",
  examples: {
    "On its way": page(<SurfacePending />),
    "Nothing there": page(<SurfaceRouteNotFound />),
    Failed: page(<RouteErrorScreen isRetrying={false} onRetry={ignore} />),
    "Offline, trying again": page(<RouteOfflineScreen isRetrying onRetry={ignore} />),
    "A catalogue on its way": () => <CatalogListSkeleton />,
    "Things with pictures on their way": () => (
      <div className="px-4">
        <TwoColumnListSkeleton rowCount={4} />
      </div>
    )
  }
}
export default routes
