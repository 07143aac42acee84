/*
 * Checks the properties that telemetry gets for an answer and for asks that were seen. Failures
 * pass through `outcomeOfFailure` first, so the table covers the way from an error to the reported
 * reason.
 */
import { expect, it } from "vitest"
import {
  getLocalRequestDoneProperties,
  getLocalRequestViewedProperties
} from "./localRequestProperties.ts"
import { outcomeOfFailure, RefusedAnswer } from "./RefusedAnswer.ts"

it.each([
  { error: undefined, status: "success", reason: null },
  {
    error: new RefusedAnswer("Closed", "callback_closed"),
    status: "error",
    reason: "callback_closed"
  },
  { error: new RefusedAnswer("Lost", null), status: "error", reason: "send_failed" },
  { error: new TypeError("Failed to fetch"), status: "error", reason: "send_failed" }
])("tells what became of an answer: $reason", ({ error, ...expected }) => {
  // A row without an error stands for an answer that arrived. A refusal with a null reason must
  // end as "send_failed", just like a failed fetch.
  const outcome = error ? outcomeOfFailure(error) : ({ kind: "answered" } as const)
  expect(getLocalRequestDoneProperties("approval", "a", outcome)).toEqual({
    source: "inbox_page",
    request_kind: "approval",
    request_id: "a",
    ...expected
  })
})

it("counts what somebody has seen by its kind", () => {
  const counts = { request_count: 3, approval_count: 1, user_input_count: 2 }
  // The order is mixed on purpose of the count: neither number may depend on it.
  const kinds = ["user_input", "approval", "user_input"] as const
  expect(getLocalRequestViewedProperties(kinds, "peer_unanswered", "tray")).toEqual({
    source: "tray",
    list_gap: "peer_unanswered",
    ...counts
  })
})
