import type { Report } from "../in-page/messages.ts"

/** Null for what our script would not send: the page's process may have been taken over. */
export function readReport(json: string): Report | null {
  try {
    const report = JSON.parse(json) as Report
    const isWhole =
      report.type === "look" ||
      (report.type === "hello" && typeof report.token === "string") ||
      (report.type === "link" && typeof report.url === "string") ||
      (report.type === "context-menu" && URL.canParse(report.target.link ?? "about:blank")) ||
      (report.type === "system" && Array.isArray(report.keyboardLayout)) ||
      (report.type === "key" && typeof report.key.key === "string")
    return isWhole ? report : null
  } catch {
    return null
  }
}
