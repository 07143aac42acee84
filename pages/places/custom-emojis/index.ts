/*
 * Offers the page as a route component whose code is loaded on demand.
 */
import { lazyRouteComponent } from "@tanstack/react-router"

export { EmojisPageLoading } from "./EmojisPageLoading.tsx"

export const CustomEmojisPage = lazyRouteComponent(
  () => import("./CustomEmojisPage.tsx"),
  "CustomEmojisPage"
)
