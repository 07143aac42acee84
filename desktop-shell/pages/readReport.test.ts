/*
 * Sends reports through JSON as a page would, and expects each back unchanged when its fields have
 * the right types, or null otherwise.
 */
import { expect, it } from "vitest"
import { readReport } from "./readReport.ts"

const key = { type: "keydown", key: "a", code: "KeyA" }
const system = { type: "system", theme: "dark", locale: "de", keyboardLayout: [["KeyY", "z"]] }

// Some refusals come from a check, such as the numeric code; others from an exception turned into
// null, such as the missing key or the layout entry 1.
it.each([
  { report: { type: "key", key }, isRead: true },
  { report: { type: "key", key: { ...key, code: 1 } }, isRead: false },
  { report: { type: "key" }, isRead: false },
  { report: system, isRead: true },
  { report: { ...system, keyboardLayout: [1] }, isRead: false },
  { report: { ...system, locale: null }, isRead: false },
  { report: { type: "context-menu", target: { link: "no address" } }, isRead: false },
  { report: { type: "view", view: 1, news: { kind: "mouse", x: 1.5, y: 2 } }, isRead: true },
  { report: { type: "view", view: 1, news: { kind: "mouse", x: "1)", y: 2 } }, isRead: false },
  { report: { type: "view", view: 1 }, isRead: false },
  { report: null, isRead: false }
])("reads $report: $isRead", ({ report, isRead }) => {
  expect(readReport(JSON.stringify(report))).toEqual(isRead ? report : null)
})
