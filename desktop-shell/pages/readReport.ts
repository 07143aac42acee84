/*
 * Parses a report that came as text from a page and lets it through only if the fields checked for
 * its type hold. Wrong values and exceptions both end in null, so callers have one case to handle.
 */
import type { KeyInput, Report, SystemReport } from "../in-page/messages.ts"
import type { ViewReport } from "../in-page/views/messages.ts"

/** Null for what our script would not send: the page's process may have been taken over. */
export function readReport(json: string): Report | null {
  try {
    const report = JSON.parse(json) as Report
    // An unknown type matches no branch and gives false. A missing target, key or news throws on
    // access, which the catch turns into null.
    const isWhole =
      report.type === "look" ||
      (report.type === "hello" && typeof report.token === "string") ||
      (report.type === "link" && typeof report.url === "string") ||
      (report.type === "context-menu" && URL.canParse(report.target.link ?? "about:blank")) ||
      (report.type === "system" && isSystemReport(report)) ||
      (report.type === "key" && isKeyReport(report.key)) ||
      (report.type === "message" && typeof report.message[0] === "string") ||
      (report.type === "view" && isViewReport(report))
    return isWhole ? report : null
  } catch {
    return null
  }
}

function isSystemReport({ theme, locale, keyboardLayout }: SystemReport): boolean {
  return areTexts([theme, locale]) && keyboardLayout.every(areTexts)
}

function isKeyReport({ type, key, code }: KeyInput): boolean {
  return areTexts([type, key, code])
}

function isViewReport({ view, news }: ViewReport): boolean {
  // The browser checks the rest, but places become part of an expression.
  const isPlaced = news.kind !== "mouse" || [news.x, news.y].every(Number.isFinite)
  // Number.isFinite converts nothing, so the text "1)" fails, and so would "1".
  return typeof view === "number" && typeof news.kind === "string" && isPlaced
}

function areTexts(values: readonly unknown[]): boolean {
  return values.every((value) => typeof value === "string")
}
