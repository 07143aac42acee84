/*
 * Runs the answering of callbacks through a chat service started anew for each test, with pages
 * opened on it like browser windows. A test asks a question that leaves four callbacks open,
 * answers them, and looks at the page and at the requests that arrived. Faults are set on the
 * service after the question, so that they hit the resume request alone.
 */
import { afterEach, beforeEach, expect, it } from "vitest"
import { getPendingTaskCallbackChunks } from "#shared/records/task-callbacks/index.ts"
import type { Fault } from "../../../stand-ins/cloud/Faults.ts"
import { startChatService } from "./fixtures/startChatService.ts"

let service: Awaited<ReturnType<typeof startChatService>>
beforeEach(async () => {
  service = await startChatService()
})
afterEach(() => service.stop())

type Page = ReturnType<typeof service.openPage>

/**
 * Looks at the last message only; a page without messages has nothing pending.
 */
const pendingIn = ({ conversation }: Page) =>
  getPendingTaskCallbackChunks(conversation.messages.at(-1)?.contentChunks ?? [])

/**
 * Resolves to whether the answers were taken. The callbacks are read from the page itself, so a
 * page that is behind answers what it still shows as open.
 */
const answerAll = (page: Page, confirmation: "allow" | "deny") =>
  page.conversation.onTaskCallbackResume(
    page.conversation.messages.at(-1)!,
    pendingIn(page).map(({ callbackId, callbackName }) => ({
      callbackId,
      callbackName,
      result: { confirmation }
    }))
  )

// An outage and a lost reply are tried nine times before the user hears of it; a 429 is final at
// the first try.
it.each<{ when: string; fault: Fault; tries: number }>([
  { when: "the service is not there", fault: { path: "/resume", status: 503 }, tries: 9 },
  { when: "its reply got lost", fault: { path: "/resume", isLost: true }, tries: 9 },
  { when: "it was asked too often", fault: { path: "/resume", status: 429 }, tries: 1 }
])("tells the user after $tries tries when $when, and can send the same", async (row) => {
  const { fault, tries } = row
  const page = service.openPage()
  await page.ask("Send the reminders")
  service.cloud.fault = fault
  // Giving up opens all four questions again and leaves an error to show.
  expect(await answerAll(page, "allow")).toBe(false)
  expect(pendingIn(page)).toHaveLength(4)
  expect(page.conversation.getState().error).not.toBe(null)
  expect(service.cloud.arrived.filter((request) => request.endsWith("/resume"))).toHaveLength(tries)

  // With the fault gone, `tryAgain` needs no new answers from the user: it sends the ones that
  // failed.
  service.cloud.fault = {}
  expect(await page.conversation.tryAgain()).toBe(true)
  await page.settled()
  expect(pendingIn(page)).toEqual([])
  expect(page.lastAnswer).toContain("All of it is done")
})

it("lets one window answer, and shows the other what came of it", async () => {
  const page = service.openPage()
  await page.ask("Send the reminders")
  const other = service.openPage()
  await other.open(page.chatId)
  await answerAll(page, "allow")
  await page.settled()
  // The second window still shows the questions, but its refusal comes too late. It is turned down
  // without an error, and the window then waits until it shows the result of the first answer.
  expect(await answerAll(other, "deny")).toBe(false)
  expect(other.conversation.getState().error).toBeNull()
  await other.until(() => pendingIn(other).length === 0)
  expect(other.lastAnswer).toContain("All of it is done")
})

it("doesn't go on with work on this computer while nobody can tell the way there", async () => {
  const page = service.openPage()
  await page.ask("Send the reminders")
  const { conversation } = page
  const allow = () =>
    conversation.onTaskCallbackResume(
      conversation.messages.at(-1)!,
      pendingIn(page).map(({ callbackId }) => ({
        callbackId,
        callbackName: "await_desktop_approval",
        result: { promptId: "sort", answeredAt: 1 }
      }))
    )
  // The function given here reports that access to the computer failed. The answers then don't go
  // out: the questions stay open, nothing is generating, and no error is shown.
  conversation.shareComputer(async () => ({ hasComputerAccessFailed: true }))
  expect(await allow()).toBe(false)
  expect(pendingIn(page)).toHaveLength(4)
  expect(conversation.getState()).toMatchObject({ isGenerating: false, error: null })
  // Sharing again replaces the function, and the same answers get through.
  conversation.shareComputer(async () => ({}))
  expect(await allow()).toBe(true)
})
