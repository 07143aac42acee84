/*
 * Checks where `withPageMarks` puts a message that the service refused: last while nothing newer
 * was asked, and before the first user message with a later time otherwise.
 */
import { expect, it } from "vitest"
import { createOptimisticUserMessage } from "../session-records/index.ts"
import type { SessionMessage } from "../session-records/index.ts"
import type { SentMessage } from "./SentMessages.ts"
import type { RenderedSessionState } from "./SessionSubscriptionController.ts"
import { withPageMarks } from "./withPageMarks.ts"

/**
 * Times in this form sort as text in the order of time, which the comparison of `createdAt` relies
 * on.
 */
const at = (minute: number) => new Date(minute * 60_000).toISOString()
const stored = (turn: number, role: "user" | "assistant", minute: number): SessionMessage => ({
  id: `${role} ${turn}`,
  sessionId: "s",
  role,
  turn,
  status: "complete",
  contentChunks: [],
  createdAt: at(minute)
})

it("leaves a message that was refused before what was asked later", () => {
  const content = [{ type: "text" as const, text: "Refused" }]
  // 120,000 ms is minute 2, between the stored messages of minute 1 and the later ones of minute
  // 3.
  const message = createOptimisticUserMessage("refused", "s", content, [], { createdAt: 120_000 })
  const sent: SentMessage = {
    request: { idempotencyKey: "refused", content },
    message: { ...message, deliveryStatus: "error" }
  }
  const messages = [stored(0, "user", 1), stored(0, "assistant", 1)]
  const show = (all: readonly SessionMessage[]) =>
    withPageMarks(
      { messages: all, status: "waiting" } as unknown as RenderedSessionState,
      { messages: [sent], awaiting: [] },
      []
    )?.messages.map(({ id }) => id)
  expect(show(messages)).toEqual(["user 0", "assistant 0", message.id])
  // "user 1" is later than the refused message, so that one moves from the end to the place before
  // it.
  const later = [...messages, stored(1, "user", 3), stored(1, "assistant", 3)]
  expect(show(later)).toEqual(["user 0", "assistant 0", message.id, "user 1", "assistant 1"])
})
