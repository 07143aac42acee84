/*
 * Builds the route for the list of tasks and the one for the executions of a single task. Each has
 * its own loader and its own loading view, and all of them come from the module behind
 * `loadTasksPages`.
 */
import { createRoute, lazyRouteComponent } from "@tanstack/react-router"
import { useTranslations } from "../../../base/i18n/index.ts"
import { TASKS_PATH } from "../../../parts/schedules/index.ts"
import { loadTasksPages } from "../../../places/tasks/index.ts"
import { SurfaceRouteNotFound } from "../../../service/routes/index.ts"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"

/**
 * One object serves both routes, so the window keeps the general title even while a single task is
 * open.
 */
const staticData = { useDocumentTitle: () => useTranslations("Tasks")("title") }

/** What runs by itself, and what came of it. */
export const createTasksRoutes = (surfaceRoute: SurfaceRoute) => [
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: TASKS_PATH,
    loader: async ({ context }) => (await loadTasksPages()).loadTasksPage(context),
    component: lazyRouteComponent(loadTasksPages, "TasksRoute"),
    pendingComponent: lazyRouteComponent(loadTasksPages, "TasksLoading"),
    staticData
  }),
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: `${TASKS_PATH}/$taskId`,
    // The task id is taken from the path; a not-found result raised here is shown by
    // `notFoundComponent` in place of the page.
    loader: async ({ context, params }) =>
      (await loadTasksPages()).loadTaskExecutionsPage(context, params.taskId),
    component: lazyRouteComponent(loadTasksPages, "TaskExecutionsRoute"),
    pendingComponent: lazyRouteComponent(loadTasksPages, "TaskExecutionsLoading"),
    // Somebody may delete the task while its page is open.
    notFoundComponent: SurfaceRouteNotFound,
    staticData
  })
]
