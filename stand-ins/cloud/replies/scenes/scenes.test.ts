import { expect, it } from "vitest"
import { apply } from "#shared/helpers/state-patch/index.ts"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { readStreamPart, writeStreamPart } from "#shared/records/chat/replyStream.ts"
import { chatMessageSchema } from "#shared/records/chat/schemas.ts"
import { aMessage } from "../../../../shared/records/chat/fixtures/aMessage.ts"
import { AnswerWriter } from "../../answers/AnswerWriter.ts"
import { stepsOf } from "../../answers/Beat.ts"
import { usualWishes } from "../../chats/wishes.ts"
import { scenes } from "./scenes.ts"

const cases = scenes.flatMap((scene) =>
  [0, 1, 2].map((earlier) => ({ scene, name: scene.name, earlier }))
)

it.each(cases)("$name, answer $earlier: the wire carries all of it", ({ scene, earlier }) => {
  const empty = aMessage({ role: "assistant", contentChunks: [], generationStatus: "in-progress" })
  const writer = new AnswerWriter(empty)
  scene.answer(writer, { text: "", earlier, wishes: usualWishes })
  let [told, read]: [ChatMessage, ChatMessage] = [empty, empty]
  for (const { at: _, ...step } of stepsOf(writer.finish())) {
    const part =
      "part" in step
        ? step.part
        : { type: "message" as const, messageId: empty.id, messageVersion: 1, ...step }
    const received = readStreamPart(writeStreamPart(part))
    expect(received).toEqual(part)
    if (part.type === "message") told = apply(told, part.patches)
    if (received.type === "message") read = apply(read, received.patches)
  }
  expect(read).toEqual(told)
  expect(chatMessageSchema.parse(read)).toEqual(told)
  expect(told.generationStatus).not.toBe("in-progress")
})
