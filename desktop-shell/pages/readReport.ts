import type { KeyInput, Report, SystemReport } from "../in-page/messages.ts"

/** Null for what our script would not send: the page's process may have been taken over. */
export function readReport(json: string): Report | null {
  try {
    const report = JSON.parse(json) as Report
    const isWhole =
      report.type === "look" ||
      (report.type === "hello" && typeof report.token === "string") ||
      (report.type === "link" && typeof report.url === "string") ||
      (report.type === "context-menu" && URL.canParse(report.target.link ?? "about:blank")) ||
      (report.type === "system" && isSystemReport(report)) ||
      (report.type === "key" && isKeyReport(report.key))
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

function areTexts(values: readonly unknown[]): boolean {
  return values.every((value) => typeof value === "string")
}
