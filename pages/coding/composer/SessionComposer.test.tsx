/*
 * Drives the composer in a real browser page against an example session that records in `said`
 * what it was asked to do. Tests type and click as a user would, then poll that record or the
 * page, since the effects arrive asynchronously. Where a turn or the queue has to move on, the
 * test itself calls `session.change`. The last test mounts the approval control alone, with a
 * service whose first answer it can hold back.
 */
import { createRef } from "react"
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { QueueItem } from "#shared/service/code/messages.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { aLocalPlugin } from "../../places/plugins/local/examples/aLocalPlugin.ts"
import {
  ExampleCodeAccess,
  ExampleCodeService
} from "../../service/code-procedures/examples/ExampleCodeService.tsx"
import { queryClient } from "../../service/query/index.ts"
import type { UserMessageItem } from "../session/index.ts"
import {
  answerForComposer,
  ExampleSession,
  ExampleSessionPage
} from "./examples/ExampleSession.tsx"
import { SessionApprovalPolicy } from "./model-controls/ApprovalPolicyControl.tsx"
import { SessionComposer, type SessionComposerHandle } from "./SessionComposer.tsx"

beforeEach(answerForComposer)

const activeTurn = { id: "t", queueItemId: null, pendingSteerMessageIds: [] }
/**
 * Both ids are the same here, so that one short letter is enough to name a message.
 */
const waiting = (queueItemId: string, text: string): QueueItem => ({
  queueItemId,
  clientMessageId: queueItemId,
  content: [{ type: "text", text }]
})
/**
 * Locators look for their element each time they are used, so these can stand outside the tests
 * and survive a new mount.
 */
const field = page.getByRole("textbox", { name: "Message" })
const queue = page.getByRole("region", { name: "Waiting messages" })
const change = (name: string) => queue.getByRole("listitem").filter({ hasText: name })
const drop = (name: string) => change(name).getByRole("button", { name: "Drop" })

/**
 * The click matters: keyboard input goes to whatever has the focus. The returned function unmounts
 * the page, for tests that leave and come back.
 */
async function open(session: ExampleSession, sessionId = "s") {
  const close = await mount(
    <ExampleSessionPage session={session}>
      <SessionComposer sessionId={sessionId} projectId="p" />
    </ExampleSessionPage>
  )
  await expect.element(field).toBeVisible()
  await field.click()
  return close
}

it("sends, queues and steers, and stops the agent", async () => {
  const session = new ExampleSession()
  await open(session)
  await userEvent.keyboard("one{Enter}")
  await expect.poll(() => session.said).toEqual(["sent one"])
  // With a turn running, the same Enter queues instead of sending, and Control+Enter steers.
  session.change({ status: "running", activeTurn })
  await userEvent.keyboard("two{Enter}")
  await userEvent.keyboard("three{Control>}{Enter}{/Control}")
  await expect.poll(() => session.said.slice(1)).toEqual(["queued two", "steered three"])
  await page.getByRole("button", { name: /Stop/ }).click()
  await expect.poll(() => session.said.at(-1)).toBe("stopped")
})

/**
 * Options whose text does not end in "Plugin" are left out, so other entries of the menu do not
 * disturb the comparison.
 */
const offeredPlugins = () =>
  page
    .getByRole("option")
    .elements()
    .map(({ textContent }) => textContent)
    .filter((text) => text.endsWith("Plugin"))

it("offers the plugins that sessions of its project have", async () => {
  // The query client is shared by the tests of this file, so an answer cached earlier could
  // otherwise stand in for the plugins set below.
  queryClient.clear()
  const session = new ExampleSession()
  // Of the three, the second belongs to project "q" while the composer is in "p", and the third
  // collides with "harbour". That leaves the first.
  session.plugins = [
    aLocalPlugin(),
    aLocalPlugin({ name: "other", displayName: "Of another project", projectId: "q" }),
    aLocalPlugin({ name: "twin", displayName: "Collides", collidesWith: ["harbour"] })
  ]
  await open(session)
  await userEvent.keyboard("/")
  await expect.poll(offeredPlugins).toEqual([expect.stringMatching(/^Harbour/)])
})

it("changes a waiting message, and gives back what was being written", async () => {
  const items = [waiting("a", "first"), waiting("b", "second")]
  const session = new ExampleSession({ activeTurn, turnQueue: { paused: false, items } })
  // A session id of its own keeps this draft apart from what other tests typed under theirs.
  const close = await open(session, "edited")
  await userEvent.keyboard("half a thought")
  // The half-written text must give way to the message now, and return after the change is saved.
  await change("second").getByRole("button", { name: "Change" }).click()
  await expect.element(field).toHaveTextContent("second")
  await userEvent.keyboard(" of all{Enter}")
  await expect.poll(() => session.said).toEqual(["saved second of all"])
  await expect.element(field).toHaveTextContent("half a thought")

  await change("first").getByRole("button", { name: "Change" }).click()
  await expect.element(field).toHaveTextContent("first")
  // Escape throws away "firstly". The next change therefore starts from "first" again.
  await userEvent.keyboard("ly")
  await userEvent.keyboard("{Escape}")
  await expect.element(field).toHaveTextContent("half a thought")

  // Whoever leaves in the middle finds it as it was.
  await change("first").getByRole("button", { name: "Change" }).click()
  await expect.element(field).toHaveTextContent("first")
  await userEvent.keyboard("ly, this")
  // Unmounts in the middle of a change. The same session id then has to bring back both the
  // changed text and, behind it, the older draft.
  close()
  await open(session, "edited")
  await expect.element(field).toHaveTextContent("firstly, this")
  await userEvent.keyboard("{Escape}")
  await expect.element(field).toHaveTextContent("half a thought")
})

it("keeps a change after what was being written, when its message can't be sent again", async () => {
  const session = new ExampleSession()
  const handle = createRef<SessionComposerHandle>()
  // `send` stands for a failed sending, but nothing is submitted here: the test calls
  // `keepEditAsDraft` itself, as the owner of the rewind would.
  const rewind = { send: async () => false, onCancel: () => {} }
  await mount(
    <ExampleSessionPage session={session}>
      <SessionComposer ref={handle} rewind={rewind} sessionId="rewound" projectId="p" />
    </ExampleSessionPage>
  )
  await field.click()
  await userEvent.keyboard("half a thought")
  const said = { id: "a", text: "first", message: { sessionId: "rewound", contentChunks: [] } }
  // The returned record holds "half a thought". It has to be handed back below, because the
  // composer shows the message by then.
  const before = handle.current!.restoreRewoundMessage(said as unknown as UserMessageItem)
  const words = () => field.element().textContent
  await expect.poll(words).toBe("first")
  await userEvent.keyboard("ly")
  handle.current!.keepEditAsDraft(before)
  // The order is what counts, older draft first. The pattern leaves open which white space parts
  // the two.
  await expect.poll(words).toMatch(/^half a thought\s*firstly$/)
})

it("leads the focus on from a waiting message that is dropped, and from the last to the composer", async () => {
  const items = [waiting("a", "first"), waiting("b", "second")]
  const session = new ExampleSession({ activeTurn, turnQueue: { paused: false, items } })
  await open(session, "dropped")
  // Focus and Enter instead of a click, so that the focus is on the very button that is about to
  // disappear.
  drop("first").element().focus()
  await userEvent.keyboard("{Enter}")
  await expect.poll(() => session.said).toEqual(["removed"])
  // The test takes the item out of the queue itself. Only then does the focused button go, and the
  // focus has to move to the next one.
  session.change({ turnQueue: { paused: false, items: items.slice(1) } })
  await expect.element(drop("second")).toHaveFocus()
  await userEvent.keyboard("{Enter}")
  session.change({ turnQueue: { paused: false, items: [] } })
  await expect.element(field).toHaveFocus()
})

it("lets the messages go on that a stopped turn left waiting", async () => {
  const items = [waiting("a", "first"), waiting("b", "second")]
  // Paused and without an active turn: the waiting messages do not go on until the user says so.
  const session = new ExampleSession({ turnQueue: { paused: true, items } })
  await open(session, "stopped")
  await page.getByRole("button", { name: "Send all" }).click()
  await expect.poll(() => session.said).toEqual(["went on"])
})

it("does not give in the end a right that was taken back at once", async () => {
  const approvalPolicies = ["ask", "full"]
  const first = Promise.withResolvers<void>()
  // Holds one promise for the first call. The second call shifts undefined out of the empty array
  // and does not have to wait for `first`.
  const answers = [first.promise]
  let activeApprovalPolicy = "ask"
  const service = new ExampleCodeService({
    "sessionConfig.listApprovalPolicies": () => ({ activeApprovalPolicy, approvalPolicies }),
    "sessionConfig.setApprovalPolicy": async ({ approvalPolicy }: { approvalPolicy: string }) => {
      await answers.shift()
      // Set after the wait, so the call that finishes last decides. Were both under way together,
      // "ask" would be set first and "full" would overwrite it once `first` resolves.
      activeApprovalPolicy = approvalPolicy
      return { activeApprovalPolicy, approvalPolicies }
    }
  })
  await mount(
    <ExampleCodeAccess service={service}>
      <SessionApprovalPolicy sessionId="rights" hostKind="local" />
    </ExampleCodeAccess>
  )
  await chooseRight("Do everything")
  await chooseRight("Ask first")
  first.resolve()
  const setCount = () => service.asked.filter((path) => path.endsWith("setApprovalPolicy")).length
  // Both calls must have been made before the end state says anything; the second may come only
  // after the first is released.
  await expect.poll(setCount).toBe(2)
  await expect.element(page.getByRole("button", { name: /Ask first/ })).toBeVisible()
  expect(activeApprovalPolicy).toBe("ask")
})

/**
 * The pattern is bound to the start alone, so an item matches even if its accessible name goes on
 * after the label.
 */
async function chooseRight(name: string): Promise<void> {
  await page.getByRole("button", { name: /What the assistant may do/ }).click()
  await page.getByRole("menuitemradio", { name: new RegExp(`^${name}`) }).click()
}
