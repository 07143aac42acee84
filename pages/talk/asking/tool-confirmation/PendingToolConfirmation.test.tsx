/*
 * Runs the pending confirmation in a browser page against a conversation built by hand, in which
 * each test's sendAnswers speaks for the service. Every message asks for two calls, "write" and
 * "call", and the answers to both go out together. One test drops the held answers between two
 * mounts and expects them back; the other has the service refuse and looks for the notice.
 */
import { beforeEach, expect, it } from "vitest"
import { page } from "vitest/browser"
import { aMessage } from "#shared/records/chat/fixtures/aMessage.ts"
import type { ChatMessage, ContentChunk, TaskCallbackAnswer } from "#shared/records/chat/index.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { answerForExamples } from "../../../service/account/examples/answerForExamples.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { ChatInputProvider } from "../../composer/index.ts"
import { TalkHostContext, type TalkHost } from "../../host/index.ts"
import { dropAnswers } from "./heldAnswers.ts"
import { PendingToolConfirmation } from "./PendingToolConfirmation.tsx"

beforeEach(() => void answerForExamples())

/**
 * One id serves as callback, call and task name, so ask("write") leads to the card that the tests
 * look for as "Write?".
 */
const ask = (taskCallId: string): ContentChunk => ({
  type: "task_callback",
  callbackId: taskCallId,
  callbackName: "ask_user_confirmation",
  input: { taskCallId, taskName: taskCallId },
  result: { status: "pending" }
})

/** Shows what an answer asks leave for. `sendAnswers` gives what the service says to the user's answers. */
async function open(
  message: ChatMessage,
  sendAnswers: (results: readonly TaskCallbackAnswer[]) => boolean
) {
  // Has to be changeable: a refusal swaps its messages for one without chunks, in which nothing
  // waits any more.
  const conversation = {
    messages: [message],
    refreshMessages: async () => {},
    onTaskCallbackResume: async (_: unknown, results: readonly TaskCallbackAnswer[]) => {
      const isTaken = sendAnswers(results)
      // By now another window has answered.
      if (!isTaken) conversation.messages = [{ ...message, contentChunks: [] }]
      return isTaken
    }
  }
  // Holds just the fields these tests need, hence the cast through unknown below.
  const host = { conversation, messages: [message], isGenerating: false, error: null }
  return mount(
    <ExampleAccount>
      <SivoInternalToaster />
      <SivoKeybindingProvider>
        <ChatInputProvider>
          <TalkHostContext value={host as unknown as TalkHost}>
            <PendingToolConfirmation message={message} refusal={null} isTemporary={false} />
          </TalkHostContext>
        </ChatInputProvider>
      </SivoKeybindingProvider>
    </ExampleAccount>
  )
}

const anAsking = (id: string) =>
  aMessage({ id, role: "assistant", contentChunks: [ask("write"), ask("call")] })

/** A question takes no press that came too soon for it. */
async function answer(question: string, name: string): Promise<void> {
  const card = page.getByRole("region", { name: question })
  await expect.element(card).toBeVisible()
  await expect
    .poll(async () => {
      // Looked up again in each round, since a card that has gone has no button left to press.
      if (card.query()) await card.getByRole("button", { name }).click()
      return card.query()
    })
    .toBeNull()
}

it("still knows answers and reasons when the page has died", async () => {
  // Held answers are keyed by message id, so a new id keeps those of other runs out.
  const message = anAsking(crypto.randomUUID())
  const sent: unknown[] = []
  const sendAnswers = (results: readonly TaskCallbackAnswer[]) => {
    sent.push(...results.map(({ result }) => result))
    return true
  }
  const leave = await open(message, sendAnswers)
  await answer("Write?", "Allow once")
  await page.getByRole("textbox", { name: "Why not?" }).fill("It is late")
  leave()
  // Without this the second mount could find the answers still in memory, and the test would prove
  // little. The key has to match exactly: message id, version, then the ids of the calls in their
  // order.
  dropAnswers(JSON.stringify([message.id, message.version, "write", "call"]))

  await open(message, sendAnswers)
  await expect.element(page.getByRole("region", { name: "Call?" })).toBeVisible()
  await expect.element(page.getByRole("textbox", { name: "Why not?" })).toHaveValue("It is late")
  await expect
    .poll(async () => {
      // Nothing is sent before the second answer, so an empty list means that no press has counted
      // yet. Once it is filled, Deny is left alone.
      if (sent.length === 0) await page.getByRole("button", { name: "Deny" }).click()
      return sent
    })
    .toEqual([{ confirmation: "allow" }, { confirmation: "deny", reason: "It is late" }])
})

it("says so when another window has answered before", async () => {
  // The refusal shows only after the second answer, because the first is not sent by itself.
  await open(anAsking(crypto.randomUUID()), () => false)
  await answer("Write?", "Allow once")
  await answer("Call?", "Allow once")
  await expect.element(page.getByText("Answered in another window")).toBeVisible()
})
