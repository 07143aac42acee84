import { TRPCClientError } from "@trpc/client"
import { expect, it } from "vitest"
import { createDesktopDadiVudClient, dadiVudCallFailure } from "./dadiVudClient.ts"

it("notes of a failed call what was asked, and what came back first", async () => {
  const shape = {
    message: "Away",
    code: -32_603,
    data: { code: "SERVICE_UNAVAILABLE", httpStatus: 500, unavailableReason: "moving" }
  }
  const body = JSON.stringify({ error: { json: shape } })
  const client = createDesktopDadiVudClient({
    fetch: async () =>
      new Response(body, { status: 503, headers: { "Content-Type": "application/json" } })
  })
  const failure: unknown = await client.threads.state
    .query({ botId: "chief" })
    .catch((reason: unknown) => reason)
  expect(failure).toBeInstanceOf(TRPCClientError)
  expect(dadiVudCallFailure(failure)).toEqual({
    botId: "chief",
    procedure: "threads.state",
    httpStatus: 503,
    trpcCode: "SERVICE_UNAVAILABLE",
    unavailableReason: "moving",
    durationMs: expect.any(Number)
  })
})
