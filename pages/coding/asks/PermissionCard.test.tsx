/*
 * Runs the permission card in a browser, inside an example session with a pending callback, and
 * answers it by keyboard as a user would. The tests cover an answer that fails to arrive, a
 * command too long to be seen at once, and a paste whose text changes while the card is open. What
 * the session was told is read from its said list.
 */
import { createRef } from "react"
import { beforeEach, expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { PermissionRequest } from "#shared/service/code/callbacks.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import type { AnswerTaker } from "../../talk/asking/index.ts"
import {
  answerForComposer,
  ExampleSession,
  ExampleSessionPage
} from "../composer/examples/ExampleSession.tsx"
import type { SessionMessage } from "../session-records/index.ts"
import { PendingRequest } from "./PendingRequest.tsx"

beforeEach(answerForComposer)

const run = (command: string): PermissionRequest["effect"] => ({
  toolName: "bash",
  kind: "shell",
  display: { summary: "Run it" },
  detail: { command }
})

/**
 * The pending task_callback is what makes the card appear. There is one allowing option and no
 * denying one, so a refusal goes out without an option id.
 */
const askingFor = (effect: PermissionRequest["effect"]): SessionMessage => ({
  id: "answer",
  sessionId: "s",
  role: "assistant",
  turn: 1,
  status: "complete",
  contentChunks: [
    {
      type: "task_callback",
      callbackId: "c",
      callbackName: "ask_user_permission",
      input: {
        effect,
        options: [{ optionId: "once", kind: "allow_once", label: "Allow" }]
      },
      result: { status: "pending" }
    }
  ]
})

async function showAsking(effect: PermissionRequest["effect"]): Promise<ExampleSession> {
  const session = new ExampleSession({ messages: [askingFor(effect)] })
  await mount(
    <ExampleSessionPage session={session}>
      <PendingRequest taker={createRef<AnswerTaker>()} />
    </ExampleSessionPage>
  )
  return session
}

it("keeps the question and what was typed there when an answer does not arrive", async () => {
  const session = await showAsking(run("rm -r old"))
  const reason = page.getByRole("textbox", { name: "Say what to do instead" })
  await reason.fill("Keep the old ones")
  session.isAway = true
  // A press counts once the question has stood there for a moment.
  await expect
    .poll(async () => {
      // The card ignores an answer until it is armed, so a single press could come too early.
      // Pressing again until the alert shows avoids a fixed wait.
      await userEvent.keyboard("{Enter}")
      return page.getByRole("alert").query()
    })
    .toBeTruthy()
  await expect.element(reason).toHaveValue("Keep the old ones")
  await expect.element(reason).toHaveFocus()

  // The same card must be able to send again after the failure. The list then holds exactly one
  // answer, so the failed presses left nothing in it.
  session.isAway = false
  await userEvent.keyboard("{Enter}")
  await expect.poll(() => session.said).toEqual(["answered"])
})

it("reads a long command on before Enter allows it", async () => {
  // Sixty harmless lines push the last one out of the box, which is what makes reading on
  // necessary.
  const session = await showAsking(run(`${"echo all is well\n".repeat(60)}rm -rf important`))
  await expect.element(page.getByRole("region", { name: "Run this command?" })).toHaveFocus()
  const command = page.getByText(/rm -rf important/).element()
  // Stops while up to one more box height is still hidden. With 1000 px of text in a box of 200 px
  // it holds as long as scrollTop is below 600, so the loop never presses Enter where that press
  // might already allow the command.
  const hasMore = () =>
    command.scrollTop + command.clientHeight < command.scrollHeight - command.clientHeight
  while (hasMore()) {
    expect(session.said).toEqual([])
    const { scrollTop } = command
    await userEvent.keyboard("{Enter}")
    expect(command.scrollTop).toBeGreaterThan(scrollTop)
  }
  await expect
    .poll(async () => {
      await userEvent.keyboard("{Enter}")
      return session.said
    })
    .toEqual(["answered"])
})

it("shows what would be pasted into a website, also when something else is copied meanwhile", async () => {
  const readText = vi.spyOn(navigator.clipboard, "readText").mockResolvedValue("two cheeses")
  await showAsking({
    toolName: "browser.press",
    kind: "client_tool",
    display: { summary: "browser.press" },
    detail: { site: "https://shop.test", input: { key: "Control+V" } }
  })
  // client_tool is not among the known kinds, so this title comes from the texts for tools and not
  // from the card's own titles.
  const question = page.getByRole("region", { name: /^shop.test ?Paste what you have copied\?$/ })
  await expect.element(question.getByText("two cheeses")).toBeVisible()
  readText.mockResolvedValue("a password")
  // Getting the focus back is one of the events on which the copied text is read again.
  window.dispatchEvent(new Event("focus"))
  await expect.element(question.getByText("a password")).toBeVisible()
  readText.mockRestore()
})
