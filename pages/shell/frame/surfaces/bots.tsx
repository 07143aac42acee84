/*
 * Defines the bots' surface: a layout whose inner frame is loaded late, and the routes below the
 * path that codeRoutes.bot() gives. Fixed pages such as new and projects lie beside a route with
 * an optional bot id. The router ranks fixed segments above parameters, so those names lead to
 * their own pages and are not read as ids.
 */
import { createRoute } from "@tanstack/react-router"
import { lazy, type ReactNode } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  NewProjectRoutePage,
  ProjectRoutePage,
  ProjectsRoutePage
} from "../../../places/bot-projects/index.ts"
import {
  DocumentsRoute,
  KivetRoute,
  NewChonkRoute,
  OskaComputerRoute,
  RoutinesRoute
} from "../../../places/bots/index.ts"
import { LateLocalSession } from "../../../places/code/index.ts"
import { codeRoutes } from "../../../service/navigation/index.ts"
import { SurfaceLayout, SurfacePending } from "../../../service/routes/index.ts"
import type { AppSurface } from "./AppSurface.ts"

/**
 * Keeps the providers that BotsLayoutFrame brings out of this module until the layout first
 * renders. The named export is wrapped, as lazy needs a default one.
 */
const LateBotsLayoutFrame = lazy(async () => {
  const { BotsLayoutFrame } = await import("./BotsLayoutFrame.tsx")
  return { default: BotsLayoutFrame }
})

const Layout = ({ children }: { readonly children: ReactNode }) => (
  <SurfaceLayout>
    <LateBotsLayoutFrame>{children}</LateBotsLayoutFrame>
  </SurfaceLayout>
)

/** A thread that works on this machine is one of its coding sessions. */
const renderLocalSession = (sessionId: string, summary: ReactNode) => (
  <LateLocalSession key={sessionId} sessionId={sessionId} summary={summary} />
)

/**
 * Passes down how to draw a local session, so the bots' page needn't import it from the coding
 * places itself. The session id is also the key there, so another session mounts afresh and keeps
 * no state of the one before.
 */
const BotRoute = () => <KivetRoute renderLocalSession={renderLocalSession} />

/**
 * A hook and not a string, because the translation has to be read while rendering.
 */
const useDocumentTitle = () => useTranslations("Navigation.surfaces")("bots")

/** Of what the chief and the others have. */
const chiefPages = {
  documents: DocumentsRoute,
  routines: RoutinesRoute,
  computer: OskaComputerRoute
}

/** Bots that people have taken on, and what they share with them. */
export const bots: AppSurface = {
  Layout,
  createRoutes: (surfaceRoute) => [
    createRoute({
      getParentRoute: () => surfaceRoute,
      path: `${codeRoutes.bot()}/new`,
      component: NewChonkRoute,
      pendingComponent: SurfacePending,
      staticData: { useDocumentTitle }
    }),
    createRoute({
      getParentRoute: () => surfaceRoute,
      path: `${codeRoutes.bot()}/projects`,
      component: ProjectsRoutePage,
      pendingComponent: SurfacePending,
      staticData: { useDocumentTitle }
    }),
    createRoute({
      getParentRoute: () => surfaceRoute,
      path: `${codeRoutes.bot()}/projects/new`,
      component: NewProjectRoutePage,
      pendingComponent: SurfacePending,
      staticData: { useDocumentTitle }
    }),
    createRoute({
      getParentRoute: () => surfaceRoute,
      path: `${codeRoutes.bot()}/projects/$projectId`,
      component: ProjectRoutePage,
      pendingComponent: SurfacePending,
      staticData: { useDocumentTitle }
    }),
    ...Object.entries(chiefPages).map(([name, component]) =>
      createRoute({
        // The key in chiefPages becomes the last segment of the path, so documents is served below
        // the bots' path at /documents. Renaming a key therefore changes the page's address.
        getParentRoute: () => surfaceRoute,
        path: `${codeRoutes.bot()}/${name}`,
        component,
        pendingComponent: SurfacePending,
        staticData: { useDocumentTitle }
      })
    ),
    createRoute({
      // The braces and the hyphen make the id optional: this route serves the bots' path alone as
      // well as the path with an id.
      getParentRoute: () => surfaceRoute,
      path: `${codeRoutes.bot()}/{-$botId}`,
      component: BotRoute,
      pendingComponent: SurfacePending,
      staticData: { useDocumentTitle }
    })
  ]
}
