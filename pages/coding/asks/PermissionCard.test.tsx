import { createRef } from "react"
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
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

const asking: SessionMessage = {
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
        effect: {
          toolName: "bash",
          kind: "shell",
          display: { summary: "Run it" },
          detail: { command: "rm -r old" }
        },
        options: [{ optionId: "once", kind: "allow_once", label: "Allow" }]
      },
      result: { status: "pending" }
    }
  ]
}

it("keeps the question and what was typed there when an answer does not arrive", async () => {
  const session = new ExampleSession({ messages: [asking] })
  await mount(
    <ExampleSessionPage session={session}>
      <PendingRequest taker={createRef<AnswerTaker>()} />
    </ExampleSessionPage>
  )
  const reason = page.getByRole("textbox", { name: "Say what to do instead" })
  await reason.fill("Keep the old ones")
  session.isAway = true
  // A press counts once the question has stood there for a moment.
  await expect
    .poll(async () => {
      await userEvent.keyboard("{Enter}")
      return page.getByRole("alert").query()
    })
    .toBeTruthy()
  await expect.element(reason).toHaveValue("Keep the old ones")
  await expect.element(reason).toHaveFocus()

  session.isAway = false
  await userEvent.keyboard("{Enter}")
  await expect.poll(() => session.said).toEqual(["answered"])
})
