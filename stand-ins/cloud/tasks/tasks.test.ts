/*
 * Checks the reckoning of schedules directly, and the runs through the scheduledTask area, which
 * is given the store and the runs. startTasks builds these around the account, chats and clock of
 * startChats, so they share one clock, which the tests move with pass(). Nobody calls follow()
 * here: a test starts the runs itself with runDue() or runSince() and then lets time pass until
 * the answer is there.
 */
import { randomUUID } from "node:crypto"
import { expect, it } from "vitest"
import { connectorProcedures } from "#shared/service/connectors.ts"
import { router } from "#shared/service/procedures.ts"
import type { NewTask } from "#shared/service/scheduledTask.ts"
import { scheduledTask } from "../areas/scheduledTask.ts"
import { connectors } from "../connectors/connectors.ts"
import { startServer } from "../connectors/fixtures/startServer.ts"
import { SignInPage } from "../connectors/SignInPage.ts"
import { startChats } from "../replies/fixtures/startChats.ts"
import { Replies } from "../replies/Replies.ts"
import { TaskRuns, type TaskRunsOptions } from "./TaskRuns.ts"
import { TaskStore } from "./TaskStore.ts"
import { findLastRun, findNextRun } from "./taskTimes.ts"

const minute = 60_000
const hour = 60 * minute
const day = 24 * hour

const at = (text: string) => Date.parse(text)
const daily = (timeZone: string) => ({ type: "recurring", cron: "30 9 * * *", timeZone }) as const

// Half past nine in Oslo is 07:30 UTC in May, and in Tokyo 00:30 UTC, so from 20:00 UTC both come
// on the next date. A zone that does not exist makes the rule unreadable, which gives null and no
// error.
it.each([
  { when: "by the task's own clock", zone: "Europe/Oslo", next: "2026-05-05T07:30:00Z" },
  { when: "elsewhere", zone: "Asia/Tokyo", next: "2026-05-05T00:30:00Z" },
  { when: "where there is no such clock", zone: "Europe/Atlantis", next: null }
])("comes $when", ({ zone, next }) => {
  expect(findNextRun(daily(zone), at("2026-05-04T20:00:00Z"))).toBe(next && at(next))
})

it("counts the very moment, and looks no further back than asked", () => {
  const due = at("2026-05-05T07:30:00Z")
  const schedule = daily("Europe/Oslo")
  // The start of the span is left out and its end is counted. So the same moment is found when it
  // is the end, and not when it is the start. Of the many runs in 40 days only the latest comes
  // back.
  expect(findLastRun(schedule, due - 1, due)).toBe(due)
  expect(findLastRun(schedule, due, due + hour)).toBeNull()
  expect(findLastRun(schedule, due - 40 * day, due - 1)).toBe(due - day)
})

const aTask = (fields: Partial<NewTask> = {}): NewTask => ({
  id: randomUUID(),
  name: "Cheese of the day",
  promptConfig: {
    version: 1,
    message: [{ type: "text", text: "Which cheese is ripe?" }],
    libraries: [],
    projectId: null
  },
  schedule: daily("UTC"),
  connectorAutoApproval: { mode: "selected", connectorIds: [] },
  ...fields
})

const openReplies: TaskRunsOptions["openReplies"] = (account, chats, clock) =>
  new Replies({ account, chats, clock })

/** Somebody's tasks, at half past nine in the morning. */
function startTasks(chats = startChats()) {
  const { account, clock } = chats
  const store = new TaskStore(account, clock.now)
  const { stops } = chats.chats
  const runs = new TaskRuns({ account, store, clock, stops, openReplies })
  const area = scheduledTask(store, runs, clock.now)
  const states = (id: string) => area.listExecutions(id).items.map(({ status }) => status)
  // A restart builds a new store and new runs, so nothing is under way in them. What they know
  // comes from storage.
  return { ...chats, area, runs, states, restart: () => startTasks(chats.restart()) }
}

it("runs once after a long pause, at its hour, and goes through each state", async () => {
  const { area, clock, restart } = startTasks()
  const { id } = area.create(aTask())
  // The clock goes from 09:30 on 4 May to 10:30 on 7 May. Half past nine has come three times
  // since, but only the last time gives a run.
  await clock.pass(3 * day + hour)
  const { area: later, runs, states } = restart()
  runs.runDue()
  expect(states(id)).toEqual(["queued"])
  // An hour is more than the minute after which a run counts as late, so it does not wait in the
  // queue and a few milliseconds are enough.
  await clock.pass(10)
  const [run] = later.listExecutions(id).items
  expect(run!.executedAt).toEqual(new Date("2026-05-07T09:30:00Z"))
  expect(run!.status).toBe("succeeded")
  // The first call has moved checkedAt past 09:30, so nothing is due now.
  runs.runDue()
  expect(states(id)).toHaveLength(1)

  // This leads to just after 09:30 on 8 May. The run is on time, waits 1500 ms in the queue, and
  // has therefore begun after 2000.
  await clock.pass(23 * hour)
  runs.runDue()
  expect(states(id)[0]).toBe("queued")
  await clock.pass(2000)
  expect(states(id)[0]).toBe("running")
  await clock.pass(minute)
  expect(states(id)).toEqual(["succeeded", "succeeded"])
})

it("is one task however often it is sent, and never one that cannot run", () => {
  const { area } = startTasks()
  const before = area.list().length
  const task = aTask()
  area.create(task)
  expect(area.create({ ...task, name: "Changed since" }).name).toBe("Changed since")
  expect(area.list()).toHaveLength(before + 1)
  // One minute before the clock of these tests starts, so no run can follow.
  const past = { type: "once", at: "2026-05-04T09:29:00Z" } as const
  expect(() => area.create(aTask({ schedule: past }))).toThrow("never comes")
  const fourFields = { ...daily("UTC"), cron: "30 9 * *" }
  expect(() => area.create(aTask({ schedule: fourFields }))).toThrow("never comes")
})

it("does not make up for what a paused task has missed", async () => {
  const { area, clock, runs, states } = startTasks()
  const { id } = area.create(aTask())
  expect(area.update({ id, isPaused: true }).status).toBe("paused")
  await clock.pass(2 * day)
  runs.runDue()
  // It is 09:30 on 6 May, and the next run must lie after that moment, hence the 7th. runDue()
  // leaves checkedAt alone while a task is paused, so the empty list below needs resuming to move
  // it on.
  expect(area.update({ id, isPaused: false }).nextRunAt).toEqual(new Date("2026-05-07T09:30:00Z"))
  runs.runDue()
  expect(states(id)).toEqual([])
})

it("stops where a connector was not allowed, though chats may use it, and goes on when it is", async () => {
  await using server = await startServer()
  const { account, area, runs, clock } = startTasks()
  // The run for 09:30 is then an hour late and skips the queue. That matters because runSince()
  // waits for the run while nobody moves the clock.
  await clock.pass(hour)
  const connecting = router(connectorProcedures(connectors(account, new SignInPage())))
  const { createConnector, connectWithoutAuth } = connecting.createCaller({})
  const { id: integrationId } = await createConnector({ server: server.url, title: "Tides" })
  await connectWithoutAuth({ integrationId })
  const tag = { type: "inline_tag", subType: "connection", label: "Tides", value: integrationId }
  const { promptConfig } = aTask()
  const message = [{ type: "text", text: "Ask " }, tag, { type: "text", text: "for high tide" }]
  const { id } = area.create(
    aTask({ promptConfig: { ...promptConfig, message: message as typeof promptConfig.message } })
  )
  const run = async () => {
    // A day back from here holds half past nine exactly once, so each call gives one run, which is
    // the newest in the list.
    await runs.runSince(clock.now() - day)
    await clock.pass(minute)
    return area.listExecutions(id).items[0]
  }
  // The tag puts the connector among the request's integrations, but the task's own list of
  // approved connectors is empty. The run stops at the question, before the server is called.
  expect(await run()).toMatchObject({
    status: "waiting",
    reason: { type: "connector_not_allowed", connectorName: "Tides" }
  })
  expect(server.calls()).toBe(0)

  area.update({
    id,
    connectorAutoApproval: { mode: "selected", connectorIds: [integrationId] }
  })
  await clock.pass(day)
  expect(await run()).toMatchObject({ status: "succeeded" })
  expect(server.calls()).toBe(1)
})
