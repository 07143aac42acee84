import { expect, it } from "vitest"
import { ChatErrorCodes, type SendRequest } from "#shared/records/chat/index.ts"
import { toRecord } from "../chats/StoredChat.ts"
import { aQuestion, Reader, startChats, textOfAnswer } from "./fixtures/startChats.ts"

const minute = 60_000
const question = "How long does the cold room stay cold?"

it("goes on while nobody listens, and over a restart", async () => {
  const { clock, replies, restart } = startChats()
  const first = new Reader((signal) => replies.send(aQuestion(question), signal))
  await clock.pass(9000)
  first.leave()
  const soFar = first.text
  expect(soFar).toContain("You have")
  const { id, version, chatId } = first.answer

  await clock.pass(500)
  const again = restart()
  const resume = { chatId, messageId: id, messageVersion: version }
  const second = new Reader((signal) => again.replies.resume(resume, signal))
  await clock.pass(0)
  expect(second.text.length).toBeGreaterThan(soFar.length)
  expect(second.text.startsWith(soFar)).toBe(true)
  expect(second.answer.generationStatus).toBe("in-progress")

  await clock.pass(minute)
  expect(second.parts.at(-1)).toEqual({ type: "done" })
  expect(second.text).toContain("return log((hall - room)")
  expect(again.chats.open(chatId).message({ id, version })).toEqual(second.answer)
})

it("takes the same request twice for one message", async () => {
  const { chats, clock, replies } = startChats()
  const request = aQuestion(question)
  const lost = new Reader((signal) => replies.send(request, signal))
  await clock.pass(100)
  lost.leave()
  const repeated = new Reader((signal) => replies.send(request, signal))
  await clock.pass(minute)
  expect(repeated.chatId).toBe(lost.chatId)
  expect(chats.open(lost.chatId).whole().items).toHaveLength(2)
})

it("stops where the user says so, for everybody who reads", async () => {
  const { chats, clock, replies } = startChats()
  const request = aQuestion(question)
  const reader = new Reader((signal) => replies.send(request, signal))
  await clock.pass(9000)
  replies.stop(request)
  await clock.pass(0)
  expect(reader.parts.at(-1)).toEqual({ type: "done" })
  expect(reader.answer.generationStatus).toBe("canceled")
  await clock.pass(minute)
  expect(chats.open(reader.chatId).message(reader.answer)).toEqual(reader.answer)
})

it("stops an answer whose question comes after the stop", async () => {
  const { clock, replies } = startChats()
  const request = aQuestion(question)
  replies.stop(request)
  const reader = new Reader((signal) => replies.send(request, signal))
  await clock.pass(0)
  expect(reader.answer).toMatchObject({ generationStatus: "canceled", contentChunks: [] })
})

it("keeps every version, and shows what belongs together", async () => {
  const { chats, clock, replies } = startChats()
  const ask = async (request: SendRequest) => {
    const reader = new Reader((signal) => replies.send(request, signal))
    await clock.pass(minute)
    return reader
  }
  const { chatId, answer } = await ask(aQuestion(question))
  const followUp = aQuestion("The same for the ripening room", { chatId, after: answer })
  expect((await ask(followUp)).text).toContain("ripening room gives you")

  const [first] = chats.open(chatId).whole().items
  const { mode: _, ...common } = aQuestion("Which of the four storage plans?")
  const edited = await ask({ ...common, mode: "edit", chatId, edited: first! })
  expect(edited.text).toContain("Harbour Cold")
  const { requestId } = aQuestion("")
  await ask({ ...common, requestId, mode: "retry", chatId, retried: edited.answer })

  const shown = () =>
    chats
      .open(chatId)
      .page(20)
      .items.map(({ role, version, versionCount }) => `${role} ${version} of ${versionCount}`)
  expect(shown()).toEqual(["user 2 of 2", "assistant 2 of 2"])
  chats.openWith(first!.id).show(first!)
  expect(shown()).toEqual(["user 1 of 2", "assistant 1 of 1", "user 1 of 1", "assistant 1 of 1"])
})

it("refuses to go on from a message that is not the newest", async () => {
  const { clock, replies } = startChats()
  const { signal } = new AbortController()
  const reader = new Reader((signal) => replies.send(aQuestion(question), signal))
  await clock.pass(minute)
  const stale = aQuestion("And now?", { chatId: reader.chatId, after: { id: "older", version: 1 } })
  expect(() => replies.send(stale, signal)).toThrow(
    expect.objectContaining({
      status: 409,
      body: expect.objectContaining({ code: ChatErrorCodes.CHAT_CHANGED })
    })
  )
})

it("finds a title two seconds after the answer, and tells of answers that nobody saw", async () => {
  const { chats, clock, replies } = startChats()
  const seen = new Reader((signal) => replies.send(aQuestion("Hello?"), signal))
  const left = new Reader((signal) => replies.send(aQuestion(question), signal))
  await clock.pass(100)
  left.leave()
  while (!seen.isDone) await clock.pass(100)
  const title = () => toRecord(chats.find(seen.chatId), clock.now()).generatedTitle
  expect(title()).toBe(null)
  await clock.pass(minute)
  expect(title()).toBe("Hello?")
  const unread = chats.unread().map(({ chatId }) => chatId)
  expect(unread).toContain(left.chatId)
  expect(unread).not.toContain(seen.chatId)
})

it("answers with a quote where it knows nothing", async () => {
  const { clock, replies } = startChats()
  const reader = new Reader((signal) => replies.send(aQuestion("Who wins\nthe cup?"), signal))
  await clock.pass(minute)
  expect(textOfAnswer(reader.answer)).toContain("> Who wins\n> the cup?")
})
