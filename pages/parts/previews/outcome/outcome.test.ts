/*
 * Checks which view a text opens in, and how an outcome turns into telemetry properties. Both
 * functions are pure, so plain inputs and expected objects are enough.
 */
import { expect, it } from "vitest"
import { initialViewOf } from "./initialViewOf.ts"
import { outcomeProperties, type PreviewOutcome } from "./PreviewOutcome.ts"

it("shows a text first where it was searched, then as it can be, then as it was left", () => {
  // Each row drops the strongest reason of the row before. The first has all three set, so it
  // proves that a selection wins over length, and length over a saved view.
  expect([
    initialViewOf(true, true, "rendered"),
    initialViewOf(true, false, "rendered"),
    initialViewOf(false, false, "source"),
    initialViewOf(false, false, undefined)
  ]).toEqual([
    { view: "source", reason: "search_match" },
    { view: "source", reason: "too_long" },
    { view: "source", reason: "saved" },
    { view: "rendered", reason: "default" }
  ])
})

/**
 * The const assertion keeps the literal types that InitialView asks for.
 */
const view = { view: "rendered", reason: "default" } as const
const limits = { rowsTruncated: true, columnsTruncated: false }

it.each<{ outcome: PreviewOutcome; properties: object }>([
  { outcome: { status: "cancelled" }, properties: { status: "cancelled" } },
  {
    outcome: { status: "error", errorType: "missing" },
    properties: { status: "error", error_type: "missing" }
  },
  { outcome: { status: "success" }, properties: { status: "success" } },
  {
    outcome: { status: "success", view },
    properties: { status: "success", view: "rendered", view_reason: "default" }
  },
  {
    outcome: { status: "success", view: { ...view, limits } },
    properties: {
      status: "success",
      view: "rendered",
      view_reason: "default",
      is_rows_truncated: true,
      is_columns_truncated: false
    }
  }
])("tells $properties", ({ outcome, properties }) => {
  // toEqual passes over keys that are undefined, so this doesn't prove that a key is absent.
  expect(outcomeProperties(outcome)).toEqual(properties)
})
