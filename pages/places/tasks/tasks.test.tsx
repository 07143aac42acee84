/*
 * Tests a task's page in a real browser against a service that is answered locally, and two
 * helpers without a page: the loader and the poll for a new run's chat. The page tests set the
 * answers first and then mount through openTask, which reports where the page wants to go. Each
 * looks at what is visible, at the moves, or at the calls that reached the service.
 */
import { QueryClient } from "@tanstack/react-query"
import { expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { getTaskPath } from "../../parts/schedules/index.ts"
import { answerService } from "../../service/account/examples/answerService.ts"
import { procedureUtils } from "../../service/query/index.ts"
import { aRouteContext, outcomeOf } from "../../service/routes/examples/aRouteContext.ts"
import { answerTasks } from "./examples/answerTasks.ts"
import { anExecution, aTask, taskId } from "./examples/aTask.ts"
import { ExampleTasks } from "./examples/ExampleTasks.tsx"
import { pollExecutionUntilChatCreated } from "./executions/pollExecutionUntilChatCreated.ts"
import { TaskExecutionsPage } from "./executions/TaskExecutionsPage.tsx"
import { loadTaskExecutionsPage } from "./loadTaskExecutionsPage.ts"

// An id of the wrong form must be refused before any request, hence the empty list as well as the
// outcome.
it("asks nothing for what is no task", async () => {
  const { context, asked } = aRouteContext()
  expect(await outcomeOf(() => loadTaskExecutionsPage(context, "7"))).toBe("not found")
  expect(asked).toEqual([])
})

/**
 * The pathname is separate from the task, so a test can keep the page mounted while the user is
 * already elsewhere.
 */
const openTask = (onMove = (_href: string): void => {}, pathname = getTaskPath(taskId)) =>
  mount(
    <ExampleTasks onMove={onMove} pathname={pathname}>
      <TaskExecutionsPage taskId={taskId} />
    </ExampleTasks>
  )

it("says why a run waits or failed, and leads to its chat", async () => {
  const moves: string[] = []
  answerTasks({
    tasks: [aTask()],
    executions: [
      anExecution({
        id: "3",
        status: "waiting",
        reason: { type: "connector_not_allowed", connectorName: "Tides" }
      }),
      anExecution({ id: "2", status: "failed", chatId: null, reason: { type: "not_started" } })
    ]
  })
  await openTask((href) => void moves.push(href))
  const waiting = page.getByText("It may not use Tides without asking.", { exact: false })
  await expect.element(waiting).toBeVisible()
  const failed = page.getByText("The service couldn’t begin at that time.", { exact: false })
  await expect.element(failed).toBeVisible()
  await waiting.click()
  await failed.click()
  // Both runs are clicked but only one move follows, as the failed run has no chat to lead to.
  expect(moves).toEqual(["/work/briefing"])
})

it.each([
  { who: "leads back whoever has deleted a task", pathname: getTaskPath(taskId), to: ["/tasks"] },
  { who: "leaves those alone who have gone on meanwhile", pathname: "/work/briefing", to: [] }
])("$who", async ({ pathname, to }) => {
  const moves: string[] = []
  const calls = answerTasks({ tasks: [aTask()] })
  await openTask((href) => void moves.push(href), pathname)
  await page.getByRole("button", { name: "More actions" }).click()
  await page.getByRole("menuitem", { name: "Delete" }).click()
  const question = page.getByRole("alertdialog")
  await question.getByRole("button", { name: "Delete" }).click()
  // Wait until the question is gone before looking at the moves: an empty list would also match if
  // the deletion were still going on.
  await expect.element(question).not.toBeInTheDocument()
  expect(calls.some((call) => call.startsWith("scheduledTask.delete"))).toBe(true)
  expect(moves).toEqual(to)
})

// The older choice has to outlive the component, so the page is left and mounted again between the
// two clicks.
it("keeps the connectors of a task over “all”, also when the page is new", async () => {
  const task = aTask({ connectorAutoApproval: { mode: "selected", connectorIds: ["tides"] } })
  const saved: unknown[] = []
  answerTasks({
    tasks: [task],
    onSave: ({ connectorAutoApproval }) => void saved.push(connectorAutoApproval)
  })
  const leave = await openTask()
  const all = page.getByRole("switch", { name: "Use all connectors without asking" })
  await all.click()
  await expect.element(all).toBeChecked()
  // Unmounts the page, and whatever it kept in its own state goes with it.
  leave()
  await openTask()
  await all.click()
  await expect.element(all).not.toBeChecked()
  // The first click saves "all"; the second, on the new page, saves the former selection with
  // "tides" and not an empty one.
  expect(saved).toEqual([{ mode: "all" }, task.connectorAutoApproval])
})

it.each([
  { when: "once the chat is there", answers: ["pending", "available"], asked: 2, refreshed: 1 },
  { when: "not when the service refuses", answers: ["pending"], asked: 2, refreshed: 0 }
])("reads the lists again: $when", async ({ answers, asked, refreshed }) => {
  // Comes before the poll starts, so that its waiting uses the fake clock and the test needn't
  // wait in real time.
  vi.useFakeTimers()
  // A copy, because shift empties the list while the case's own data should stay whole.
  const left = [...answers]
  const calls = answerService({
    "scheduledTask.getTriggeredExecutionStatus": () => {
      const status = left.shift()
      // With the answers used up the service fails: in the second case "pending" is followed by a
      // refusal, which makes two calls.
      if (!status) throw new Error("503")
      return { status }
    }
  })
  const invalidate = vi.fn(() => Promise.resolve())
  const utils = { queryClient: new QueryClient(), procedureUtils }
  const poll = pollExecutionUntilChatCreated({ executionId: "run", invalidate, utils })
  // Also runs the timers that are set while others run, as each round of polling may set the next.
  await vi.runAllTimersAsync()
  // The promise must resolve in both cases; a refusal that came through would fail the test here.
  await poll
  vi.useRealTimers()
  expect(calls).toHaveLength(asked)
  expect(invalidate).toHaveBeenCalledTimes(refreshed)
})
