/*
 * Passes three drawing warnings and a failed search, and expects both image reasons under one code
 * with count 2, placed before the chart because an image came first.
 */
import { expect, it } from "vitest"
import { createSpreadsheetDrawingDiscoveryWarnings } from "./importWarnings.ts"

it("counts what isn't shown, and a failed search first", () => {
  const warnings = (["image-outside", "chart-unreadable", "image-unreadable"] as const).map(
    (reason) => ({ reason, partPath: "xl/drawings/drawing1.xml" })
  )
  expect(createSpreadsheetDrawingDiscoveryWarnings({ extensionFailed: true, warnings })).toEqual([
    { code: "drawing_discovery_failed", count: 1 },
    { code: "image_not_displayed", count: 2 },
    { code: "chart_not_displayed", count: 1 }
  ])
})
