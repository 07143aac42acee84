import { lazyRouteComponent } from "@tanstack/react-router"
import { lazy } from "react"

/** Most people open one surface at a time: coding comes with its first page. */
const loadSession = () => import("./session-page/SessionPageClient.tsx")

function loadHome() {
  // What is asked there must find the place for its answer.
  requestIdleCallback(() => void loadSession().catch(() => {}))
  return import("./home/CodeHomePage.tsx")
}

export const CodeHomeRoutePage = lazyRouteComponent(loadHome, "CodeHomePage")
export const SessionRoutePage = lazyRouteComponent(loadSession, "SessionPageClient")

export const LateCodeLayoutFrame = lazy(async () => {
  const { CodeLayoutFrame } = await import("./layout/CodeLayoutFrame.tsx")
  return { default: CodeLayoutFrame }
})
