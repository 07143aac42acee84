/*
 * Checks how `readCalls` tells apart a call with a result, one that ended without any, and one
 * that is still open.
 */
import { expect, it } from "vitest"
import { readCalls } from "./readCalls.ts"

it("takes a call that has ended without a result for one that has failed", () => {
  // `success` is true for all three, so only the missing result makes "stopped" a failure.
  const call = { type: "tool_call", name: "bash", isDone: true, success: true } as const
  const result = [{ type: "text", text: '{"stdout":"a"}' }]
  const contentChunks = [
    { ...call, id: "found", publicResult: result },
    { ...call, id: "stopped" },
    { ...call, id: "open", isDone: false }
  ]
  const { answers, openCallId } = readCalls({ contentChunks })
  expect(answers.map(({ isError, record }) => [isError, record])).toEqual([
    [false, { stdout: "a" }],
    [true, {}]
  ])
  expect(openCallId).toBe("open")
})
