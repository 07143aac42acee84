/*
 * Follows one shared chat through its life: created, read by somebody else, continued, switched
 * off and on, and deleted. The chat service and the share routes work on the same in-memory data,
 * and serve builds new objects for each reader, so what a reader sees has to come from that data
 * and not from an earlier object.
 */
import { expect, it } from "vitest"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { chat } from "../areas/chat.ts"
import { chatShare } from "../areas/chatShare.ts"
import { message } from "../areas/message.ts"
import { CloudData } from "../base/CloudData.ts"
import { Account } from "../people/Account.ts"
import { firstPeople, People } from "../people/People.ts"
import { firstMessagesOf } from "../replies/firstMessages.ts"
import { aQuestion, Reader, startChats, textOfAnswer } from "../replies/fixtures/startChats.ts"
import { Chats } from "./Chats.ts"

/** What the service says to somebody. It has just started. */
function serve(data: CloudData, person: (typeof firstPeople)[number], now: () => number) {
  const chats = new Chats(new Account(person.id, new People(data), data), now, firstMessagesOf)
  return { ...message(chats), ...chat(chats, now), share: chatShare(chats) }
}

it("lets others read a copy of a chat until its owner takes it back", async () => {
  const data = CloudData.open(":memory:")
  const { clock, replies } = startChats(data)
  const ask = async (text: string, fields = {}) => {
    const reader = new Reader((signal) => replies.send(aQuestion(text, fields), signal))
    await clock.pass(600_000)
    return reader
  }
  const { chatId, text } = await ask("Where does the cheese stay cold?")
  const [nora, idris] = firstPeople
  const owner = serve(data, nora, clock.now)
  expect(owner.share.get(chatId)).toEqual({ exists: false })
  const { id } = owner.share.create({ chatId })
  // Sharing the same chat again gives the copy that is there, under the same id.
  expect(owner.share.create({ chatId }).id).toBe(id)

  const read = () => {
    // Built anew at each call, so that a later read can't repeat an earlier result.
    const reader = serve(data, idris, clock.now)
    const { permission, title } = reader.byId(id)
    const { items } = reader.all({ chatId: id })
    return {
      permission,
      title,
      answers: items.slice(1).map((item) => textOfAnswer(item as ChatMessage))
    }
  }
  const { title } = owner.byId(chatId)
  const copy = { permission: "read_only", title, answers: [text] }
  expect(read()).toEqual(copy)
  // The reader gets in only by the copy's id. The chat's own id is refused, and so is renaming the
  // copy.
  expect(() => serve(data, idris, clock.now).byId(chatId)).toThrow("no such chat")
  expect(() => serve(data, idris, clock.now).rename(id, "Mine")).toThrow("no such chat")

  // The second question has to name the message it follows, with its version.
  const [, last] = owner.all({ chatId }).items
  const after = { id: last!.id, version: last!.version }
  await ask("And the milk?", { chatId, after })
  // The copy stays as it was when shared, although the chat has grown.
  expect(read()).toEqual(copy)

  owner.share.toggle({ chatId, copyId: id, enabled: false })
  expect(read).toThrow("no such chat")
  owner.share.toggle({ chatId, copyId: id, enabled: true })
  // Switching it on again takes in the newer turn: two questions and two answers, less the first
  // question that slice(1) drops, leave 3.
  expect(read().answers).toHaveLength(3)
  owner.delete(chatId)
  expect(read).toThrow("no such chat")
})
