import { lazyRouteComponent } from "@tanstack/react-router"

/** Most people open one surface at a time. */
export const BotRoutePage = lazyRouteComponent(() => import("./page/BotPage.tsx"), "BotPage")
export const DocumentsRoutePage = lazyRouteComponent(
  () => import("./workspace/DocumentsPage.tsx"),
  "DocumentsPage"
)
export const RoutinesRoutePage = lazyRouteComponent(
  () => import("./workspace/RoutinesPage.tsx"),
  "RoutinesPage"
)
export const ComputerRoutePage = lazyRouteComponent(
  () => import("./workspace/ComputerPage.tsx"),
  "ComputerPage"
)
export const NewChonkRoutePage = lazyRouteComponent(
  () => import("./page/NewChonkRoute.tsx"),
  "NewChonkRoute"
)
