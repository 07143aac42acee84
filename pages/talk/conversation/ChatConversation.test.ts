/*
 * Plays whole conversations against a chat service started for each test, and compares what the
 * pages show. A test sets a fault on the service, asks through a page, and then looks at the shown
 * lines, the conversation's state or the store of unsent requests. It calls ask where a question
 * may run to its end, and append where it has to act while the answer is still on its way; settled
 * then waits for the rest. A refusal stays in force until the fault is cleared, so each retry that
 * should succeed clears it first.
 */
import { afterEach, beforeEach, describe, expect, it } from "vitest"
import { ChatErrorCodes } from "#shared/records/chat/index.ts"
import type { Fault } from "../../../stand-ins/cloud/Faults.ts"
import { keepInMemory } from "../../service/kept/index.ts"
import { aPayload, startChatService } from "./fixtures/startChatService.ts"
import { goOnWithKept } from "./outbox/goOnWithKept.ts"

let service: Awaited<ReturnType<typeof startChatService>>
beforeEach(async () => {
  service = await startChatService()
})
afterEach(() => service.stop())

const question = "How long does the cold room stay cold?"
/**
 * Keeps only the chat requests, so that others a page makes do not disturb the comparison of their
 * order.
 */
const asked = () => service.cloud.arrived.filter((request) => request.includes("/api/chat/"))

it("makes a chat of the first question, and goes on in it", async () => {
  const page = service.openPage()
  await page.ask(question)
  expect(page.shown).toEqual([question, "answer 1: success"])
  await page.ask("And the ripening room?")
  // The number in an answer's line is its version and not its place in the chat: the second answer
  // is a first version, too.
  expect(page.shown).toEqual([
    question,
    "answer 1: success",
    "And the ripening room?",
    "answer 1: success"
  ])
  // The second page has seen none of the replies, so what it shows has to come from the service.
  const other = service.openPage()
  await other.open(page.chatId)
  expect(other.shown).toEqual(page.shown)
  expect(other.lastAnswer).toBe(page.lastAnswer)
})

it.each<{ when: string; fault: Fault; requests: readonly string[] }>([
  {
    when: "the reply breaks in the middle of a line",
    fault: { path: "/send", isCut: true, wholeParts: 5 },
    requests: ["POST /api/chat/send", "POST /api/chat/resume"]
  },
  {
    when: "it ends as if it were complete",
    fault: { path: "/send", isShort: true, wholeParts: 5 },
    requests: ["POST /api/chat/send", "POST /api/chat/resume"]
  }
])("reads the whole answer when $when", async ({ fault, requests }) => {
  service.cloud.fault = fault
  // One that takes its time, so that there is something left to say.
  service.cloud.answersTimesLonger = 1
  const page = service.openPage()
  await page.ask("hello")
  expect(page.shown).toEqual(["hello", "answer 1: success"])
  expect(page.lastAnswer).toContain("> hello")
  expect(page.conversation.getState().error).toBe(null)
  // One send and one resume: the rest is read on from the open answer, and the question is not
  // sent a second time.
  expect(asked()).toEqual(requests)
})

it("asks once, even when the answer to the request got lost", async () => {
  service.cloud.fault = { path: "/send", isLost: true }
  const page = service.openPage()
  const told: boolean[] = []
  // Collects each state on the way, since isReconnecting is true only in between: the failure at
  // the end sets it back.
  page.conversation.subscribe(() => told.push(page.conversation.getState().isReconnecting))
  await page.ask(question)
  expect(told).toContain(true)
  expect(told.at(-1)).toBe(false)
  expect(page.conversation.getState().error).toMatchObject({
    category: "network",
    phase: "request"
  })
  // The question is shown from the unsent request, as the page has had no reply that confirms it.
  expect(page.shown).toEqual([question])
  service.cloud.fault = {}
  // Sends the held request with its old requestId, by which the service can tell that it already
  // has the question.
  await page.conversation.tryAgain()
  await page.settled()
  expect(page.shown).toEqual([question, "answer 1: success"])
  expect(page.conversation.getState().error).toBe(null)
})

it.each<{ fault: Fault; error: object }>([
  { fault: { status: 401 }, error: { category: "authentication" } },
  { fault: { status: 423 }, error: { category: "refused", httpCode: 423 } },
  {
    fault: { status: 429, retryAfterSeconds: 30 },
    error: { category: "rate_limit", data: { rateLimit: { retryAfterSeconds: 30 } } }
  },
  { fault: { status: 503 }, error: { category: "server_error", httpCode: 503 } }
])("keeps a question that was refused, and sends it later: $fault.status", async (row) => {
  const page = service.openPage()
  await page.ask("first")
  service.cloud.fault = { path: "/api/chat/", ...row.fault }
  await page.ask("second")
  // Compares only the fields that the row names; the error may carry more.
  expect(page.conversation.getState().error).toMatchObject(row.error)
  expect(page.shown).toEqual(["first", "answer 1: success", "second"])
  // The user goes on writing: what did not get through goes first.
  expect(await page.ask("third")).toBe(false)
  service.cloud.fault = {}
  // The same call now sends "second" first and then "third". Before, "second" was refused again,
  // so append returned false and "third" was never taken up.
  expect(await page.ask("third")).toBe(true)
  // The answers are left out because the page stops reading the one to "second" as soon as it has
  // been accepted, to make way for "third".
  expect(page.shown.filter((line) => !line.startsWith("answer"))).toEqual([
    "first",
    "second",
    "third"
  ])
})

it("finds a question again that an earlier page has left, once, though the service has it", async () => {
  const store = keepInMemory<unknown>()
  const page = service.openPage()
  await page.ask("first")
  // Opened only after "first" has got through, so "second" is the one request that the store has
  // to bring back.
  page.conversation.keepUnsentIn(store)
  service.cloud.fault = { path: "/send", isLost: true }
  await page.ask("second")
  page.conversation.end()

  service.cloud.fault = {}
  const later = service.openPage()
  await later.open(page.chatId)
  // A lost reply leaves no refusal with the request, so the later page sends it again without
  // asking the user. The same requestId keeps the question from appearing twice.
  await goOnWithKept(later.conversation, store, keepInMemory())
  await later.settled()
  expect(later.shown).toEqual(["first", "answer 1: success", "second", "answer 1: success"])
  // The start of the reply accepts the request, which also takes it out of the store.
  expect(store.find()).toEqual([])
})

it("leaves it to the user to send again what was refused, when the machine wakes and in a later run", async () => {
  const store = keepInMemory<unknown>()
  const page = service.openPage()
  page.conversation.keepUnsentIn(store)
  service.cloud.fault = { path: "/send", status: 503 }
  await page.ask("first")
  service.cloud.fault = {}
  // A refused request does not go alone, so reconnect only refreshes the messages. Without a chat
  // id even that does nothing, and "first" goes on waiting.
  await page.conversation.reconnect()
  expect(page.shown).toEqual(["first"])
  page.conversation.end()

  const later = service.openPage()
  // The refusal was kept with the request: the later page holds both and sends nothing, which is
  // why the 503 shows up in its state.
  await goOnWithKept(later.conversation, store, keepInMemory())
  expect(later.shown).toEqual(["first"])
  expect(later.conversation.getState()).toMatchObject({
    isGenerating: false,
    error: { category: "server_error", httpCode: 503 }
  })
  const bringBack = later.conversation.dropUnsent()
  expect([later.shown, store.find()]).toEqual([[], []])
  // Puts the request back together with its old error. It is held again before the function
  // returns, so tryAgain finds it at once.
  bringBack()
  await later.conversation.tryAgain()
  await later.settled()
  expect(later.shown).toEqual(["first", "answer 1: success"])
})

it("finds the folders of a new chat again, though its page has ended before the chat had an id", async () => {
  const store = keepInMemory<unknown>()
  const page = service.openPage()
  page.conversation.keepUnsentIn(store)
  service.cloud.fault = { path: "/send", isLost: true }
  await page.ask("first")
  page.conversation.end()

  service.cloud.fault = {}
  const later = service.openPage()
  const readFor: unknown[] = []
  // Has to be registered before the kept request goes out, since the place is read while the
  // request is being sent.
  later.conversation.shareComputer(async (place) => {
    readFor.push(place)
    return {}
  })
  await goOnWithKept(later.conversation, store, keepInMemory())
  await later.settled()
  // The chat has no id in either page, so the places match only if the later page has taken over
  // the draft key of the earlier one. The list also shows that it was read once.
  expect(readFor).toEqual([page.conversation.place])
})

it("gives up no question of a chat that was deleted elsewhere", async () => {
  const page = service.openPage()
  await page.open("gone")
  await page.ask("first")
  expect(page.conversation.getState().error).toMatchObject({ httpCode: 404 })
  // Each new question first sends the refused one again. That meets the same 404, so "second" is
  // not taken up and "first" stays.
  expect(await page.ask("second")).toBe(false)
  expect(page.shown).toEqual(["first"])
})

it("takes back a question that has not got through", async () => {
  const store = keepInMemory<unknown>()
  const page = service.openPage()
  page.conversation.keepUnsentIn(store)
  service.cloud.fault = { path: "/send", status: 503 }
  await page.ask("first")
  expect(store.find()).toHaveLength(1)
  // Takes the question out of the page and out of the store, so that no later page finds it.
  page.conversation.dropUnsent()
  expect([page.shown, store.find()]).toEqual([[], []])
})

it("reads on an answer that could not be stopped", async () => {
  service.cloud.answersTimesLonger = 1
  service.cloud.fault = { path: "/stop", status: 503 }
  const page = service.openPage()
  await page.conversation.append(aPayload("hello"))
  // Waits until part of the answer is there, so that the stop meets one that is being written.
  await page.until(() => page.lastAnswer.length > 20)
  // Stop gives up after three attempts. It returns false only while this page still reads the
  // answer, so the answer has to outlast the attempts.
  expect(await page.conversation.stop()).toBe(false)
  expect(page.conversation.getState()).toMatchObject({ isGenerating: true, isStopping: false })
  await page.settled()
  expect(page.shown).toEqual(["hello", "answer 1: success"])
})

it("stops an answer in the service", async () => {
  service.cloud.answersTimesLonger = 1
  const page = service.openPage()
  await page.conversation.append(aPayload(question))
  await page.until(() => page.lastAnswer.length > 20)
  await page.conversation.stop()
  await page.settled()
  expect(page.shown).toEqual([question, "answer 1: canceled"])
  const other = service.openPage()
  // Reads the stopped answer from the service: what had been said before the stop is kept there,
  // and is the same in both pages.
  await other.open(page.chatId)
  expect(other.lastAnswer).toBe(page.lastAnswer)
})

it("stops an answer that another window reads", async () => {
  service.cloud.answersTimesLonger = 1
  const page = service.openPage()
  await page.conversation.append(aPayload(question))
  await page.until(() => page.lastAnswer.length > 20)
  const other = service.openPage()
  await other.open(page.chatId)
  // This page sent no question, so the stop request names the open answer found in its messages
  // instead of a requestId.
  await other.conversation.stop()
  await page.settled()
  expect(page.shown).toEqual([question, "answer 1: canceled"])
  // Without a reader no end of a reply would reset the state here, so stop has to do it itself.
  expect(other.conversation.getState().isStopping).toBe(false)
})

it("stops an answer that has not begun", async () => {
  service.cloud.answersTimesLonger = 1
  service.cloud.fault = { path: "/send", delayMs: 100 }
  const page = service.openPage()
  await page.conversation.append(aPayload(question))
  // Neither a chat id nor an answer exists yet. The stop goes by the requestId of the question
  // that is still being sent.
  await page.conversation.stop()
  await page.settled()
  expect(page.shown).toEqual([question, "answer 1: canceled"])
})

describe("other versions", () => {
  it("asks a question again in other words, and for another answer", async () => {
    const page = service.openPage()
    await page.ask("first")
    await page.ask("second")
    const [edited] = page.conversation.messages
    await page.conversation.edit(edited!, aPayload("edited"))
    await page.settled()
    // Editing the first question starts another branch there, so "second" and its answer are no
    // longer shown.
    expect(page.shown).toEqual(["edited", "answer 1: success"])
    const answer = page.conversation.messages.at(-1)!
    await page.conversation.rewrite(answer, aPayload(""))
    await page.settled()
    // A rewrite leaves the question alone and adds a version of the answer, hence 2 where the edit
    // had given 1.
    expect(page.shown).toEqual(["edited", "answer 2: success"])
  })

  it("sends along again what a message had besides its words, and what nobody may learn from", async () => {
    const page = service.openPage()
    const quoted = aPayload("Shorter, please")
    const along = { quotedContent: "A long passage", reviewComments: [{ instruction: "Here" }] }
    // The second argument says that the text was pasted. The conversation remembers it from this
    // first question and adds the disabled feature to each later request.
    await page.conversation.append({ ...quoted, value: { ...quoted.value, ...along } }, true)
    await page.settled()
    const edited = aPayload("In one line, please")
    const value = { ...edited.value, reviewComments: [] }
    await page.conversation.edit(page.conversation.messages[0]!, { ...edited, value })
    const disabled = { disabledFeatures: ["memory-inference"] }
    // Edit returns before the request has got through, so it can still be read here as unsent.
    // After settled it would be gone.
    expect(page.conversation.getState().unsent?.request).toMatchObject(disabled)
    await page.settled()
    const question = page.conversation.messages.find(({ version }) => version === 2)
    // The edit came with an empty list of comments, yet the new version has those of the original,
    // and the quote as well.
    expect(question).toMatchObject(along)
    await page.conversation.rewrite(page.conversation.messages.at(-1)!, aPayload(""))
    expect(page.conversation.getState().unsent?.request).toMatchObject(disabled)
    await page.settled()
  })

  it("edits what has not got through, and loses none of it for another edit", async () => {
    const page = service.openPage()
    await page.ask("first")
    const [question, answer] = page.conversation.messages
    service.cloud.fault = { path: "/send", status: 503 }
    await page.ask("second")
    // The service never took "second", so this is no edit for it: the waiting request gets the new
    // words and a new requestId, and is sent again as an append.
    await page.conversation.edit(page.conversation.messages.at(-1)!, aPayload("third"))
    await page.settled()
    expect(page.shown).toEqual(["first", "answer 1: success", "third"])
    // The rewrite has to send "third" first. As that is refused again, the rewrite is not taken
    // up, and "third" is not lost to it.
    expect(await page.conversation.rewrite(answer!, aPayload(""))).toBe(false)
    await page.settled()
    expect(page.shown.at(-1)).toBe("third")

    service.cloud.fault = {}
    // Now "third" gets through first and the edit follows. It starts a new branch at the first
    // question, which is why "third" is not shown below.
    expect(await page.conversation.edit(question!, aPayload("edited"))).toBe(true)
    await page.settled()
    expect(page.shown).toEqual(["edited", "answer 1: success"])
  })

  it("keeps the answer that could not be replaced", async () => {
    const page = service.openPage()
    await page.ask("first")
    const answer = page.conversation.messages.at(-1)!
    service.cloud.fault = { path: "/send", status: 503 }
    await page.conversation.rewrite(answer, aPayload(""))
    await page.settled()
    // The refused rewrite waits as unsent without hiding the old answer, which gives way only once
    // the new one comes.
    expect(page.shown).toEqual(["first", "answer 1: success"])
    service.cloud.fault = {}
    await page.conversation.tryAgain()
    await page.settled()
    expect(page.shown).toEqual(["first", "answer 2: success"])
  })

  it("shows the documents that another window has asked for, with the messages", async () => {
    const page = service.openPage()
    await page.ask("first")
    const titles = page.showDocuments()
    const other = service.openPage()
    await other.open(page.chatId)
    await other.ask("Write the harvest report")
    expect(titles()).toEqual([])
    await page.conversation.refreshMessages()
    // refreshMessages does not wait for the documents to be read again, so their titles may come
    // later than the messages.
    await page.until(() => titles().length > 0)
    expect(titles()).toEqual(["The year at the dairy"])
  })

  it("shows the edit of another window, and keeps what was written here", async () => {
    const page = service.openPage()
    await page.ask("first")
    const other = service.openPage()
    await other.open(page.chatId)
    await other.conversation.edit(other.conversation.messages[0]!, aPayload("edited"))
    await other.settled()
    // The request names the last message this page knows. The other window's edit has replaced it,
    // so the service refuses with CHAT_CHANGED.
    await page.ask("written here")
    expect(page.conversation.getState().error?.internalCode).toBe(ChatErrorCodes.CHAT_CHANGED)
    // That error makes the conversation refresh its messages in the background, and nothing here
    // can await it.
    await page.until(() => page.shown.includes("edited"))
    expect(page.shown).toEqual(["edited", "answer 1: success", "written here"])
    // Sends the same question, but now after the last message of the edited branch. With the old
    // one it would be refused again.
    await page.conversation.tryAgain()
    await page.settled()
    expect(page.shown).toEqual(["edited", "answer 1: success", "written here", "answer 1: success"])
  })
})

it("sends a question that was on its way when the user left, once", async () => {
  const page = service.openPage()
  await page.ask("first")
  service.cloud.fault = { path: "/send", delayMs: 50 }
  await page.conversation.append(aPayload("second"))
  // Leaving ends only the reading. The request stays in the outbox, as no reply has confirmed it
  // yet.
  page.conversation.leave()
  await page.settled()
  // Finds the unsent request and sends it with the same requestId, so it makes no difference
  // whether the service had taken it before.
  await page.conversation.takeOver()
  await page.settled()
  expect(page.shown).toEqual(["first", "answer 1: success", "second", "answer 1: success"])
})

it("finds an answer that goes on without the page", async () => {
  service.cloud.answersTimesLonger = 1
  const page = service.openPage()
  await page.conversation.append(aPayload("hello"))
  await page.until(() => page.lastAnswer.length > 20)
  page.conversation.leave()
  await page.settled()
  const later = service.openPage()
  await later.open(page.chatId)
  // Opening the chat only loads the messages. Resume finds the answer among them that is still
  // open, and reads it to its end.
  await later.conversation.resume()
  await later.settled()
  expect(later.shown).toEqual(["hello", "answer 1: success"])
})
