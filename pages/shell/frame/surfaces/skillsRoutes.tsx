import { createRoute, lazyRouteComponent } from "@tanstack/react-router"
import { useTranslations } from "../../../base/i18n/index.ts"
import { loadSkillsPages, SKILLS_PATH } from "../../../places/skills/index.ts"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"

/** What the user has taught the assistant. */
export const createSkillsRoutes = (surfaceRoute: SurfaceRoute) => [
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: SKILLS_PATH,
    loader: async ({ context }) => (await loadSkillsPages()).loadSkillsList(context),
    component: lazyRouteComponent(loadSkillsPages, "SkillsPage"),
    // The page has a place for its rows until they come.
    pendingComponent: lazyRouteComponent(loadSkillsPages, "SkillsPage"),
    staticData: { useDocumentTitle: () => useTranslations("Skills.overview")("title") }
  })
]
