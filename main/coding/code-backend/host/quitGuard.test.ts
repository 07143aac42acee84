/*
 * Puts the quit guard through quitting the app, leaving an account and ending the computer's
 * session, with each outside effect replaced by a function that may note itself in a log. The
 * tests compare that log as a whole, so they prove the order of steps and also that nothing else
 * happened. What the guard's handlers return matters as much: true from the quit handler means
 * that it has taken the quit over and will quit later by itself, if at all.
 */
import { expect, it, onTestFinished, vi } from "vitest"
import { QuitGuard, stopOutcomes, type QuitGuardOptions } from "./QuitGuard.ts"

type Read = Awaited<ReturnType<QuitGuardOptions["readLocalCodeTurnsInFlight"]>>

/**
 * One running task, the least that makes the guard ask.
 */
const running: Read = {
  status: "listed",
  sessions: [{ sessionId: "s", title: "Tidy up", state: "running" }],
  unanswered: []
}

/**
 * By default a task runs, the setting is to ask, and the user chooses to stop. A test passes only
 * what differs. A replaced function no longer writes its entry, so a log without "ask" doesn't
 * prove that nobody was asked.
 */
function aGuard(options: Partial<QuitGuardOptions> = {}) {
  const log: string[] = []
  const note = (what: string) => (): void => void log.push(what)
  const guard = new QuitGuard({
    isLocalCodeBackendRunning: () => true,
    readLocalCodeTurnsInFlight: async () => running,
    interruptLocalTurnsInFlight: async () => {
      log.push("stop")
      return { status: "listed", sessions: [{ sessionId: "s", outcome: "interrupted" }] }
    },
    listLeftPrograms: () => [],
    listRunningCommands: () => [],
    getCodeQuitRunningTasks: () => "ask",
    askAboutRunningTasks: async () => {
      log.push("ask")
      return "stop"
    },
    cancelPendingRestart: note("no restart"),
    quit: note("quit"),
    appState: {
      isQuitting: () => false,
      isSessionEnding: () => false,
      markSessionEnding: note("session ends")
    },
    report: () => {},
    ...options
  })
  // Each call makes a new event, as if somebody had quit once more, and gives back whether the
  // guard took it.
  const quit = () => {
    const event = { defaultPrevented: false, preventDefault: () => {} }
    return guard.handleQuitWhileLocalCodeStreaming(event)
  }
  return { guard, quit, log }
}

// The log has the steps in order. When the user stays, a pending restart is called off too, as
// otherwise the app would still restart. A runtime that can't be read must not keep the app open,
// so that case ends in "quit".
it.each<{ when: string; options: Partial<QuitGuardOptions>; isTaken: boolean; log: string[] }>([
  { when: "a task runs", options: {}, isTaken: true, log: ["ask", "stop", "quit"] },
  {
    when: "the user stays",
    options: { askAboutRunningTasks: async () => "cancel" },
    isTaken: true,
    log: ["no restart"]
  },
  {
    when: "the task may go on later",
    options: { askAboutRunningTasks: async () => "leave" },
    isTaken: true,
    log: ["quit"]
  },
  {
    when: "tasks are always stopped",
    options: { getCodeQuitRunningTasks: () => "stop" },
    isTaken: true,
    log: ["stop", "quit"]
  },
  {
    when: "tasks always go on later",
    options: { getCodeQuitRunningTasks: () => "resume" },
    isTaken: false,
    log: []
  },
  {
    when: "nothing runs",
    options: { readLocalCodeTurnsInFlight: async () => undefined },
    isTaken: true,
    log: ["quit"]
  },
  {
    when: "the runtime fails",
    options: { readLocalCodeTurnsInFlight: () => Promise.reject(new Error("Gone")) },
    isTaken: true,
    log: ["quit"]
  },
  {
    when: "there is no runtime",
    options: { isLocalCodeBackendRunning: () => false },
    isTaken: false,
    log: []
  }
])("quits rightly when $when", async ({ options, isTaken, log }) => {
  const host = aGuard(options)
  expect(host.quit()).toBe(isTaken)
  // A quit that was taken goes on after the handler has returned, so its last entry is awaited.
  // Where no quit is expected there is nothing to wait for; one round of the event loop gives a
  // wrong entry the chance to show.
  if (isTaken && log.includes("quit")) await vi.waitFor(() => expect(host.log).toContain("quit"))
  else await new Promise(setImmediate)
  expect(host.log).toEqual(log)
  // The guard's own quit comes back as a new quit event. It has to pass now, or the app could
  // never close.
  if (log.includes("quit")) expect(host.quit()).toBe(false)
})

// Here the answer is whether the user may leave the account. No row has "quit" or "no restart",
// since the app stays open. Going on later needs no question, unless a program such as a server is
// left that can't be resumed; then the guard asks although the setting is "resume".
it.each<{ when: string; options: Partial<QuitGuardOptions>; leaves: boolean; log: string[] }>([
  { when: "stops its tasks", options: {}, leaves: true, log: ["ask", "stop"] },
  {
    when: "stays",
    options: { askAboutRunningTasks: async () => "cancel" },
    leaves: false,
    log: []
  },
  {
    when: "always lets tasks go on later",
    options: { getCodeQuitRunningTasks: () => "resume" },
    leaves: true,
    log: []
  },
  {
    when: "does so, but has a server, which can't",
    options: { getCodeQuitRunningTasks: () => "resume", listLeftPrograms: () => ["npm run dev"] },
    leaves: true,
    log: ["ask"]
  },
  {
    when: "always stops tasks",
    options: { getCodeQuitRunningTasks: () => "stop" },
    leaves: true,
    log: ["stop"]
  }
])("settles the tasks of an account whose user $when", async ({ options, leaves, log }) => {
  const host = aGuard(options)
  expect(await host.guard.settleTasks("organization")).toBe(leaves)
  expect(host.log).toEqual(log)
  // The app itself has not been left.
  expect(host.quit()).toBe(options.getCodeQuitRunningTasks?.() !== "resume")
})

/**
 * Stands for an answer that doesn't come, from the runtime or from the user.
 */
const never = () => new Promise<never>(() => {})

it("quits though the runtime never answers, and asks once however often somebody quits", async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const host = aGuard({ interruptLocalTurnsInFlight: never })
  // All three come before anything is awaited, so the second and third meet a question that is
  // still open. They are held back too, but the log below has a single "ask".
  expect([host.quit(), host.quit(), host.quit()]).toEqual([true, true, true])
  // Fake time passes the guard's limit for stopping tasks. "stop" is missing from the log because
  // the replaced function doesn't write it.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(host.log).toEqual(["ask", "quit"])
})

it("lets the user log off while it asks, also when a meeting had to be saved first", async () => {
  // Both answers of the app's state hang on this flag, so the test can switch from an ordinary
  // quit to the end of the session midway.
  let isSessionEnding = false
  const { guard, quit } = aGuard({
    askAboutRunningTasks: never,
    appState: {
      isQuitting: () => isSessionEnding,
      isSessionEnding: () => isSessionEnding,
      markSessionEnding: () => {}
    }
  })
  quit()
  // Lets the guard get as far as its question, which stays open for the rest of the test.
  await new Promise(setImmediate)
  const event = { defaultPrevented: false, preventDefault: vi.fn() }
  // False, with the event untouched, means that the log off isn't held up.
  expect(guard.handleSessionEndWhileLocalCodeStreaming(event)).toBe(false)
  expect(event.preventDefault).not.toHaveBeenCalled()
  isSessionEnding = true
  // The same open question would hold back an ordinary quit; once the session ends, it no longer
  // does.
  expect(quit()).toBe(false)
})

it("counts what became of the turns", () => {
  const sessions = [
    { sessionId: "a", outcome: "interrupted" as const, holder: "server" },
    { sessionId: "b", outcome: "failed" as const, holder: "server" }
  ]
  // An interrupted turn still counts as left: of two turns one was interrupted and one failed, so
  // none is still running, yet `left_turn_count` is 2.
  expect(stopOutcomes({ status: "listed", sessions })).toMatchObject({
    turn_count: 2,
    left_turn_count: 2,
    interrupted_count: 1,
    failed_count: 1,
    still_running_count: 0
  })
  expect(stopOutcomes(undefined)).toMatchObject({ turn_count: 0 })
})
