/*
 * Checks that the thinking line admits to silence after twenty seconds, and not a second earlier.
 */
import { expect, it, onTestFinished, vi } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { buildThreadItems, type AssistantMessageItem } from "../../session/index.ts"
import { ThinkingLine } from "./ThinkingLine.tsx"

it("says so when the agent does not answer", async () => {
  // Just the timeouts are faked; `Date` runs on, and so does whatever else the browser needs to
  // draw.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] })
  onTestFinished(() => void vi.useRealTimers())
  const question = { id: "q", sessionId: "s", role: "user", turn: 1 } as const
  // A lone question in a running session, so the last item is the agent's turn with nothing in it
  // yet.
  const items = buildThreadItems(
    [{ ...question, status: "complete", contentChunks: [{ type: "text", text: "And now?" }] }],
    "running"
  )
  await mount(<ThinkingLine item={items.at(-1) as AssistantMessageItem} />)
  const silent = page.getByText("The assistant doesn’t answer")
  // 19,000 ms bring up the status but not the silence; 1,000 more reach the limit of 20,000.
  await vi.advanceTimersByTimeAsync(19_000)
  await expect.element(page.getByRole("status")).toBeVisible()
  expect(silent.query()).toBeNull()
  await vi.advanceTimersByTimeAsync(1000)
  await expect.element(silent).toBeVisible()
})
