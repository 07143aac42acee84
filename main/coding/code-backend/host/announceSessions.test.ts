/*
 * Checks which bubbles a run of updates brings for two sessions that work for goals. The updates
 * are built from stored state and reach announceSessions as its local notifications, while the
 * cloud's stream stays silent. A fake Notifier collects the titles, and the test waits until they
 * match the expected list.
 */
import { Effect, Stream } from "effect"
import { setImmediate } from "node:timers/promises"
import { expect, it, vi } from "vitest"
import type { AppServerGoal } from "#shared/desktop/agent-runtime/sessions.ts"
import type { Notification } from "#shared/service/code/notifications.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { NotificationsHost, Notifier } from "../../../desktop/notifications/index.ts"
import { Navigation } from "../../../desktop/shell/index.ts"
import { aState } from "../../agent-runtime/fixtures/aState.ts"
import { sessionFromStoredSession } from "../../agent-runtime/index.ts"
import { announceSessions } from "./announceSessions.ts"

const withGoal = (id: string, isWorking: boolean, status: AppServerGoal["status"]): CodeSession => {
  const goal: AppServerGoal = {
    goalId: id,
    revision: "1",
    objective: "All tests pass",
    tokenBudget: null,
    costBudgetUsd: null,
    status,
    tokensUsed: 0,
    timeUsedSeconds: 0,
    endedByAgent: false
  }
  const work = isWorking
    ? { type: "running" as const, activeTurnId: "t" }
    : { type: "idle" as const }
  // The id doubles as the title, so the collected titles tell which session was announced.
  const { session } = aState({ session: { id, title: id, status: work, goal } })
  return sessionFromStoredSession(session, { id, projectId: "harbour" })
}

it("tells once that work for a goal has ended, in a turn or between two", async () => {
  // Both fall idle while their goal is still active, which must bring no bubble: one for "reached"
  // would come ahead of "out of budget" in the result. A bubble for the repeated "paused" step
  // would add a second "out of budget".
  const steps = [
    withGoal("reached", true, "active"),
    withGoal("out of budget", true, "active"),
    withGoal("reached", false, "active"),
    withGoal("out of budget", false, "active"),
    withGoal("out of budget", false, "paused"),
    withGoal("out of budget", false, "paused"),
    withGoal("reached", true, "complete"),
    withGoal("reached", false, "complete")
  ]
  async function* happen(): AsyncGenerator<Notification> {
    // The mode is "none" until a forked fiber has read modeChanges, so the first update waits for
    // a turn of the event loop.
    await setImmediate()
    for (const data of steps) yield { id: "", timestamp: 0, type: "session_updated", data }
  }
  const shown: string[] = []
  // announceSessions returns once its fibers are forked, so the wait for the titles has to stay
  // inside Effect.scoped, whose end interrupts them.
  const announced = announceSessions(
    Stream.fromAsyncIterable(happen(), String).pipe(Stream.orDie),
    Stream.never,
    () => false
  ).pipe(
    Effect.andThen(
      Effect.promise(() => vi.waitFor(() => expect(shown).toEqual(["out of budget", "reached"])))
    ),
    Effect.scoped,
    Effect.provideService(Navigation, { navigateToPath: () => Effect.void } as never),
    Effect.provideService(NotificationsHost, {
      isMainWindowFocused: () => false,
      modeChanges: Stream.succeed("all")
    } as never),
    Effect.provideService(Notifier, {
      show: ({ title }) => Effect.sync(() => shown.push(title) > 0)
    })
  )
  await Effect.runPromise(announced)
})
