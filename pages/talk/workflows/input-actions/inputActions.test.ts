/*
 * Checks, without rendering anything, which options become buttons, which schemas offer such a
 * choice and how the address of a run is put together.
 */
import { expect, it } from "vitest"
import { buildExecutionDetailsUrl } from "../headers/buildExecutionDetailsUrl.ts"
import { getInputChoice } from "./getInputChoice.ts"
import { getValidateDenyOptions } from "./getValidateDenyOptions.ts"

it.each([
  { options: ["later"], choice: ["later"] },
  { options: ["yes", "no"], choice: null },
  { options: ["allow", "allow"], choice: null },
  { options: ["no", "allow"], choice: ["allow", "no"] },
  { options: ["always", "allow", "deny"], choice: ["allow", "deny"] },
  { options: ["always", "allow", "no"], choice: ["allow"] },
  { options: [], choice: null }
])("makes of $options the buttons $choice", ({ options, choice }) => {
  const found = getValidateDenyOptions(options.map((value) => ({ value })))
  // The values come in the order in which the result was built, so the accepting one stands first,
  // also for "no", "allow".
  expect(found && Object.values(found).map(({ value }) => value)).toEqual(choice)
})

it("offers buttons only where a schema asks for leave", () => {
  // The text field comes first to show that the search goes on past properties that offer no
  // choice.
  const asking = { reason: { type: "string" }, confirmation: { enum: ["allow", "deny"] } }
  expect(getInputChoice({ properties: asking })?.name).toBe("confirmation")
  // "small" is not "allow", so even as a lone option it makes no button.
  expect(getInputChoice({ properties: { size: { const: "small" } } })).toBeNull()
})

// Without a run the address stays as it is. A query that is there already is continued with "&",
// and the fragment stays last.
it.each([
  { detailsUrl: undefined, workflowExecutionId: "a", url: undefined },
  { detailsUrl: "https://a.example/w", workflowExecutionId: null, url: "https://a.example/w" },
  {
    detailsUrl: "https://a.example/w",
    workflowExecutionId: "a b",
    url: "https://a.example/w?tab=executions&executionId=a+b"
  },
  {
    detailsUrl: "https://a.example/w?lang=en#runs",
    workflowExecutionId: "a",
    url: "https://a.example/w?lang=en&tab=executions&executionId=a#runs"
  }
])("leads from $detailsUrl to $url", ({ detailsUrl, workflowExecutionId, url }) => {
  expect(buildExecutionDetailsUrl({ workflow: { detailsUrl }, workflowExecutionId })).toBe(url)
})
