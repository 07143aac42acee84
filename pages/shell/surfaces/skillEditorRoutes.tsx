import { createRoute, lazyRouteComponent } from "@tanstack/react-router"
import { loadRouteReads, SurfacePending } from "../../routes/index.ts"
import {
  loadSkillEditor,
  loadSkillPage,
  NEW_SKILL_PATH,
  SKILLS_PATH,
  skillsListRead,
  useSkillDocumentTitle
} from "../../skills/index.ts"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"

/** Where a skill is written. */
export const createSkillEditorRoutes = (surfaceRoute: SurfaceRoute) => [
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: NEW_SKILL_PATH,
    // No other skill may have its name.
    loader: ({ context: { queryClient, procedureUtils } }) =>
      loadRouteReads({ required: [queryClient.ensureQueryData(skillsListRead(procedureUtils))] }),
    component: lazyRouteComponent(loadSkillEditor, "NewSkillRoute"),
    pendingComponent: SurfacePending,
    staticData: { useDocumentTitle: useSkillDocumentTitle }
  }),
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: `${SKILLS_PATH}/$skillId`,
    loader: ({ context, params }) => loadSkillPage(context, params.skillId),
    component: lazyRouteComponent(loadSkillEditor, "SkillRoute"),
    pendingComponent: SurfacePending,
    staticData: { useDocumentTitle: useSkillDocumentTitle }
  })
]
