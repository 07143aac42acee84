/*
 * Tests starting and cancelling a run through the provider, and what a start refreshes when there
 * is no message to write to. A fake service records each call as text, so the tests compare what
 * was sent as well as how often. The first test also reads the message cache, where the started
 * run has to appear on its answer. The second one uses the interaction hook directly, without the
 * provider.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { aMessage } from "#shared/records/chat/fixtures/aMessage.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { getChatMessagesCache } from "../../chat-data/index.ts"
import { ActiveWorkflowProvider } from "./ActiveWorkflowProvider.tsx"
import { useActiveChatInputWorkflowInteraction } from "./useActiveChatInputWorkflowInteraction.ts"
import { useWorkflowRun } from "./WorkflowRunContext.ts"

const message = aMessage({ chatId: "chat", id: "answer", role: "assistant" })
const assistantMessageKey = { chatId: "chat", id: "answer", version: message.version }
const hosted = { workflowVersionId: "w", assistantMessageKey }
const workflowExecution = { executionId: "run", workflowVersionId: "w" }
const answers = {
  "workflow.start": () => ({ workflowExecution }),
  "workflow.cancel": () => {},
  "message.all": () => ({ items: [message] })
}

function Buttons() {
  const { start, cancel } = useWorkflowRun()
  // One press starts twice in the same handler, before React can render again, so the two calls
  // have to share one request.
  return (
    <>
      <button type="button" onClick={() => void Promise.all([start({}), start({})])}>
        Start
      </button>
      <button type="button" onClick={() => void cancel()}>
        Stop
      </button>
    </>
  )
}

// Two calls mean one start and one cancel, although start was called twice. Without an answer to
// host the run, neither button reaches the service.
it.each([
  { when: "an answer", host: message, asked: 2 },
  { when: "no answer", host: null, asked: 0 }
])("starts once, notes the run, and stops it: $when", async ({ host, asked: count }) => {
  const asked = answerService(answers)
  // The answer must be in the cache beforehand, because the run is noted on that very message.
  getChatMessagesCache().setNewest({ chatId: "chat" }, { items: [message] })
  await mount(
    <ActiveWorkflowProvider
      chatId="chat"
      workflowVersionId="w"
      lastAssistantMessage={host}
      workflowToolCall={null}
      executionId={null}
      isReadOnly={false}
    >
      <Buttons />
    </ActiveWorkflowProvider>
  )
  await page.getByRole("button", { name: "Start" }).click()
  await page.getByRole("button", { name: "Stop" }).click()
  // The provider was given no tool call, so cancelling asks to skip the update of one.
  const cancel = { ...hosted, skipMessageToolCallUpdateOnCompletion: true }
  // These are compared as text, so the order of the keys matters as well as their values.
  const expected = [
    `workflow.start ${JSON.stringify({ ...hosted, input: {} })}`,
    `workflow.cancel ${JSON.stringify(cancel)}`
  ]
  // With a count of 0 the slice is empty, so the same line also proves that nothing was sent.
  expect(asked).toEqual(expected.slice(0, count))
  const [known] = getChatMessagesCache().getData({ chatId: "chat" })?.items ?? []
  expect(known?.workflowExecution).toEqual(host ? workflowExecution : undefined)
})

it.each([true, false])("reads again what it can't write to: only one chat %s", async (isScoped) => {
  const asked = answerService(answers)
  const otherChat = procedureUtils.message.all.queryKey({ chatId: "other" })
  // Data for a second chat shows how far the refresh reaches: a scoped start leaves it alone, an
  // unscoped one marks it as invalidated.
  queryClient.setQueryData(otherChat, { items: [] })
  function Start() {
    const options = { hasScopedStartRefresh: isScoped }
    // The null host means there is no message to note the run on.
    const { start } = useActiveChatInputWorkflowInteraction(null, options)
    return (
      <button type="button" onClick={() => void start({ ...hosted, input: {} })}>
        Start
      </button>
    )
  }
  await mount(<Start />)
  await page.getByRole("button", { name: "Start" }).click()
  await expect
    .poll(() => queryClient.getQueryState(otherChat)?.isInvalidated === !isScoped)
    .toBe(true)
  // Nothing observes the other chat's query, so invalidating it marks it without fetching. A call
  // to message.all is therefore expected in the scoped case alone.
  await expect.poll(() => asked.some((call) => call.startsWith("message.all"))).toBe(isScoped)
})
