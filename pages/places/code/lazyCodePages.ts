import { lazyRouteComponent } from "@tanstack/react-router"
import { lazy } from "react"

/** Most people open one surface at a time: coding comes with its first page. */
const loadSession = () => import("./session-page/SessionPageClient.tsx")

/** What is asked on a page must find the place for its answer. */
const loadSessionSoon = () => requestIdleCallback(() => void loadSession().catch(() => {}))

function loadHome() {
  loadSessionSoon()
  return import("./home/CodeHomePage.tsx")
}

function loadProject() {
  loadSessionSoon()
  return import("./project-page/ProjectPage.tsx")
}

export const CodeHomeRoutePage = lazyRouteComponent(loadHome, "CodeHomePage")
export const HandoffRoutePage = lazyRouteComponent(() => {
  loadSessionSoon()
  return import("./handoff/SessionHandoffRoute.tsx")
}, "SessionHandoffRoute")
export const SelfReviewRoutePage = lazyRouteComponent(
  () => import("./self-review/CodeSporleRoute.tsx"),
  "CodeSporleRoute"
)
export const ProjectRoutePage = lazyRouteComponent(loadProject, "ProjectPage")
export const SessionRoutePage = lazyRouteComponent(loadSession, "SessionPageClient")

/** A session on a page that isn't one of coding. */
export const LateLocalSession = lazy(async () => {
  const { LocalSession } = await import("./session-page/LocalSession.tsx")
  return { default: LocalSession }
})

export const LateCodeLayoutFrame = lazy(async () => {
  const { CodeLayoutFrame } = await import("./layout/CodeLayoutFrame.tsx")
  return { default: CodeLayoutFrame }
})
