import { expect, it } from "vitest"
import { buildLocalBridgeUrl } from "./buildLocalBridgeUrl.ts"
import { classifyConnectFailure, isFinalOpenError } from "./classifyConnectFailure.ts"
import { LocalBridgeOpenError, type OpenFailure } from "./LocalBridgeOpenError.ts"

const caused = (code?: string) => Object.assign(new Error("It failed"), code && { code })

it.each<OpenFailure & { type: string; code?: string; isFinal?: boolean }>([
  { reason: "unauthorized", type: "unauthorized", isFinal: true },
  { reason: "unauthorized", httpStatus: 401, type: "http_status", isFinal: true },
  { reason: "rejected", httpStatus: 403, type: "http_status", isFinal: true },
  { reason: "rejected", httpStatus: 429, type: "http_status" },
  { reason: "rejected", httpStatus: 503, type: "http_status" },
  { reason: "connect_timeout", type: "timeout" },
  { reason: "connection_failed", cause: caused("ENOTFOUND"), type: "dns", code: "ENOTFOUND" },
  {
    reason: "connection_failed",
    cause: caused("CERT_HAS_EXPIRED"),
    type: "tls",
    code: "CERT_HAS_EXPIRED"
  },
  { reason: "connection_failed", cause: caused("EWHAT"), type: "other", code: "EWHAT" },
  { reason: "connection_failed", cause: caused(), type: "other" },
  { reason: "closed_before_ready", closeCode: 1006, type: "closed_before_ready" },
  { reason: "closed_before_ready", closeCode: 1008, type: "closed_before_ready", isFinal: true }
])("names $reason $httpStatus $closeCode $code", ({ type, code, isFinal, ...failure }) => {
  const error = new LocalBridgeOpenError(failure)
  expect(classifyConnectFailure(error)).toEqual({
    errorType: type,
    errorCode: code ?? null,
    httpStatus: failure.httpStatus ?? null,
    closeCode: failure.closeCode ?? null
  })
  expect(isFinalOpenError(error)).toBe(isFinal ?? false)
})

it("finds the service behind a path, and lets an id name nothing else", () => {
  expect(buildLocalBridgeUrl("https://a.test/oska", "../x?y")).toBe(
    "wss://a.test/oska/api/local-bridge/..%2Fx%3Fy"
  )
})
