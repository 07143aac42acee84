/*
 * Draws the error card in a real browser page, inside a chat context made by hand, and checks what
 * its buttons do and what it says. The actions of that chat write to one list and telemetry writes
 * to another, so a test clicks first and then compares both lists. The cases cover a question that
 * got lost, an answer that failed and a limit with a waiting time.
 */
import { QueryClientProvider } from "@tanstack/react-query"
import { Suspense } from "react"
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { installTelemetrySink } from "../../../base/telemetry/index.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { queryClient } from "../../../service/query/index.ts"
import { ChatProvider, type ChatContextValue, ChatRequestError } from "../../conversation/index.ts"
import { anAnswer, aQuestion } from "../../message-parts/examples/aMessageView.tsx"
import { MessageErrorCard } from "./MessageErrorCard.tsx"

/** The card below these messages. Gives what was done and told. */
async function showCard(messages: readonly ChatMessage[], error: ChatRequestError | null) {
  // The null app name is an answer too: without one for settings.get, whatever asks for the
  // settings would have nothing to go on.
  answerService({ "settings.get": () => ({ appName: { value: null } }) })
  const done: unknown[] = []
  const told: unknown[] = []
  // As the last one, or it hears what the tests before it have told.
  installTelemetrySink({ report() {}, track: (...event) => told.push(event) }, { isLast: true })
  // Holds just the fields named here, and the cast below hides that from the type check. A card
  // that starts to read another field gets undefined until it is added here.
  const chat = {
    chatId: "chat",
    messages,
    error,
    isGenerating: false,
    isReadOnly: false,
    conversation: {
      tryAgain: async () => done.push("send again"),
      rewrite: ({ id }: ChatMessage) => done.push(`answer again: ${id}`)
    },
    setEditMessageId: (id: string) => done.push(`edit: ${id}`)
  }
  await mount(
    <QueryClientProvider client={queryClient}>
      <Suspense>
        <ChatProvider value={chat as unknown as ChatContextValue}>
          <MessageErrorCard />
        </ChatProvider>
      </Suspense>
    </QueryClientProvider>
  )
  // These are the very arrays that the callbacks push to, so they go on filling after the return
  // and can be read after the clicks.
  return { done, told }
}

const question = aQuestion({ id: "question" })

it("sends a question again, or lets the user edit it", async () => {
  // The category comes back as the reason in the telemetry below.
  const lost = new ChatRequestError({ category: "network", phase: "request" })
  const { done, told } = await showCard([question], lost)
  await page.getByRole("button", { name: "Try again" }).click()
  await page.getByRole("button", { name: "Edit the message" }).click()
  // Compares the whole list, so a second call or another order fails as well.
  expect(done).toEqual(["send again", "edit: question"])
  expect(told).toEqual([
    ["answer.retried", { chat_id: "chat", reason: "network" }],
    ["answer.edit_after_error.started", { chat_id: "chat" }]
  ])
})

it("asks again for an answer that had failed", async () => {
  const failed = anAnswer([], { id: "answer", model: "large", generationStatus: "error" })
  // No request error is given here, so the card has to find the failure in the generationStatus of
  // the answer.
  const { done, told } = await showCard([question, failed], null)
  await page.getByRole("button", { name: "Try again" }).click()
  expect(done).toEqual(["answer again: answer"])
  const answer = { answer_id: "answer", answer_version: 1, model: "large" }
  expect(told).toEqual([
    ["answer.retried", { chat_id: "chat", ...answer, reason: "server_error_500" }]
  ])
})

// 90 s are 1.5 minutes and are told as 2; half a second is told as now and not as a number of
// minutes.
it.each([
  { retryAfterSeconds: 90, says: "You can go on in 2 minutes." },
  { retryAfterSeconds: 0.5, says: "You can go on now." }
])("says of a limit of $retryAfterSeconds s: $says", async ({ retryAfterSeconds, says }) => {
  const error = new ChatRequestError({ category: "rate_limit", httpCode: 429, retryAfterSeconds })
  await showCard([question], error)
  await expect.element(page.getByText(says, { exact: false })).toBeVisible()
})
