/*
 * Checks the parts of the app host that work without a real frame: the plan of what an app is
 * told, the result and context built for it, its sandbox address, and the end of a connection. The
 * plan test feeds each state into the next call, as a live connection would. The connection test
 * uses a fake bridge and transport that record what was called.
 */
import { afterEach, describe, expect, it, vi } from "vitest"
import { buildMcpAppSandboxUrl } from "./buildMcpAppSandboxUrl.ts"
import { buildMcpCallToolResult } from "./buildMcpCallToolResult.ts"
import { buildMcpHostContext } from "./buildMcpHostContext.ts"
import { cleanupConnection, type McpAppConnection } from "./McpAppConnection.ts"
import type { McpToolCall } from "./McpToolCall.ts"
import { nothingSent, planMcpToolStateSync } from "./planMcpToolStateSync.ts"

// Otherwise the silenced console.warn would stay in place for later tests.
afterEach(() => void vi.restoreAllMocks())

it("tells an app its growing input, then all of it once, and each new result", () => {
  const updates: readonly McpToolCall[] = [
    { isDone: false },
    { isDone: false, publicArguments: { a: 1 } },
    { isDone: false, publicArguments: { a: 1, b: 2 } },
    { isDone: true, publicArguments: { a: 1, b: 2 }, resultSignature: "x" },
    { isDone: true, publicArguments: { a: 1, b: 2 }, resultSignature: "x" },
    { isDone: true, publicArguments: { a: 1, b: 2 } },
    { isDone: true, publicArguments: { a: 1, b: 2 }, resultSignature: "y" }
  ]
  // Each plan starts from the state that the one before left, so the order of the updates matters.
  let sent = nothingSent
  const told = updates.map((call) => {
    const { actions, nextSentState } = planMcpToolStateSync(call, sent)
    sent = nextSentState
    return actions.join(" ")
  })
  const partial = "send_input_partial"
  // The fourth update is done, so input and result go out together. The fifth has the same
  // signature and the sixth has none, so neither counts as new. The seventh has another one and
  // sends the result alone.
  expect(told).toEqual(["", partial, partial, "send_input send_result", "", "", "send_result"])
})

it.each([
  { result: "done", content: [{ type: "text", text: "done" }], warnings: 0 },
  { result: { rows: 3 }, content: [], warnings: 0 },
  {
    result: [{ type: "text", text: "a" }, { type: "image", data: "" }, null],
    content: [{ type: "text", text: "a" }],
    warnings: 1
  }
])("hands on the texts of a result: $result", ({ result, content, warnings }) => {
  // Keeps the output quiet and counts the log entries, which arrive at console.warn here.
  const warn = vi.spyOn(console, "warn").mockReturnValue()
  const structuredContent = { rows: 3 }
  const publicMetadata = { mcp_meta: { structuredContent } }
  expect(buildMcpCallToolResult({ publicResult: result, publicMetadata })).toEqual({
    content,
    structuredContent
  })
  // The image and the null are dropped together, with one warning for both. The object { rows: 3 }
  // is never split into blocks, so it gives none.
  expect(warn).toHaveBeenCalledTimes(warnings)
})

it("sends a result without metadata that nobody can read", () => {
  const publicMetadata = { mcp_meta: "?" }
  expect(buildMcpCallToolResult({ publicResult: "a", publicMetadata })).toEqual({
    content: [{ type: "text", text: "a" }]
  })
})

it("gives an app all the height that it wants where it stands alone", () => {
  const place = { locale: "en", timeZone: "UTC", platform: "web", theme: "light" } as const
  const device = { touch: false, hover: true, containerWidth: 500 }
  const inline = buildMcpHostContext({ ...place, ...device, maxHeight: 300 })
  expect(inline.containerDimensions).toEqual({ width: 500, maxHeight: 300 })
  // In fullscreen maxHeight is left out altogether; the default of 640 does not take its place.
  const alone = buildMcpHostContext({ ...place, ...device, displayMode: "fullscreen" })
  expect(alone.containerDimensions).toEqual({ width: 500 })
})

describe("the address of an app's sandbox", () => {
  const sandbox = "https://apps.test/frame"
  it.each([
    { domain: "a1", url: "https://a1.apps.test/frame" },
    { domain: undefined, url: undefined },
    { domain: "", url: undefined },
    { domain: "evil.test/", url: undefined },
    { domain: "user@a", url: undefined }
  ])("$domain", ({ domain, url }) => {
    // A domain must be a single label: the dot and slash in "evil.test/" and the @ in "user@a"
    // would change which host the address names.
    expect(buildMcpAppSandboxUrl(sandbox, domain, undefined)).toBe(url)
  })

  it("carries the policy that the app has asked for", () => {
    const csp = { connectDomains: ["https://a.test"] }
    const url = new URL(buildMcpAppSandboxUrl(sandbox, "a", csp)!)
    expect(JSON.parse(url.searchParams.get("csp")!)).toEqual(csp)
  })
})

it.each([
  { isRequested: false, teardowns: 1 },
  { isRequested: true, teardowns: 0 }
])("ends a connection once: $isRequested", ({ isRequested, teardowns }) => {
  const done: string[] = []
  const connection: { current: McpAppConnection | null } = {
    current: {
      bridge: {
        // The failure must be handled inside cleanupConnection: it may neither keep the transport
        // from closing nor surface as an unhandled rejection, which would fail the run.
        teardownResource: async () => {
          done.push("teardown")
          throw new Error("It does not answer")
        }
      },
      transport: { close: async () => void done.push("close") }
    }
  }
  const isTeardownRequested = { current: isRequested }
  const sentState = { current: { toolInputSent: true, toolResultSent: true } }
  cleanupConnection(connection, isTeardownRequested, sentState)
  // The second call finds no connection any more, so "close" is recorded once.
  cleanupConnection(connection, isTeardownRequested, sentState)
  expect(done).toEqual([...Array<string>(teardowns).fill("teardown"), "close"])
  expect([connection, isTeardownRequested, sentState]).toEqual([
    { current: null },
    { current: false },
    { current: nothingSent }
  ])
})
