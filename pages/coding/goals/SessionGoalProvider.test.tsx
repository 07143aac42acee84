/*
 * Runs the goal provider, bar and dialog in a real browser page against an example service, and
 * checks what reaches that service and what is given back. The open helper mounts the page and
 * returns live lists: tests push delays and failures into them, and read heard for accepted
 * changes and restored values. Since both land in one list, an expectation on heard also proves
 * that the other did not happen.
 */
import { TRPCClientError } from "@trpc/client"
import { beforeEach, expect, it } from "vitest"
import { page } from "vitest/browser"
import type { Goal } from "#shared/service/code/sessions.ts"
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
import { aSession } from "../session-records/caches/examples/aSession.ts"
import { SessionGoalBar } from "./SessionGoalBar.tsx"
import { SessionGoalProvider, useSessionGoalControls } from "./SessionGoalProvider.tsx"

beforeEach(answerForComposer)

/**
 * By default an active goal without budgets, so a start has something to replace and tests name
 * only what differs.
 */
const aGoal = (changes: Partial<Goal> = {}): Goal => ({
  goalId: "g",
  revision: "1",
  objective: "Ship it",
  status: "active",
  tokenBudget: null,
  tokensUsed: 0,
  timeUsedSeconds: 0,
  ...changes
})
/**
 * Builds the error as the client would from a response, so that the code ends up in error.data,
 * where readRefusal looks for it.
 */
const refusal = (code: string, message: string) =>
  TRPCClientError.from({ error: { code: -1, message, data: { code } } } as never)

/**
 * Each call of setGoal takes one delay and then one failure from the front of its list. An empty
 * list means no waiting or no refusal, so a test can queue them after mounting.
 */
async function open(goal: Goal | undefined) {
  const session = new ExampleSession(goal && { goal })
  const heard: unknown[] = []
  const failures: Error[] = []
  const delays: Promise<void>[] = []
  const service = new ExampleCodeService({
    "sessions.setGoal": async (change: object) => {
      await delays.shift()
      const failure = failures.shift()
      if (failure) throw failure
      // A refused call never gets here. The idempotency key is blanked because toEqual treats an
      // undefined property as absent, which spares the tests from naming it.
      heard.push({ ...change, idempotencyKey: undefined })
      return { goal: aGoal() }
    }
  })
  const leave = await mount(
    <ExampleSessionPage session={session}>
      <SivoInternalToaster />
      <ExampleCodeAccess service={service}>
        <SessionGoalProvider sessionId="s">
          <SessionGoalBar modelLabels={new Map([["steady-large-2", "Steady"]])} />
          <ReopenWorkDialog session={aSession({ id: "s" })} />
          <StartButton onRestore={() => heard.push("restored")} />
        </SessionGoalProvider>
      </ExampleCodeAccess>
    </ExampleSessionPage>
  )
  return { heard, failures, delays, session, leave }
}

const values = { objective: "Rest", tokenBudget: 1500, costBudgetUsd: null }
/**
 * Stands for a caller such as the composer: it has to be inside the provider to get controls, and
 * its restore leaves a trace in heard.
 */
const StartButton = ({ onRestore }: { readonly onRestore: () => void }) => {
  const controls = useSessionGoalControls()
  return (
    <button type="button" onClick={() => controls?.start({ values, restore: onRestore })}>
      Start
    </button>
  )
}
const button = (name: string) => page.getByRole("button", { name, exact: true })
/**
 * A locator searches anew at each use, so this one serves every dialog that the tests mount.
 */
const objective = page.getByRole("textbox", { name: "Goal" })
async function openEdit() {
  await button("What to do with the goal").click()
  await page.getByRole("menuitem", { name: "Change…" }).click()
}

it("tells what each model costs by the name that people know", async () => {
  // The first model has a label in the map that open passes; the second has none and has to appear
  // under its own id.
  const models = [
    { model: "steady-large-2", amountUsd: 2 },
    { model: "own", amountUsd: null }
  ]
  await open(aGoal({ cost: { amountUsd: 2, models } }))
  await button("What to do with the goal").click()
  const menu = page.getByRole("menu")
  await expect.element(menu.getByText("Steady", { exact: true })).toBeVisible()
  await expect.element(menu.getByText("own", { exact: true })).toBeVisible()
})

it("begins at once after a goal that is reached", async () => {
  const { heard } = await open(aGoal({ status: "complete" }))
  await button("Start").click()
  const change = { sessionId: "s", replace: true, expectedGoalId: "g", objective: "Rest" }
  // The cost budget of null is not expected in the change: toEqual would fail on a null here, but
  // not on undefined.
  await expect.poll(() => heard).toEqual([{ ...change, tokenBudget: 1500 }])
  // This query doesn't wait. It says something because the change has already arrived, which shows
  // that no question was asked first.
  expect(page.getByRole("dialog").query()).toBeNull()
})

it("asks before it replaces a goal, and gives back what nobody sends", async () => {
  const { heard } = await open(aGoal())
  await button("Start").click()
  await expect.element(page.getByText("The assistant stops working on “Ship it”.")).toBeVisible()
  await button("Cancel").click()
  await expect.poll(() => heard).toEqual(["restored"])
})

it("keeps what was entered when the service refuses a change, or somebody was faster", async () => {
  const { heard, failures, session } = await open(aGoal({ costBudgetUsd: 5 }))
  // Taken in order: the first save is refused as a bad request, the second as a conflict, and the
  // third finds the list empty and succeeds.
  failures.push(refusal("BAD_REQUEST", "No such goal, please"), refusal("CONFLICT", "Changed"))
  await openEdit()
  await objective.fill("Ship it well")
  await button("Save").click()
  await expect.element(page.getByText("No such goal, please")).toBeInTheDocument()
  await expect.element(objective).toHaveValue("Ship it well")

  // The goal moves to revision 2 while the dialog still stands on revision 1, as when somebody
  // else was faster.
  session.change({ goal: aGoal({ revision: "2" }) })
  await button("Save").click()
  await expect.element(page.getByText("The goal has changed meanwhile.")).toBeInTheDocument()
  await expect.poll(() => page.getByRole("dialog").query()).toBeNull()
  await button("Show what I wrote").click()
  await expect.element(objective).toHaveValue("Ship it well")
  // The comma is read as grouping here, so "1,5k" is 15k and arrives as 15,000, not 1,500.
  await page.getByRole("textbox", { name: "Token budget" }).fill("1,5k")
  await button("Save").click()
  // Revision 2 shows that the reopened dialog works against the changed goal, though it holds the
  // old words.
  const expected = { sessionId: "s", expectedGoalId: "g", expectedRevision: "2" }
  const change = { objective: "Ship it well", tokenBudget: 15_000, costBudgetUsd: 5 }
  await expect.poll(() => heard).toEqual([{ ...expected, ...change }])
})

it("gives words back only once the service has refused them, though the dialog was closed before", async () => {
  const { heard, failures, delays } = await open(aGoal())
  const replaceSlowly = async () => {
    // Holds back the service's answer until the dialog is closed, so that the outcome arrives with
    // no dialog left.
    const delay = Promise.withResolvers<void>()
    delays.push(delay.promise)
    await button("Start").click()
    await button("Replace").click()
    await button("Cancel").click()
    await expect.poll(() => page.getByRole("dialog").query()).toBeNull()
    // Neither a change nor "restored" may be there yet: closing the dialog during a submit decides
    // nothing.
    expect(heard).toEqual([])
    delay.resolve()
  }
  await replaceSlowly()
  // Taking the entries out leaves the list empty for the second round, where "restored" must then
  // stand alone.
  await expect.poll(() => heard.splice(0)).toMatchObject([{ objective: "Rest" }])
  failures.push(refusal("BAD_REQUEST", "No such goal, please"))
  await replaceSlowly()
  await expect.poll(() => heard).toEqual(["restored"])
})

it("opens its dialog again as it was, until it is closed", async () => {
  const tokens = page.getByRole("textbox", { name: "Token budget" })
  const first = await open(aGoal())
  await openEdit()
  await objective.fill("Ship it well")
  // No budget yet.
  await tokens.fill("1.5")
  // Unmounts the page with the dialog still open, unlike Cancel, so the entries must outlive the
  // components.
  first.leave()

  const second = await open(aGoal())
  await expect.element(page.getByRole("dialog", { name: "Change the goal" })).toBeVisible()
  await expect.element(objective).toHaveValue("Ship it well")
  await expect.element(tokens).toHaveValue("1.5")
  await button("Cancel").click()
  await expect.poll(() => page.getByRole("dialog").query()).toBeNull()
  second.leave()

  await open(aGoal())
  // Waits until the page is drawn. Without this the query below would find no dialog simply
  // because nothing was there yet.
  await expect.element(button("Start")).toBeVisible()
  expect(page.getByRole("dialog").query()).toBeNull()
})
