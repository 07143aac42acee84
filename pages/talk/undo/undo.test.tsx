/*
 * Runs the undo controls and the rewind question in a real browser page against a fake desktop.
 * `Chat` supplies the talk host, and `Answer` inside it joins the subscription, the buttons of the
 * answer and the question as one page. Clicks reach `Desktop.undoChangeSet`, which changes its
 * rows and tells the listener, so the page is drawn again from what the desktop says. The tests
 * then compare the visible text with the calls recorded in `undone`.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import type { UndoResult, UndoRow } from "#shared/desktop/computer-access/UndoRow.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import type { ChangeSetUndosApi } from "../../base/desktop-api/index.ts"
import { TalkHostContext, type TalkHost } from "../host/index.ts"
import { aQuestion, anAnswer, aToolCall } from "../message-parts/examples/aMessageView.tsx"
import { AnswerUndos } from "./AnswerUndos.tsx"
import { ChangeSetUndosProvider } from "./ChangeSetUndos.tsx"
import { useRewindQuestion } from "./rewind/useRewindQuestion.tsx"
import { useChangeSetUndos } from "./useChangeSetUndos.ts"

const changed: UndoResult = { type: "changed", paths: ["~/Notes/plan.md"], changedCount: 3 }
const question = aQuestion()
/**
 * "tidy" gets its button name from the description without the outer spaces; "edit" has none and
 * is called "Changes to files". No desktop here has a row for "search".
 */
const answer = anAnswer(
  [
    aToolCall({ id: "tidy", name: "bash", publicArguments: { description: " Tidy the notes " } }),
    aToolCall({ id: "edit", name: "edit" }),
    aToolCall({ id: "search" })
  ],
  { parentId: question.id, parentVersion: question.version }
)
const messages = [question, answer]

/** A desktop that undoes what it is told to, and says so. */
class Desktop implements ChangeSetUndosApi {
  /**
   * Calls in the order they were really undone; one with a preset result is not recorded.
   */
  readonly undone: string[] = []
  /**
   * Preset results by tool call; clearing the map lets the same calls succeed at the next try.
   */
  readonly results = new Map<string, UndoResult>()
  readonly #listeners = new Map<string, (rows: readonly UndoRow[] | null) => void>()
  /**
   * One list for all chats, so the chat id decides only which listener hears of it.
   */
  #rows: readonly UndoRow[]

  constructor(...toolCallIds: readonly string[]) {
    this.#rows = toolCallIds.map((toolCallId) => ({ toolCallId, state: "undoable" }))
  }

  readonly subscribeChangeSetUndos: ChangeSetUndosApi["subscribeChangeSetUndos"] = (
    chatId,
    listener
  ) => {
    this.#listeners.set(chatId, listener)
    // The chat "slow" hears nothing until `tell` is called, which leaves time to look at the page
    // before its rows are known.
    if (chatId !== "slow") listener(this.#rows)
    // The listener stays registered on purpose of the chat switch test: `tell("chat")` must still
    // reach it after the page has moved to another chat.
    return () => {}
  }

  readonly undoChangeSet: ChangeSetUndosApi["undoChangeSet"] = async (chatId, toolCallId) => {
    const result = this.results.get(toolCallId)
    // A preset result leaves the rows as they are, so the call stays undoable.
    if (result) return result
    this.undone.push(toolCallId)
    this.#rows = this.#rows.map((row) =>
      row.toolCallId === toolCallId ? { toolCallId, state: "undone" } : row
    )
    // The listener hears of the new rows before the caller gets its result.
    this.tell(chatId)
    return { type: "undone", trashedCount: 0 }
  }

  /** As another window, or this one before somebody came back to it, has begun to undo. */
  undoSlowly(chatId: string, undoneShare: number): void {
    // Only the share is added; the state stays "undoable" while the undo is under way.
    this.#rows = this.#rows.map((row) => ({ ...row, undoneShare }))
    this.tell(chatId)
  }

  tell(chatId: string): void {
    this.#listeners.get(chatId)?.(this.#rows)
  }
}

function Chat({
  desktop,
  chatId = "chat"
}: {
  readonly desktop: Desktop
  readonly chatId?: string
}) {
  // The cast lets three fields stand for a whole host. Both message lists are the same array, so
  // the question and its dialog see the same chat.
  const host = { chatId, messages, conversation: { messages } } as unknown as TalkHost
  return (
    <TalkHostContext value={host}>
      <Answer desktop={desktop} chatId={chatId} />
    </TalkHostContext>
  )
}

/**
 * A component of its own, because `useRewindQuestion` reads the host from the context that `Chat`
 * puts around it.
 */
function Answer({ desktop, chatId }: { readonly desktop: Desktop; readonly chatId: string }) {
  const undos = useChangeSetUndos(desktop, chatId)
  const { ask, question } = useRewindQuestion(undos)
  // Stays empty until the promise of `ask` is settled, so the text also proves that the question
  // was answered.
  const [said, setSaid] = useState("")
  return (
    <ChangeSetUndosProvider value={undos}>
      <AnswerUndos message={answer} />
      <button
        type="button"
        onClick={() => void ask(answer.id).then((isToRewind) => setSaid(`Rewinds: ${isToRewind}`))}
      >
        Answer again
      </button>
      <output>{said}</output>
      {question}
    </ChangeSetUndosProvider>
  )
}

/**
 * Exact names keep "Undo: Tidy the notes" and "Undo the changes" from being found by a part of
 * them.
 */
const button = (name: string) => page.getByRole("button", { name, exact: true })

it("undoes one call of an answer, and names what stands in the way of another", async () => {
  const desktop = new Desktop("tidy", "edit")
  desktop.results.set("edit", changed)
  await mount(<Chat desktop={desktop} />)
  await button("Undo: Changes to files").click()
  await expect.element(page.getByRole("alert").getByText("~/Notes/plan.md")).toBeVisible()
  await button("Undo: Tidy the notes").click()
  await expect.element(page.getByText("Undone")).toBeVisible()
  expect(desktop.undone).toEqual(["tidy"])
})

it("tells how far an undo of many files is, and begins no other", async () => {
  const desktop = new Desktop("tidy")
  await mount(<Chat desktop={desktop} />)
  await expect.element(button("Undo: Tidy the notes")).toBeEnabled()
  desktop.undoSlowly("chat", 0.41)
  await expect.element(page.getByText("41% undone")).toBeVisible()
  await expect.element(button("Undo: Tidy the notes")).toBeDisabled()
})

it("shows nothing of the chat before", async () => {
  const desktop = new Desktop("tidy")
  function Chats() {
    const [chatId, setChatId] = useState("chat")
    return (
      <>
        <Chat desktop={desktop} chatId={chatId} />
        <button type="button" onClick={() => setChatId("slow")}>
          Next chat
        </button>
      </>
    )
  }
  await mount(<Chats />)
  await expect.element(button("Undo: Tidy the notes")).toBeVisible()
  await button("Next chat").click()
  await expect.element(button("Undo: Tidy the notes")).not.toBeInTheDocument()
  // A late word from the chat before carries the id "chat", not "slow", so its rows must not show.
  desktop.tell("chat")
  await expect.element(button("Undo: Tidy the notes")).not.toBeInTheDocument()
  desktop.tell("slow")
  await expect.element(button("Undo: Tidy the notes")).toBeVisible()
})

it("puts files back before a chat goes on, the newest change first", async () => {
  const desktop = new Desktop("tidy", "edit")
  desktop.results.set("tidy", changed)
  await mount(<Chat desktop={desktop} />)
  await button("Answer again").click()
  await button("Undo the changes").click()
  // "edit" came last and is undone first; then "tidy" answers with changed files and stops the run
  // at 1 of 2.
  await expect.element(page.getByText("1 of 2 undone.")).toBeVisible()
  desktop.results.clear()
  await button("Try again").click()
  await expect.element(page.getByText("Rewinds: true")).toBeVisible()
  // The second try goes on with "tidy" alone: "edit" would be listed twice if it had begun anew.
  expect(desktop.undone).toEqual(["edit", "tidy"])
  // There is nothing left to ask about.
  await button("Answer again").click()
  await expect.element(page.getByRole("alertdialog")).not.toBeInTheDocument()
})

it.each([
  { choice: "Cancel", isToRewind: false },
  { choice: "Keep the changes", isToRewind: true }
])("leaves all files alone after $choice", async ({ choice, isToRewind }) => {
  // Both choices leave the files alone; they differ only in whether the chat goes on.
  const desktop = new Desktop("tidy")
  await mount(<Chat desktop={desktop} />)
  await button("Answer again").click()
  await button(choice).click()
  await expect.element(page.getByText(`Rewinds: ${isToRewind}`)).toBeVisible()
  expect(desktop.undone).toEqual([])
})
