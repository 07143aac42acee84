/*
 * Checks three things around uploads to a storage service: which connector state and size limit an
 * upload resolves to, how a named text is dug out of a tool's answer, and how refusals and a
 * closed popover are interpreted. Small builders make a connector, a tool list or an error that is
 * valid by default, so each table row states only what differs from that.
 */
import { TRPCClientError } from "@trpc/client"
import { expect, it } from "vitest"
import { dismissOpenCanvaInAppPopover, getOpenCanvaInAppErrorType } from "./openInApp.ts"
import { readResultStringProperty } from "./readResultStringProperty.ts"
import { resolveUploadIntegration, type UploadConnector } from "./resolveUploadIntegration.ts"

const drive = (info: Partial<UploadConnector["computedInfo"]> = {}): UploadConnector => ({
  id: "drive",
  name: "google_drive",
  computedInfo: { canCallConnector: true, adminToolConfigurations: [], ...info }
})
/**
 * The list becomes the connector's single admin configuration, so a row tests one include or
 * exclude list by itself.
 */
const forbidding = (list: { include?: string[]; exclude?: string[] }) =>
  drive({ adminToolConfigurations: [list] })
const upload = (content: unknown) => [
  { name: "upload_file", inputSchema: { properties: { base64_content: content } } }
]
/**
 * The number branch comes first on purpose: its 5 must be passed over and the string branch's 200
 * taken.
 */
const anyOf = [
  { type: "number", maxLength: 5 },
  { type: "string", maxLength: 200 }
]
/**
 * Equals the limit configured for google_drive, which a tool's own limit can lower but not raise.
 */
const largest = 14_000_000

it.each([
  { when: "there is no connector", connector: null, type: "unavailable" },
  {
    when: "it is not connected",
    connector: drive({ canCallConnector: false }),
    type: "needs_connection"
  },
  {
    when: "uploads are not allowed",
    connector: forbidding({ include: ["read"] }),
    type: "unavailable"
  },
  {
    when: "writing is excluded",
    connector: forbidding({ exclude: ["create_file"] }),
    type: "unavailable"
  },
  {
    when: "other writing is not listed",
    connector: forbidding({ include: ["upload_file"] }),
    type: "ready",
    max: largest
  },
  { when: "no tool takes files", tools: [{ name: "upload_file" }], type: "unavailable" },
  { when: "the tool takes less", tools: upload({ maxLength: 1000 }), type: "ready", max: 1000 },
  {
    when: "the tool would take more",
    tools: upload({ maxLength: 1e9 }),
    type: "ready",
    max: largest
  },
  { when: "only texts have a limit", tools: upload({ anyOf }), type: "ready", max: 200 },
  { when: "the limit is none", tools: upload({ maxLength: 0 }), type: "ready", max: largest }
])("uploads where $when: $type", async ({ connector = drive(), tools = upload({}), type, max }) => {
  // A null connector gives an empty list. Leaving the key out would bring in the default drive
  // instead, because defaults replace only undefined.
  const resolved = await resolveUploadIntegration(
    "google_drive",
    connector ? [connector] : [],
    async () => tools
  )
  expect(resolved.type).toBe(type)
  if (resolved.type === "ready") expect(resolved.maxBase64Length).toBe(max)
})

const text = (text: string) => ({ type: "text", text })
/**
 * Wraps the url in 100,000 nested objects, so a reader that called itself for each level would run
 * out of stack.
 */
const deep = Array.from({ length: 100_000 }).reduce<unknown>((value) => ({ value }), { url: "a" })

// In the text row, the entry that is no JSON and the one with an empty url must both be passed
// over before the third gives "a".
it.each([
  {
    means: "within its wrappings",
    result: { structuredContent: { value: { result: { url: "a" } } } }
  },
  {
    means: "as text",
    result: { content: [text("no JSON"), text('{"url":""}'), text('{"url":"a"}')] }
  },
  { means: "far down", result: { structuredContent: deep } }
])("finds what a tool answers: $means", ({ result }) => {
  expect(readResultStringProperty(result, "url")).toBe("a")
})

/**
 * Without a status no meta is added, which leaves a refusal that carries neither data nor a
 * response.
 */
const refusal = (data?: unknown, status?: number) =>
  Object.assign(new TRPCClientError("Refused"), {
    data,
    ...(status !== undefined && { meta: { response: { status } } })
  })

// The first two refusals share a code, so the named failure must win over it. The 413 has no data
// and can be told only by its response status.
it.each([
  [new Error("Other"), "unknown"],
  [refusal({ appToolCallFailure: "rate_limited", code: "TOO_MANY_REQUESTS" }), "rate_limited"],
  [refusal({ code: "TOO_MANY_REQUESTS" }), "connector_tool_call_limit"],
  [refusal({ code: "PRECONDITION_FAILED", httpStatus: 412 }), "needs_auth"],
  [refusal(undefined, 413), "payload_too_large"],
  [refusal(), "network"],
  [refusal({ code: "CONFLICT" }), "unknown"]
])("tells why it failed (%#): %s", (error, type) => {
  expect(getOpenCanvaInAppErrorType(error)).toBe(type)
})

it("goes on uploading when its popover is closed", () => {
  const canva = { canvaId: "deck", canvaType: "presentation", canvaVersion: 2 }
  const after = { type: "uploading_after_connection", ...canva } as const
  expect(dismissOpenCanvaInAppPopover(after)).toEqual({ type: "uploading", ...canva })
  const failed = { type: "failed", errorType: "network", ...canva } as const
  expect(dismissOpenCanvaInAppPopover(failed)).toEqual({ type: "idle" })
})
