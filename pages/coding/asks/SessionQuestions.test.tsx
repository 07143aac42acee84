/*
 * Checks that an answer to the first of two questions outlives the callback it was given for. The
 * session asks, loses its messages and asks the same again under another callback id and turn. The
 * card must then open at the second question.
 */
import { createRef } from "react"
import { beforeEach, expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import type { AnswerTaker } from "../../talk/asking/index.ts"
import {
  answerForComposer,
  ExampleSession,
  ExampleSessionPage
} from "../composer/examples/ExampleSession.tsx"
import { SessionComposer } from "../composer/index.ts"
import type { SessionMessage } from "../session-records/index.ts"
import { CodeSessionActionsContext } from "../session/index.ts"
import { PendingRequest } from "./PendingRequest.tsx"

beforeEach(answerForComposer)

/**
 * The questions are the same for any id and turn, so the second request differs from the first
 * just in who asks, not in what.
 */
const asking = (callbackId: string, turn: number): SessionMessage => ({
  id: `answer ${turn}`,
  sessionId: "s",
  role: "assistant",
  turn,
  status: "complete",
  contentChunks: [
    {
      type: "task_callback",
      callbackId,
      callbackName: "ask_user_question",
      input: {
        questions: [
          { question: "Which database?", options: ["SQLite", "PostgreSQL"] },
          { question: "What for?", options: ["Accounts", "Documents"] }
        ]
      },
      result: { status: "pending" }
    }
  ]
})

it("keeps half the answers for an agent that was cut off and asks anew", async () => {
  const session = new ExampleSession({ messages: [asking("before", 1)] })
  const taker = createRef<AnswerTaker>()
  await mount(
    <ExampleSessionPage session={session}>
      <CodeSessionActionsContext value={session.actions}>
        <PendingRequest taker={taker} />
        <SessionComposer sessionId="s" projectId="p" taker={taker} />
      </CodeSessionActionsContext>
    </ExampleSessionPage>
  )
  await expect.element(page.getByRole("region", { name: "Which database?" })).toBeVisible()
  const next = page.getByRole("region", { name: "What for?" })
  // A press counts once the question has stood there for a moment.
  await expect
    .poll(() => {
      const option = page.getByRole("button", { name: /SQLite/ }).query()
      // The option leaves the page once its click has counted, so a later round of the poll may
      // find nothing to click.
      if (option instanceof HTMLElement) option.click()
      return next.query()
    })
    .toBeTruthy()
  // Without messages there is no pending callback, so the card has to go before the new request
  // arrives.
  session.change({ messages: [] })
  await expect.element(next).not.toBeInTheDocument()
  session.change({ messages: [asking("after", 2)] })
  // Seeing the second question at once, with no further click, shows that "SQLite" was kept.
  await expect.element(next).toBeVisible()
})
