/*
 * Checks how failures of the runtime become procedure errors, messages and report tags. The cases
 * are built by hand from a code and a data record, so each shows which of the two decides the
 * result.
 */
import { expect, it } from "vitest"
import {
  AppServerCodeInputError,
  AppServerConnectionError,
  AppServerResponseError,
  AppServerSummaryRefusedError,
  AppServerUnknownCallbackError
} from "../../agent-runtime/index.ts"
import {
  appServerFailureCodes,
  appServerSummaryRefusalMessage,
  appServerValidationMessage,
  missingProviderKey,
  unknownCallbackTags
} from "./failureDetails.ts"
import { appServerErrorToProcedureError } from "./procedureErrors.ts"

/**
 * The message repeats the code, which shows below whether a text was passed through unchanged.
 */
const refusal = (code: string, data = {}) => new AppServerResponseError(code, `No: ${code}`, data)

// "new" stands for a code that the table doesn't know: it falls back to an internal error but
// keeps its message.
it.each<{ error: Error; code: string; message: string }>([
  { error: refusal("stale_turn"), code: "CONFLICT", message: "No: stale_turn" },
  { error: refusal("new"), code: "INTERNAL_SERVER_ERROR", message: "No: new" },
  {
    error: new AppServerConnectionError({ message: "Gone" }),
    code: "SERVICE_UNAVAILABLE",
    message: "Gone"
  },
  { error: new AppServerCodeInputError("Not that"), code: "BAD_REQUEST", message: "Not that" }
])("tells pages of $error as $code", ({ error, code, message }) => {
  expect(appServerErrorToProcedureError(error)).toMatchObject({ code, message })
})

it("leaves other failures as they are", () => {
  expect(appServerErrorToProcedureError(new Error("A bug"))).toBeUndefined()
})

const issues = [
  { path: ["title"], message: "Too long" },
  { path: [], message: "Nothing said" }
]
// Two issues match a count of 2, and the one with an empty path gets no prefix. A count of 3 means
// one is untold, so there is no message. The third case is settled by its reason, before any
// issues are looked for.
it.each([
  { data: { errorCount: 2, issues }, message: "title: Too long\nNothing said" },
  { data: { errorCount: 3, issues }, message: null },
  { data: { reason: "oska_config_invalid" }, message: "No: invalid_params" }
])("explains a refused input: $message", ({ data, message }) => {
  expect(appServerValidationMessage(refusal("invalid_params", data))).toBe(message)
})

it("reads what a refusal says beside its words", () => {
  expect(appServerFailureCodes(refusal("x", { harnessCode: "h" }))).toEqual({
    appServerCode: "x",
    harnessCode: "h",
    exceptionType: null
  })
  const noKey = refusal("unauthorized", { provider: "p", env_key: "P_KEY" })
  expect(missingProviderKey(noKey)).toEqual({ provider: "p", envKey: "P_KEY" })
  // An internal error is shown only if its message begins with the summary prefix, and "No:
  // internal_error" doesn't.
  const shown = ["conflict", "internal_error"].map((code) =>
    appServerSummaryRefusalMessage(new AppServerSummaryRefusedError(refusal(code)))
  )
  expect(shown).toEqual(["No: conflict", null])
  const diagnosis = {
    route: "attached",
    sessionSwitched: true,
    requestedFor: "own",
    historyTruncated: false
  }
  // Tags carry text, so the booleans arrive as "true" and "false".
  expect(unknownCallbackTags(new AppServerUnknownCallbackError("c", diagnosis))).toMatchObject({
    "callback.session_switched": "true",
    "callback.history_truncated": "false"
  })
})
