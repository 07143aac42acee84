/*
 * Runs a bot's threads in a real browser against answers made up by each test. The answers go
 * through `show`, which puts the keybindings, the example page, the chat input and a router around
 * the content. Some tests mount RemoteThread alone, others the whole BotPageContent through
 * `showBot`, where the bot's state also comes from the answers. Times are counted back from one
 * `now`, because what is new depends on whether a message is later than the thread's `seenAt`.
 */
import {
  createMemoryHistory,
  createRootRoute,
  createRouter,
  RouterProvider
} from "@tanstack/react-router"
import type { ReactNode } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { aBotState, aThread } from "../../../bots/faces/examples/botState.ts"
import { aKivetList } from "../../../bots/faces/examples/exampleKivets.ts"
import type { BotAnswers } from "../../../bots/procedures/examples/ExampleBots.tsx"
import { refusal } from "../../../bots/procedures/examples/refusal.ts"
import { DadiVudStateBoundary } from "../../../bots/procedures/index.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ChatInputProvider } from "../../../talk/composer/index.ts"
import { exampleBotId, ExampleBotPage } from "../examples/ExampleBotPage.tsx"
import { BotPageContent } from "./BotPageContent.tsx"
import { RemoteThread } from "./RemoteThread.tsx"

/**
 * The whole thread comes as one patch that replaces the root, so a test need not build it up step
 * by step. Without messages it is a thread that can be read but is empty.
 */
const aReplay = (...messages: readonly CodeSessionMessage[]) => {
  const value = { status: "waiting", messages, backgroundProcesses: [], subagents: [] }
  const patches = [{ op: "replace", path: "/", value }]
  return { id: "1", data: { firstIndex: 0, patches, botEvents: {}, skippedToolCalls: [] } }
}

/**
 * The text is also the id, so two messages of one thread need different texts. `at` is in
 * milliseconds and serves as both the turn and the time of creation.
 */
const said = (at: number, text: string): CodeSessionMessage => ({
  id: text,
  sessionId: "session",
  turn: at,
  role: "assistant",
  status: "complete",
  createdAt: new Date(at).toISOString(),
  contentChunks: [{ type: "text", text }]
})

/**
 * `seenAt` is when the bot's own thread was last read, and messages after it count as new.
 */
const ready = (id: string, seenAt: number) => ({
  kind: "ready",
  state: aBotState({ orchestrator: aThread({ id, seenAt }) })
})

/**
 * A test's own answers come last and so win over the default list of bots. What is returned takes
 * the page away again.
 */
function show(answers: BotAnswers, children: ReactNode): Promise<() => void> {
  const component = () => (
    <SivoKeybindingProvider>
      <ExampleBotPage answers={{ "kivets.list": () => aKivetList(), ...answers }}>
        <ChatInputProvider>{children}</ChatInputProvider>
      </ExampleBotPage>
    </SivoKeybindingProvider>
  )
  // Kept in memory, so that a test does not move the address of the browser it runs in.
  const history = createMemoryHistory()
  const router = createRouter({ routeTree: createRootRoute({ component }), history })
  return mount(<RouterProvider router={router} />)
}

it("says that the thread is gone, and offers something to begin with once it can be read", async () => {
  let isThere = false
  const answers = {
    "stream.thread"() {
      // Read anew at each call, so that flipping `isThere` changes the next answer without another
      // mount.
      if (!isThere) throw refusal({ code: "NOT_FOUND" })
      return aReplay()
    }
  }
  await show(answers, <RemoteThread thread={aBotState().orchestrator} />)
  const gone = page.getByText("This thread is no longer there.")
  const field = page.getByRole("textbox", { name: "Message" })
  await expect.element(gone).toBeVisible()
  await expect.element(field).not.toBeInTheDocument()

  isThere = true
  // Acts as if the network had come back, which makes the page ask for the thread again. Without
  // it the refusal would stay.
  dispatchEvent(new Event("online"))
  await page.getByRole("button", { name: "Find out" }).click()
  await expect.element(gone).not.toBeInTheDocument()
  // Typed without a click on the field: the suggestion has to put its words there and leave the
  // cursor behind them.
  await userEvent.keyboard(" what cod costs")
  await expect.element(field).toHaveTextContent("Find out what cod costs")
})

const showBot = (answers: BotAnswers) =>
  show(
    answers,
    <DadiVudStateBoundary account={aSession()}>
      <BotPageContent botId={exampleBotId} renderLocalSession={null} />
    </DadiVudStateBoundary>
  )

// The old thread was seen at `now`, the new one five seconds before. Of the new messages, the one
// from eight seconds ago is read and the one from one second ago is not, so the line "New" must
// stand. Were the old thread's time kept, both would count as read.
it("marks what is new in the thread of a bot that has begun anew elsewhere", async () => {
  const hasBegunAnew = Promise.withResolvers<void>()
  const now = Date.now()
  const answers: BotAnswers = {
    "threads.start": () => ready("old", now),
    // Held back until the old thread is on the page, so that the change happens before the
    // reader's eyes.
    async "stream.state"() {
      await hasBegunAnew.promise
      return { id: "1", data: { view: ready("new", now - 5000) } }
    },
    "stream.thread": ({ threadId }: { readonly threadId: string }) =>
      threadId === "old"
        ? aReplay(said(now - 9000, "From before"))
        : aReplay(said(now - 8000, "I begin again"), said(now - 1000, "Cod is dear"))
  }
  await showBot(answers)
  await expect.element(page.getByText("From before")).toBeVisible()
  hasBegunAnew.resolve()
  await expect.element(page.getByText("Cod is dear")).toBeVisible()
  await expect.element(page.getByText("New", { exact: true })).toBeVisible()
})

// On the first visit the thread was seen five seconds ago, so "Cod is dear", from one second ago,
// is new. By the second visit it has been read elsewhere at `now`, and nothing is.
it("shows a bot at once to whoever comes back, and as new only what nobody has read elsewhere", async () => {
  const now = Date.now()
  const newLine = page.getByText("New", { exact: true })
  const answers: BotAnswers = {
    "threads.start": () => ready("read elsewhere", now - 5000),
    "stream.thread": () => aReplay(said(now - 8000, "It rains"), said(now - 1000, "Cod is dear"))
  }
  const leave = await showBot(answers)
  await expect.element(newLine).toBeVisible()
  // Takes the first page away, while what it has read stays cached for the second.
  leave()

  const answer = Promise.withResolvers<unknown>()
  // This start has no answer yet, so the message below can only show if the page draws what it
  // remembers.
  await showBot({ ...answers, "threads.start": () => answer.promise })
  await expect.element(page.getByText("Cod is dear")).toBeVisible()
  answer.resolve(ready("read elsewhere", now))
  // The log has to be there first, or the missing line would also be true of an empty page.
  await expect.element(page.getByRole("log")).toBeInTheDocument()
  await expect.element(newLine).not.toBeInTheDocument()
})

it("shows a message letter by letter as it was typed", async () => {
  await show(
    { "stream.thread": () => aReplay() },
    <RemoteThread thread={aBotState().orchestrator} />
  )
  await userEvent.click(page.getByRole("textbox", { name: "Message" }))
  // A doubled bracket is how `keyboard` types a single one, so the message holds "[1]". The signs
  // would be a heading, emphasis and the like if they were read as Markdown.
  await userEvent.keyboard("# 2*3*4 [[1] _x_{Enter}")
  const sent = page.getByRole("article", { name: "You" })
  await expect.element(sent).toBeVisible()
  expect(sent.element().textContent).toContain("# 2*3*4 [1] _x_")
})

it("says that files are too heavy together until one is taken out", async () => {
  await show(
    { "stream.thread": () => aReplay() },
    <RemoteThread thread={aBotState().orchestrator} />
  )
  const field = page.getByRole("textbox", { name: "Message" })
  await userEvent.click(field)
  const dataTransfer = new DataTransfer()
  // Each file has 11 MB and is under the limit alone. Together they have 22 MB, over the 20 that
  // the notice names, and taking one out leaves 11.
  for (const name of ["one.bin", "two.bin"]) {
    dataTransfer.items.add(new File([new Uint8Array(11 * 1024 * 1024)], name))
  }
  // Dropped by a made-up event, which has to bubble to reach a listener above the field.
  field.element().dispatchEvent(new DragEvent("drop", { bubbles: true, dataTransfer }))
  const remove = page.getByRole("button", { name: "Remove two.bin" })
  await expect.element(remove).toBeVisible()
  // It has this name once both are there.
  await page.getByRole("button", { name: "Send", exact: true }).click()
  const notice = page.getByText(/more than 20 MB together/)
  await expect.element(notice).toBeVisible()
  await remove.click()
  await expect.element(notice).not.toBeInTheDocument()
})
