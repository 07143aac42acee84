/*
 * Mounts the provider in a browser page and drives it as a user would, against an example service.
 * The tests cover what the menu offers for an archived session, a save that is refused after its
 * dialog was closed, and a dialog that comes back after the page was left. The last two follow the
 * typed text from the form through the provider and back into a dialog.
 */
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../base/design-system/index.ts"
import {
  ExampleCodeAccess,
  ExampleCodeService
} from "../../service/code-procedures/examples/ExampleCodeService.tsx"
import {
  answerForComposer,
  ExampleSession,
  ExampleSessionPage
} from "../composer/examples/ExampleSession.tsx"
import { ReopenWorkDialog } from "../composer/index.ts"
import { useLoopMenu } from "../docks/index.ts"
import { aSession } from "../session-records/caches/examples/aSession.ts"
import { SessionLoopsProvider, useSessionLoopControls } from "./SessionLoopsProvider.tsx"

beforeEach(answerForComposer)

const button = (name: string) => page.getByRole("button", { name, exact: true })
const prompt = page.getByRole("textbox", { name: "Prompt" })

/**
 * Opens a new loop from inside the provider and passes on what onClose reports.
 */
function LoopButton({ onClose }: { readonly onClose: (isCreated: boolean) => void }) {
  const controls = useSessionLoopControls()
  return (
    <button type="button" onClick={() => controls?.openNew({ prompt: "Any news?", onClose })}>
      Loop
    </button>
  )
}

/**
 * Its 60 seconds stand in the form as 1 minute, so an amount typed over it is in minutes.
 */
const aLoop = { id: "l", prompt: "Look", intervalSeconds: 60, cron: null, nextFireAt: null }

/**
 * Sums up the menu in one sentence that a test can look for. nextFireAt is 0 instead of null, so
 * that the loop has a time to announce.
 */
function LoopMenu({ isArchived }: { readonly isArchived: boolean }) {
  const loop = { ...aLoop, nextFireAt: 0 }
  const { items, headerAction } = useLoopMenu(aSession({ isArchived, loops: [loop] }))
  // Both the header action and an item that can be selected are needed.
  const canChange = headerAction !== undefined && items.some(({ onSelect }) => onSelect)
  return (
    <p>
      {canChange ? "Loops to change" : "Loops to read"}
      {items.some(({ detail }) => detail) && " that run"}
    </p>
  )
}

it.each([
  { isArchived: false, says: "Loops to change that run" },
  { isArchived: true, says: "Loops to read" }
])(
  "neither opens nor announces a loop of an archived session: $says",
  async ({ isArchived, says }) => {
    await mount(
      <ExampleSessionPage session={new ExampleSession()}>
        <SessionLoopsProvider sessionId="s">
          <LoopMenu isArchived={isArchived} />
        </SessionLoopsProvider>
      </ExampleSessionPage>
    )
    // The exact match matters for the archived case: "Loops to read that run" would contain the
    // expected words and must not pass.
    await expect.element(page.getByText(says, { exact: true })).toBeVisible()
  }
)

it("keeps what was written in a dialog that was closed before the service refused", async () => {
  // Takes both the prompts that the service accepted and the answers of onClose, so their order
  // can be checked too.
  const heard: unknown[] = []
  // Holds the service's answer back until the test settles it. The handler reads this variable at
  // each call, which lets the second save wait for a new promise.
  let answer = Promise.withResolvers<void>()
  const service = new ExampleCodeService({
    "sessions.previewLoopSchedule": () => ({ fireTimes: [] }),
    "sessions.createLoop": async ({ prompt: words }: { readonly prompt: string }) => {
      // A rejection throws here, so a refused prompt is not added to heard.
      await answer.promise
      heard.push(words)
      return { loop: { id: "l", prompt: words, intervalSeconds: 60, cron: null, nextFireAt: null } }
    }
  })
  await mount(
    <ExampleSessionPage session={new ExampleSession()}>
      <SivoInternalToaster />
      <ExampleCodeAccess service={service}>
        <SessionLoopsProvider sessionId="s">
          <LoopButton onClose={(isCreated) => heard.push(isCreated)} />
        </SessionLoopsProvider>
      </ExampleCodeAccess>
    </ExampleSessionPage>
  )
  const saveAndClose = async () => {
    await button("Begin").click()
    await userEvent.keyboard("{Escape}")
    await expect.poll(() => page.getByRole("dialog").query()).toBeNull()
    // Closing during a save must not call onClose yet, as nobody knows then whether there will be
    // a loop.
    expect(heard).toEqual([])
  }
  await button("Loop").click()
  await prompt.fill("Any news by mail?")
  await page.getByRole("textbox", { name: "Every" }).fill("25")
  await saveAndClose()
  answer.reject(new Error("Away"))
  // Each try of the poll empties the list, which is harmless while it is empty and leaves it clear
  // for the second save.
  await expect.poll(() => heard.splice(0)).toEqual([false])

  // The button stands in the failure toast and opens a dialog with the text as it was typed.
  await button("Show what I wrote").click()
  await expect.element(prompt).toHaveValue("Any news by mail?")
  await expect.element(page.getByRole("textbox", { name: "Every" })).toHaveValue("25")
  // Has to come before the next save, since the first promise is already rejected.
  answer = Promise.withResolvers()
  await saveAndClose()
  answer.resolve()
  // The service's own entry comes first; true follows only when its answer has reached the
  // provider.
  await expect.poll(() => heard).toEqual(["Any news by mail?", true])
})

it.each([
  { what: "a new loop", loops: [], begun: undefined },
  { what: "a loop that was there", loops: [aLoop], begun: "l" }
])("opens the dialog of $what again with all that stood in it", async ({ loops, begun }) => {
  const sent: unknown[] = []
  // Serves both procedures. Creating sends no loopId, so the recorded undefined or "l" tells which
  // of the two was called.
  const save = ({ prompt: words, loopId, intervalSeconds }: Readonly<Record<string, unknown>>) => {
    sent.push([words, loopId, intervalSeconds])
    return { loop: { ...aLoop, prompt: String(words) } }
  }
  const service = new ExampleCodeService({
    "sessions.previewLoopSchedule": () => ({ fireTimes: [] }),
    "sessions.createLoop": save,
    "sessions.updateLoop": save
  })
  function Opener() {
    const controls = useSessionLoopControls()
    const open = () =>
      begun ? controls?.openEdit(aLoop) : controls?.openNew({ prompt: "Any news?" })
    return (
      <button type="button" onClick={open}>
        Loop
      </button>
    )
  }
  // Each visit mounts a new tree, so text that returns cannot come from React state. The session
  // carries the loops, among them the one being edited.
  const visit = () =>
    mount(
      <ExampleSessionPage session={new ExampleSession()}>
        <ExampleCodeAccess service={service}>
          <SessionLoopsProvider sessionId="s">
            <Opener />
            <ReopenWorkDialog session={aSession({ id: "s", loops })} />
          </SessionLoopsProvider>
        </ExampleCodeAccess>
      </ExampleSessionPage>
    )
  let leave = await visit()
  await button("Loop").click()
  await prompt.fill("Any news by mail?")
  await page.getByRole("textbox", { name: "Every" }).fill("25")
  // Leaves with the dialog open. That neither saves nor dismisses it, so the entry is kept.
  leave()

  leave = await visit()
  // Nobody has clicked "Loop" in this visit; the dialog opened by itself.
  await expect.element(prompt).toHaveValue("Any news by mail?")
  await button(begun ? "Save" : "Begin").click()
  // 25 minutes are 1500 seconds.
  await expect.poll(() => sent).toEqual([["Any news by mail?", begun, 1500]])
  // The provider forgets the entry before it closes the dialog, so after this wait the last visit
  // has nothing to bring back.
  await expect.poll(() => page.getByRole("dialog").query()).toBeNull()
  leave()

  await visit()
  // Waits for the page to stand first; otherwise a missing dialog could just mean that nothing was
  // rendered yet.
  await expect.element(button("Loop")).toBeVisible()
  expect(page.getByRole("dialog").query()).toBeNull()
})
