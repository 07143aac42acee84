/*
 * Cancels a loop through its dialog, leaves the session and comes back, to see that the note about
 * it is still there. Both visits mount a whole new tree, so a note kept in the state of a
 * component would be lost between them.
 */
import { beforeEach, expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import {
  ExampleCodeAccess,
  ExampleCodeService
} from "../../../service/code-procedures/examples/ExampleCodeService.tsx"
import {
  answerForComposer,
  ExampleSession,
  ExampleSessionPage
} from "../../composer/examples/ExampleSession.tsx"
import { SessionLoopsProvider, useSessionLoopControls } from "../../loops/index.ts"
import { SessionThreadHostContext, useSessionThreadHost } from "../../session/index.ts"
import { TranscriptNotes, TranscriptNotesProvider } from "./TranscriptNotes.tsx"

beforeEach(answerForComposer)

/**
 * The same loop is opened for editing and returned by the faked deletion, so its id is the "l" in
 * the note.
 */
const loop = { id: "l", prompt: "Look", intervalSeconds: 60, cron: null, nextFireAt: null }

it("still tells of a cancelled loop when the user is back in the session", async () => {
  const service = new ExampleCodeService({
    "sessions.previewLoopSchedule": () => ({ fireTimes: [] }),
    "sessions.deleteLoop": () => ({ loop })
  })
  // Called twice with the same service but a new `ExampleSession`, as on a real return.
  const visit = () =>
    mount(
      <ExampleSessionPage session={new ExampleSession()}>
        <ExampleCodeAccess service={service}>
          <SessionLoopsProvider sessionId="s">
            <EndOfConversation />
          </SessionLoopsProvider>
        </ExampleCodeAccess>
      </ExampleSessionPage>
    )
  const note = page.getByRole("button", { name: "Canceled the loop l" })
  const leave = await visit()
  await page.getByRole("button", { name: "Change the loop" }).click()
  await page.getByRole("button", { name: "Cancel this loop" }).click()
  await expect.element(note).toBeVisible()
  // Nothing is cancelled after this, so the note seen next stems from the first visit.
  leave()
  await visit()
  await expect.element(note).toBeVisible()
})

/**
 * Stands in for the end of a thread: a button that opens the loop's dialog, and the notes without
 * any items around them.
 */
function EndOfConversation() {
  const controls = useSessionLoopControls()
  const host = useSessionThreadHost()
  // Keeps the example's host but gives it the session id that `SessionLoopsProvider` has, so that
  // loops and notes speak of the same session.
  return (
    <SessionThreadHostContext value={{ ...host, sessionId: "s" }}>
      <button type="button" onClick={() => controls?.openEdit(loop)}>
        Change the loop
      </button>
      <TranscriptNotesProvider items={[]}>
        <TranscriptNotes beforeKey={null} />
      </TranscriptNotesProvider>
    </SessionThreadHostContext>
  )
}
