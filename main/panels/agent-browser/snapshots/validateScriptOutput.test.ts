import { expect, it } from "vitest"
import {
  validateBrowserScrollScriptOutput,
  validateBrowserSnapshotScriptOutput,
  validateClickPointScriptOutput,
  validateFillTargetScriptOutput
} from "./validateScriptOutput.ts"

const snapshot = { status: "ok", snapshotId: "s1-0", tree: "- main", truncated: false, refs: [] }
const validateSnapshot = (value: unknown) =>
  validateBrowserSnapshotScriptOutput(value, "s1-0", { maxChars: 6 })

const invalid = (message: string) => ({ code: "browser_unavailable", message })
const invalidAction = invalid("Browser returned an invalid action response")
const invalidSnapshot = invalid("Browser returned an invalid snapshot result")
const stale = {
  code: "stale_ref",
  message: "Target element reference is stale; call browser.snapshot and retry"
}

it.each([
  { validate: validateClickPointScriptOutput, value: { status: "ok", x: 1 }, error: invalidAction },
  {
    validate: validateClickPointScriptOutput,
    value: { status: "not_actionable", reason: "It is disabled" },
    error: { code: "element_not_actionable", message: "It is disabled" }
  },
  { validate: validateFillTargetScriptOutput, value: { status: "stale_ref" }, error: stale },
  { validate: validateFillTargetScriptOutput, value: undefined, error: invalidAction },
  {
    validate: validateBrowserScrollScriptOutput,
    value: { status: "not_actionable", reason: "No" },
    error: invalid("Browser returned an invalid scroll result")
  },
  { validate: validateSnapshot, value: { status: "stale_ref" }, error: stale },
  {
    validate: validateSnapshot,
    value: { ...snapshot, snapshotId: "s2-0" },
    error: invalidSnapshot
  },
  { validate: validateSnapshot, value: { ...snapshot, tree: "- main " }, error: invalidSnapshot }
])("refuses $value", ({ validate, value, error }) => {
  expect(() => validate(value)).toThrow(expect.objectContaining(error))
})

it("keeps of a snapshot what belongs to it", () => {
  const { status: _, ...result } = snapshot
  expect(validateSnapshot({ ...snapshot, more: 1 })).toEqual(result)
})
