/*
 * Builds the list route and the route of a single meeting. Both render the same component and
 * differ in path and loader: only the second hands a meeting id to its loader.
 */
import { createRoute, lazyRouteComponent } from "@tanstack/react-router"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"

const loadPages = () => import("../../../places/meetings/index.ts")

/** Meetings that were recorded, and each of them. */
export const createMeetingRoutes = (surfaceRoute: SurfaceRoute) => {
  // Made inside the function because `getParentRoute` needs the `surfaceRoute` of this call. Each
  // route spreads it first and then adds its own path, loader and component.
  const common = {
    getParentRoute: () => surfaceRoute,
    pendingComponent: lazyRouteComponent(loadPages, "MeetingNotesLoading"),
    staticData: { useDocumentTitle: () => useTranslations("Meetings")("title") }
  }
  return [
    createRoute({
      ...common,
      path: "/work/meetings",
      loader: async ({ context }) => (await loadPages()).loadMeetingsPage(context),
      component: lazyRouteComponent(loadPages, "MeetingNotesRoute")
    }),
    createRoute({
      ...common,
      path: "/work/meetings/$meetingId",
      loader: async ({ context, params }) =>
        (await loadPages()).loadMeetingPage(context, params.meetingId),
      component: lazyRouteComponent(loadPages, "MeetingNotesRoute")
    })
  ]
}
