/*
 * Tests which request failures count as expected, and what is reported of the others. Two helpers
 * build tRPC errors, one with the details of a procedure and one with only an HTTP response. A
 * table checks the sorting, and the last test reads the reports from a telemetry sink of its own.
 */
import { TRPCClientError } from "@trpc/client"
import { expect, it } from "vitest"
import { installTelemetrySink } from "../../../base/telemetry/index.ts"
import { isExpectedRequestError } from "./isExpectedRequestError.ts"
import { reportQueryClientError } from "./reportQueryClientError.ts"

const refusal = (data: Readonly<Record<string, unknown>>) =>
  new TRPCClientError("refused", {
    result: { error: { message: "refused", code: -32_000, data } } as never
  })
/**
 * Carries no procedure details, so it cannot be matched by code, path or reason.
 */
const answeredWith = (status: number) =>
  new TRPCClientError("odd answer", { meta: { response: { status } } })

// Several rows differ in one field to show where the line runs: a refused rewind is expected with
// CONFLICT but not with NOT_FOUND, and UNAUTHORIZED is expected with 401 but not with 403 or 421.
it.each([
  ["not an error", "text", false],
  ["a fault of the page", new TypeError("x is undefined"), false],
  ["called off", new DOMException("stopped", "AbortError"), true],
  ["offline", new TypeError("Failed to fetch"), true],
  ["offline, told by the main process", new TRPCClientError("fetch failed"), true],
  ["an answer that is none", answeredWith(502), false],
  ["folder", new Error("desktop-folder-access:pick: refused"), true],
  ["refused change", refusal({ code: "FORBIDDEN", reason: "config_change_refused" }), true],
  ["rewind", refusal({ code: "CONFLICT", reason: "session_rewind_refused" }), true],
  ["other rewind", refusal({ code: "NOT_FOUND", reason: "session_rewind_refused" }), false],
  ["old link", refusal({ code: "NOT_FOUND", path: "chat.byId" }), true],
  ["missing elsewhere", refusal({ code: "NOT_FOUND", path: "settings.get" }), false],
  ["wrong secret", refusal({ code: "BAD_REQUEST", path: "integrations.verify" }), true],
  ["expired session", refusal({ code: "UNAUTHORIZED", httpStatus: 401 }), true],
  ["no right", refusal({ code: "UNAUTHORIZED", httpStatus: 403 }), false],
  ["wrong address", refusal({ code: "UNAUTHORIZED", httpStatus: 421 }), false]
])("expects: %s", (_when, error, isExpected) => {
  expect(isExpectedRequestError(error)).toBe(isExpected)
})

it("reports what nobody expected under the name of the operation", () => {
  const reports: unknown[] = []
  installTelemetrySink({ report: ({ fields }) => reports.push(fields["tags"]), track() {} })
  reportQueryClientError("query", refusal({ code: "NOT_FOUND", path: "settings.get" }), [])
  // Without procedure details, code and path are reported as "unknown".
  reportQueryClientError("query", answeredWith(502), [["chat", "last"], { input: "secret" }])
  // An expired session is expected, so three calls leave two reports.
  reportQueryClientError("mutation", refusal({ code: "UNAUTHORIZED", httpStatus: 401 }), [])
  expect(reports).toEqual([
    {
      source: "query-cache",
      operation_type: "query",
      procedure_code: "NOT_FOUND",
      procedure_path: "settings.get"
    },
    {
      source: "query-cache",
      operation_type: "query",
      procedure_code: "unknown",
      procedure_path: "unknown"
    }
  ])
})
