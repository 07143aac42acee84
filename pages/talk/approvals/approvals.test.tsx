import { useState } from "react"
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type {
  ApprovalPromptAnswer,
  HeldApprovalPrompt
} from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import { aMessage } from "#shared/records/chat/fixtures/aMessage.ts"
import type { ChatMessage, TaskCallbackAnswer } from "#shared/records/chat/index.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { SivoKeybindingProvider } from "../../base/keybindings/index.ts"
import { answerForExamples } from "../../service/account/examples/answerForExamples.ts"
import { ExampleAccount } from "../../service/account/examples/ExampleAccount.tsx"
import { ChatInputProvider } from "../composer/index.ts"
import { ChatProvider, type ChatContextValue } from "../conversation/index.ts"
import type { LocalFolderApi } from "../local-folders/index.ts"
import { ApprovalsOfMessage } from "./card/PendingApproval.tsx"
import { FollowedApprovals } from "./ChatApprovals.tsx"
import { aChange, aLine, inFolder } from "./examples/prompts.ts"
import { useApprovalPrompts } from "./prompts/useApprovalPrompts.ts"
import { ApprovalPromptHeader } from "./words/ApprovalPromptHeader.tsx"

beforeEach(() => void answerForExamples())

/** Holds the questions for all windows, as the main process does. */
function startDesktop(...names: readonly string[]) {
  let prompts: readonly HeldApprovalPrompt[] = names.map((name) =>
    aChange({ changes: [aLine({ name })] }, { promptId: crypto.randomUUID(), toolCallId: name })
  )
  const followers = new Set<(prompts: readonly HeldApprovalPrompt[]) => void>()
  const answers: ApprovalPromptAnswer[] = []
  const change = (changed: readonly string[], answeredAt: number | null): void => {
    prompts = prompts.map((prompt) =>
      changed.includes(prompt.promptId) ? { ...prompt, answeredAt } : prompt
    )
    for (const follow of followers) follow(prompts)
  }
  const api: Partial<LocalFolderApi> = {
    subscribeApprovalPrompts(follow) {
      followers.add(follow)
      follow(prompts)
      return () => void followers.delete(follow)
    },
    async answerApprovalPrompt(answer) {
      const prompt = prompts.find(({ promptId }) => promptId === answer.promptId)
      if (prompt?.answeredAt !== null) return false
      answers.push(answer)
      change([answer.promptId], answers.length)
      return true
    },
    async clearApprovalPromptAnswers(cleared) {
      change(
        cleared.map(({ promptId }) => promptId),
        null
      )
    },
    closeApprovalPrompts: async () => {}
  }
  return { api: api as LocalFolderApi, answers }
}

/** An answer that waits until these calls may go on. */
const aWaitingAnswer = (...names: readonly string[]): ChatMessage =>
  aMessage({
    id: crypto.randomUUID(),
    role: "assistant",
    contentChunks: names.flatMap((name) => [
      { type: "tool_call", id: name, name: "bash", isDone: true },
      {
        type: "task_callback",
        callbackId: name,
        callbackName: "await_desktop_approval",
        input: { toolCallId: name },
        result: { status: "pending" }
      }
    ])
  })

/** One window with the chat. Tells what reaches the service, which may not take it. */
async function openWindow(
  { api }: ReturnType<typeof startDesktop>,
  message: ChatMessage,
  isTaken: () => boolean | "unheard" = () => true
) {
  const sent: (readonly TaskCallbackAnswer[])[] = []
  const answered = [{ ...message, contentChunks: [] }]
  function Chat() {
    const [messages, setMessages] = useState([message])
    const [last] = messages
    const prompts = useApprovalPrompts(api)
    const conversation = {
      place: { chatId: "chat", draftKey: "draft" },
      messages,
      forgetUnsentAnswers() {},
      async refreshMessages() {
        if (isTaken()) setMessages(answered)
      },
      async onTaskCallbackResume(_: unknown, results: readonly TaskCallbackAnswer[]) {
        sent.push(results)
        if (isTaken() !== true) return false
        setMessages(answered)
        return true
      }
    }
    const value = { conversation, messages, chatId: "chat", isGenerating: false, unsent: null }
    return (
      <ChatProvider value={value as unknown as ChatContextValue}>
        {prompts && <FollowedApprovals api={api} chatId="chat" prompts={prompts} />}
        {last && <ApprovalsOfMessage api={api} message={last} isTemporary={false} />}
      </ChatProvider>
    )
  }
  await mount(
    <ExampleAccount>
      <SivoKeybindingProvider>
        <ChatInputProvider>
          <Chat />
        </ChatInputProvider>
      </SivoKeybindingProvider>
    </ExampleAccount>
  )
  return sent
}

const card = (name: string) => page.getByRole("region", { name })

/** A question takes no press that came too soon for it. */
async function press(name: string, answers: readonly unknown[]): Promise<void> {
  const before = answers.length
  await expect
    .poll(async () => {
      if (answers.length === before) await page.getByRole("button", { name }).first().click()
      return answers.length
    })
    .toBe(before + 1)
}

it("asks one after the other, takes Enter once for each, and goes on with all of it", async () => {
  const desktop = startDesktop("a.txt", "b.txt")
  const sent = await openWindow(desktop, aWaitingAnswer("a.txt", "b.txt"))
  await expect.element(card("Delete “a.txt” from ~/Downloads?")).toHaveFocus()
  await userEvent.keyboard("{Enter}{Enter}")
  await expect.element(card("Delete “b.txt” from ~/Downloads?")).toBeVisible()
  expect(desktop.answers).toHaveLength(1)
  expect(sent).toEqual([])
  await press("Deny", desktop.answers)
  await expect.poll(() => sent).toHaveLength(1)
  expect(sent[0]?.map(({ callbackId }) => callbackId)).toEqual(["a.txt", "b.txt"])
  expect(desktop.answers.map(({ optionId }) => optionId)).toEqual(["allow_once", "reject"])
})

it("asks again when the service has not taken the answer, and still has the words", async () => {
  const desktop = startDesktop("a.txt")
  let isOnline = false
  const sent = await openWindow(desktop, aWaitingAnswer("a.txt"), () => isOnline)
  const reason = page.getByRole("textbox", { name: "Why not?" })
  await reason.fill("I need it")
  await press("Deny", desktop.answers)
  await expect
    .element(page.getByText("Your answer did not get through. Answer again."))
    .toBeVisible()
  await expect.element(reason).toHaveValue("I need it")
  isOnline = true
  await press("Deny", desktop.answers)
  await expect.element(reason).not.toBeInTheDocument()
  expect(sent).toHaveLength(2)
  expect(desktop.answers.map(({ words }) => words)).toEqual(["I need it", "I need it"])
})

it("asks no more when the service has the answer, and only its reply got lost", async () => {
  const desktop = startDesktop("a.txt")
  const sent = await openWindow(desktop, aWaitingAnswer("a.txt"), () => "unheard")
  await press("Allow once", desktop.answers)
  await expect.poll(() => sent).toHaveLength(1)
  await expect.poll(() => card("Delete “a.txt” from ~/Downloads?").elements()).toHaveLength(0)
})

it("is one question in two windows, and one answer to the service", async () => {
  const desktop = startDesktop("a.txt")
  const message = aWaitingAnswer("a.txt")
  const first = await openWindow(desktop, message)
  const second = await openWindow(desktop, message)
  await expect.poll(() => card("Delete “a.txt” from ~/Downloads?").elements()).toHaveLength(2)
  await press("Allow once", desktop.answers)
  await expect.poll(() => card("Delete “a.txt” from ~/Downloads?").elements()).toHaveLength(0)
  await expect.poll(() => second).toHaveLength(1)
  // The service takes the same twice, and nothing else.
  expect(second).toEqual(first)
})

it("says of a thousand files what becomes of them, and where", async () => {
  const changes = [
    aLine({ count: 12, name: null, noun: "folder", innerFileCount: 340 }),
    aLine({
      action: "move",
      count: 988,
      name: null,
      place: inFolder("~/Sorted", 5),
      from: { ...inFolder("~/Desktop"), kind: "desktop" }
    })
  ]
  const { summary } = aChange({ changes, otherChanges: { count: 2 }, outsideFolderCount: 1 })
  await mount(
    <h1>
      <ApprovalPromptHeader summary={summary} />
    </h1>
  )
  const lines = Array.from(
    page.getByRole("heading").element().children,
    ({ textContent }) => textContent
  )
  expect(lines).toEqual([
    "Delete 12 folders with 340 files from ~/Downloads",
    "Move 988 files from your desktop to 5 folders in ~/Sorted",
    "Make 2 other changes",
    "This reaches 1 folder that is not added to the chat."
  ])
})
