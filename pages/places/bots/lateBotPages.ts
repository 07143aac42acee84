/*
 * Wraps each page of the bots in a dynamic import, so that its code is loaded on demand. The
 * second argument has to be the name of an export of that module.
 */
import { lazyRouteComponent } from "@tanstack/react-router"

/** Most people open one surface at a time. */
export const KivetRoute = lazyRouteComponent(() => import("./page/BotPage.tsx"), "BotPage")
export const DocumentsRoute = lazyRouteComponent(
  () => import("./workspace/DocumentsPageView.tsx"),
  "DocumentsPageView"
)
export const RoutinesRoute = lazyRouteComponent(
  () => import("./workspace/RoutinesPageView.tsx"),
  "RoutinesPageView"
)
export const OskaComputerRoute = lazyRouteComponent(
  () => import("./workspace/ComputerPage.tsx"),
  "ComputerPage"
)
export const NewChonkRoute = lazyRouteComponent(
  () => import("./page/NewChonkRoute.tsx"),
  "NewChonkRoute"
)
