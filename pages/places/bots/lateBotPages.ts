import { lazyRouteComponent } from "@tanstack/react-router"

/** Most people open one surface at a time. */
export const BotRoutePage = lazyRouteComponent(() => import("./page/BotPage.tsx"), "BotPage")
export const NewChonkRoutePage = lazyRouteComponent(
  () => import("./page/NewChonkRoute.tsx"),
  "NewChonkRoute"
)
