/*
 * Builds the routes for writing a new skill, editing an existing one, and doing the same for local
 * skills. The first two load data before their page is shown; the local ones have no loader. All
 * page components come through `loadSkillEditor`, and `SurfacePending` fills the wait.
 */
import { createRoute, lazyRouteComponent } from "@tanstack/react-router"
import {
  loadSkillEditor,
  NEW_LOCAL_SKILL_PATH,
  NEW_SKILL_PATH,
  SKILLS_PATH,
  useSkillDocumentTitle
} from "../../../places/skills/index.ts"
import { useRequiredRouteStringParam } from "../../../service/navigation/index.ts"
import { SurfacePending, SurfaceRouteNotFound } from "../../../service/routes/index.ts"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"

/** Where a skill is written. */
export const createSkillEditorRoutes = (surfaceRoute: SurfaceRoute) => [
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: NEW_SKILL_PATH,
    // No other skill may have its name.
    loader: async ({ context }) => (await loadSkillEditor()).loadSkillsList(context),
    component: lazyRouteComponent(loadSkillEditor, "NewSkillRoute"),
    pendingComponent: SurfacePending,
    staticData: { useDocumentTitle: useSkillDocumentTitle }
  }),
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: `${SKILLS_PATH}/$skillId`,
    // The module import is awaited first, since the loader function lives in the same chunk as the
    // editor page.
    loader: async ({ context, params }) =>
      (await loadSkillEditor()).loadSkillPage(context, params.skillId),
    component: lazyRouteComponent(loadSkillEditor, "SkillRoute"),
    pendingComponent: SurfacePending,
    notFoundComponent: SurfaceRouteNotFound,
    staticData: { useDocumentTitle: useSkillDocumentTitle }
  }),
  createRoute({
    // With no loader here, the list of skills is not read before this page opens.
    getParentRoute: () => surfaceRoute,
    path: NEW_LOCAL_SKILL_PATH,
    component: lazyRouteComponent(loadSkillEditor, "NewLocalSkillRoute"),
    pendingComponent: SurfacePending,
    staticData: { useDocumentTitle: useSkillDocumentTitle }
  }),
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: `${NEW_LOCAL_SKILL_PATH}/$skillName`,
    component: lazyRouteComponent(loadSkillEditor, "LocalSkillRoute"),
    pendingComponent: SurfacePending,
    staticData: {
      // A local skill is addressed by its name, so the title can come straight from the URL
      // without waiting for data. The parameter is required, which holds because this route's path
      // always has it.
      useDocumentTitle: () => useRequiredRouteStringParam("skillName")
    }
  })
]
