/*
 * Defines the coding surface: home, inbox, handoff, self-review, agents, local plugins, projects
 * and sessions, inside a layout whose frame comes from the coding places. Sessions have two
 * addresses, below /code and below a named agent, and createSessionRoute builds both so that they
 * load and look alike. They differ in their path and in the hook that gives the title.
 */
import { createRoute, lazyRouteComponent } from "@tanstack/react-router"
import type { ReactNode } from "react"
import { AGENTS_ROUTE } from "#shared/desktop/navigation/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCodeAgentTitle } from "../../../coding/pieces/index.ts"
import { loadSessionPage } from "../../../coding/session/index.ts"
import { loadAgentsCatalog } from "../../../places/agents/index.ts"
import {
  CodeHomeRoutePage,
  HandoffRoutePage,
  LateCodeLayoutFrame,
  ProjectRoutePage,
  SelfReviewRoutePage,
  SessionRoutePage
} from "../../../places/code/index.ts"
import { InboxRoutePage } from "../../../places/inbox/index.ts"
import { codeRoutes } from "../../../service/navigation/index.ts"
import { SurfaceLayout, SurfacePending } from "../../../service/routes/index.ts"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"
import type { AppSurface } from "./AppSurface.ts"
import { createLocalPluginsRoutes } from "./localPluginsRoutes.tsx"

const Layout = ({ children }: { readonly children: ReactNode }) => (
  <SurfaceLayout>
    <LateCodeLayoutFrame>{children}</LateCodeLayoutFrame>
  </SurfaceLayout>
)

/**
 * The title for pages without one of their own. createSessionRoute has a parameter of the same
 * name, which hides this one inside it.
 */
const useDocumentTitle = () => useTranslations("Navigation.surfaces")("code")

export const code: AppSurface = {
  Layout,
  createRoutes: (surfaceRoute) => [
    createRoute({
      getParentRoute: () => surfaceRoute,
      path: "/code",
      component: CodeHomeRoutePage,
      pendingComponent: SurfacePending,
      staticData: { useDocumentTitle }
    }),
    createRoute({
      getParentRoute: () => surfaceRoute,
      path: codeRoutes.inbox(),
      component: InboxRoutePage,
      pendingComponent: SurfacePending,
      staticData: { useDocumentTitle: () => useTranslations("Code.inbox")("title") }
    }),
    createRoute({
      getParentRoute: () => surfaceRoute,
      path: codeRoutes.handoff(),
      component: HandoffRoutePage,
      pendingComponent: SurfacePending,
      staticData: { useDocumentTitle }
    }),
    createRoute({
      getParentRoute: () => surfaceRoute,
      path: codeRoutes.selfReview(),
      component: SelfReviewRoutePage,
      pendingComponent: SurfacePending,
      staticData: { useDocumentTitle: () => useTranslations("Code.self_review")("title") }
    }),
    createRoute({
      // The component is looked up by its export name once loadAgentsCatalog has delivered the
      // module, so the name here must match that export.
      getParentRoute: () => surfaceRoute,
      path: codeRoutes.agents(),
      component: lazyRouteComponent(loadAgentsCatalog, "AgentsCatalogRoute"),
      pendingComponent: SurfacePending,
      staticData: { useDocumentTitle: useCodeAgentTitle }
    }),
    ...createLocalPluginsRoutes(surfaceRoute),
    createRoute({
      // Takes a single segment below /code that no fixed path claims, since the router ranks fixed
      // segments first. A new fixed page directly below /code thus takes its name away from
      // project ids.
      getParentRoute: () => surfaceRoute,
      path: "/code/$projectId",
      component: ProjectRoutePage,
      pendingComponent: SurfacePending,
      staticData: { useDocumentTitle }
    }),
    createSessionRoute(surfaceRoute, "/code", useDocumentTitle),
    // An agent that has a name begins its sessions on a page of its own, and they lie below it.
    createRoute({
      // Shows the same page component as /code, with the agent's name in the path and a title hook
      // for agents.
      getParentRoute: () => surfaceRoute,
      path: `${AGENTS_ROUTE}/$agentName`,
      component: CodeHomeRoutePage,
      pendingComponent: SurfacePending,
      staticData: { useDocumentTitle: useCodeAgentTitle }
    }),
    createSessionRoute(surfaceRoute, `${AGENTS_ROUTE}/$agentName`, useCodeAgentTitle)
  ]
}

/**
 * Appends project and session to the parent: "/code" gives /code/$projectId/$sessionId, and the
 * agents' parent adds $agentName before them. As a const declared below code, it is ready once the
 * module has been evaluated, so createRoutes mustn't be called before that.
 */
const createSessionRoute = (
  surfaceRoute: SurfaceRoute,
  parent: string,
  useDocumentTitle: () => string
) =>
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: `${parent}/$projectId/$sessionId`,
    // Hands over just the session id. Project and agent name shape the address but aren't passed
    // as arguments.
    loader: ({ context, params }) => loadSessionPage(context, params.sessionId),
    component: SessionRoutePage,
    pendingComponent: SurfacePending,
    staticData: { useDocumentTitle }
  })
