/*
 * Reads browser, page and recent events in one go, without waiting, so that all parts belong to
 * the same moment. Free texts are cut to the limits of a report.
 */
import {
  INTERNAL_REPORT_LIMITS,
  type ReportSessionSnapshot
} from "#shared/service/internalReport.ts"
import { reportSessionEvents, toReportPath } from "./reportSessionEvents.ts"

const { name, path, title, userAgent } = INTERNAL_REPORT_LIMITS

/** The window and its page at this moment, with what has happened lately. */
export function captureReportSessionSnapshot(
  classifyRouteTemplate: (pathname: string) => string
): ReportSessionSnapshot {
  // Of the query only the keys are kept, each once and without its value: "?id=5&id=7&tab=x" gives
  // ["id", "tab"]. The path goes through toReportPath, as it does in navigation events.
  const { pathname, search } = location
  return {
    browser: {
      colorScheme: getComputedStyle(document.documentElement).colorScheme.startsWith("dark")
        ? "dark"
        : "light",
      devicePixelRatio,
      language: navigator.language.slice(0, name),
      timezone: Intl.DateTimeFormat().resolvedOptions().timeZone.slice(0, name),
      userAgent: navigator.userAgent.slice(0, userAgent),
      viewport: { height: innerHeight, width: innerWidth }
    },
    occurredAt: new Date().toISOString(),
    page: {
      path: toReportPath(pathname),
      queryKeys: [...new Set(new URLSearchParams(search).keys())].map((key) => key.slice(0, name)),
      routeTemplate: classifyRouteTemplate(pathname).slice(0, path),
      title: document.title.slice(0, title)
    },
    recentEvents: [...reportSessionEvents.list()]
  }
}
