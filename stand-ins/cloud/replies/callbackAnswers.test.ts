import { expect, it } from "vitest"
import { ChatErrorCodes, type TaskCallbackAnswer } from "#shared/records/chat/index.ts"
import { getPendingTaskCallbackChunks } from "#shared/records/task-callbacks/index.ts"
import { aQuestion, Reader, startChats, textOfAnswer } from "./fixtures/startChats.ts"

const minute = 60_000

/** Asks for the reminders, and waits until the answer does. */
async function askForReminders({ clock, replies } = startChats()) {
  const reader = new Reader((signal) => replies.send(aQuestion("Send the reminders"), signal))
  await clock.pass(minute)
  const { chatId, answer } = reader
  const pending = getPendingTaskCallbackChunks(answer.contentChunks ?? [])
  const answerWith = (result: object, rememberScope?: string): TaskCallbackAnswer[] =>
    pending.map(({ callbackId, callbackName }) => ({
      callbackId,
      callbackName,
      result,
      ...(rememberScope && { rememberScope })
    }))
  const resume = (callbackResults: TaskCallbackAnswer[]) =>
    new Reader((signal) =>
      replies.resume(
        { chatId, messageId: answer.id, messageVersion: answer.version, callbackResults },
        signal
      )
    )
  return { reader, pending, answerWith, resume }
}

it("waits for the user, and goes on with what it was allowed", async () => {
  const service = startChats()
  const { reader, pending, answerWith, resume } = await askForReminders(service)
  expect(reader.answer.generationStatus).toBe("success")
  expect(pending).toHaveLength(4)
  const rest = resume(answerWith({ confirmation: "allow" }, "user"))
  await service.clock.pass(100)
  expect(rest.answer.generationStatus).toBe("in-progress")
  await service.clock.pass(minute)
  expect(rest.answer.generationStatus).toBe("success")
  expect(textOfAnswer(rest.answer)).toContain("All of it is done")
  // What was allowed for good is not asked again.
  expect((await askForReminders(service)).pending).toEqual([])
})

it("takes the same answers twice, but no others after them", async () => {
  const service = startChats()
  const { answerWith, resume } = await askForReminders(service)
  const refusal = answerWith({ confirmation: "deny", reason: "They have paid" })
  resume(refusal).leave()
  await service.clock.pass(minute)
  const again = resume(refusal)
  await service.clock.pass(0)
  expect(again.text.match(/They have paid/g)).toHaveLength(4)
  expect(() => resume(answerWith({ confirmation: "allow" }))).toThrow(
    expect.objectContaining({
      body: expect.objectContaining({ code: ChatErrorCodes.CHAT_CHANGED })
    })
  )
})

it("gives up what it has asked when the chat goes on without an answer", async () => {
  const service = startChats()
  const { reader, answerWith, resume } = await askForReminders(service)
  const { chatId, answer } = reader
  const question = aQuestion("Never mind", { chatId, after: answer })
  const next = new Reader((signal) => service.replies.send(question, signal))
  await service.clock.pass(minute)
  next.leave()
  const { contentChunks } = service.chats.open(chatId).message(answer)
  expect(getPendingTaskCallbackChunks(contentChunks ?? [])).toEqual([])
  expect(() => resume(answerWith({ confirmation: "allow" }))).toThrow()
})
