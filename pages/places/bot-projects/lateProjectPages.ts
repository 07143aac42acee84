/*
 * Loads each of three pages by its own dynamic import; the string behind it has to name an export
 * of that module.
 */
import { lazyRouteComponent } from "@tanstack/react-router"

/** Most people open one surface at a time. */
export const ProjectRoutePage = lazyRouteComponent(
  () => import("./page/ProjectRoute.tsx"),
  "ProjectRoute"
)
export const ProjectsRoutePage = lazyRouteComponent(
  () => import("./overview/ProjectsPage.tsx"),
  "ProjectsPage"
)
export const NewProjectRoutePage = lazyRouteComponent(
  () => import("./page/NewProjectRoute.tsx"),
  "NewProjectRoute"
)
