/*
 * Checks the plain functions behind the faces and rows of bots: counts and summaries, the status
 * of threads, links to pull requests, the choice of a face and its timing, and the plane of
 * shapes. Time is passed in as a number instead of read from a clock, so each case is exact. Small
 * builders fill in only the fields that a case needs and cast the rest.
 */
import { describe, expect, it } from "vitest"
import type { BotSchedule, BotTrigger } from "#shared/records/bots/BotState.ts"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { aBotState, aThread } from "./examples/botState.ts"
import { moveSelection, SHAPES, TILE_SIZE } from "./looks/picker/shapePlane.ts"
import { waitsLine } from "./rows/rowLines.ts"
import type { OskaRowCopy } from "./rows/useOskaRowCopy.ts"
import { activeChonkState, ASLEEP_AFTER_MS } from "./states/chonkState.ts"
import { chonkStateOfBot } from "./states/chonkStateOfBot.ts"
import { CHONK_DONE_MS, CHONK_MIN_HOLD_MS, nextChonkFace } from "./states/nextChonkFace.ts"
import { codeThreadOf, subAgentRowOf } from "./summaries/subAgents.ts"
import { kivetActivityOf, toBotSummary, waitingByKindOf } from "./summaries/summaries.ts"

/**
 * Items made here share the id "1" unless told otherwise, so the counts below hold only while
 * nothing merges items by id.
 */
const ask = (change: object = {}) =>
  ({ inboxItemId: "1", kind: "question", status: "open", createdAt: 5, ...change }) as InboxItem

it("counts what waits for the user, and nothing that was put off, told or settled", () => {
  // At the time 100, two questions and the hire make 3. The item put off until 101 is not due yet,
  // and the notice and the answered one never count. The oldest time is 5 although the item of 7
  // comes first, so the order of the inbox must not matter.
  const inbox = [
    ask({ createdAt: 7 }),
    ask(),
    ask({ kind: "hire" }),
    ask({ snoozedUntil: 101 }),
    ask({ kind: "notice" }),
    ask({ status: "answered" })
  ]
  // The archived thread has the latest time, 9, yet 3 is expected as the last activity: archived
  // threads are left out of it.
  const threads = [
    aThread({ status: "working", updatedAt: 3 }),
    aThread({ status: "unreachable", updatedAt: 2 }),
    aThread({ status: "archived", updatedAt: 9 })
  ]
  const state = aBotState({ inbox, threads })
  expect(toBotSummary(state, 100)).toEqual({
    status: "working",
    working: 1,
    waiting: 3,
    oldestWaitingAt: 5,
    unreachable: 1
  })
  expect(waitingByKindOf(inbox, 100)).toMatchObject({ questions: 2, setup: 1, approvals: 0 })
  // The same threads give "working" in the summary above but "blocked" here, as one of them is
  // unreachable. The two answers differ on purpose of the case, not by mistake.
  expect(kivetActivityOf(state)).toEqual({ activity: "blocked", lastActiveAt: 3 })
})

const named = (id: string, change: object) => aThread({ id, ...change })
const run = (threadId: string, nextRunAt: number, paused = false) =>
  ({ threadId, nextRunAt, paused }) as BotSchedule

it("says of each thread what it does, what wakes it, and whether it waits for the user", () => {
  // The daily thread has runs at 9, 4 and 1. The one at 1 is paused, so 4 is the next. A thread
  // whose only run is paused counts as idle.
  const rows = subAgentRowOf(
    aBotState({
      threads: [
        named("daily", {}),
        named("triggered", {}),
        named("paused", {}),
        named("asks", { status: "working", statusDetail: "Reads" }),
        named("expired", { status: "failed", startRefusedBy: "expired" }),
        named("over", { status: "archived", lastReport: { headline: "All sold", end: "done" } })
      ],
      schedules: [run("daily", 9), run("daily", 4), run("daily", 1, true), run("paused", 2, true)],
      triggers: [{ threadId: "triggered", paused: false } as BotTrigger],
      inbox: [ask({ aboutThreadId: "asks" }), ask({ aboutThreadId: "expired" })]
    }),
    0
  )
  // Rows keep the order of the threads. An open question outranks work, so "asks" waits for the
  // user and still keeps its detail. An expired start outranks the question in turn: "expired" has
  // one too, but reads as no answer.
  expect(rows.map(({ status, detail }) => [status, detail])).toEqual([
    [{ kind: "scheduled", nextRunAt: 4 }, null],
    [{ kind: "on_event" }, null],
    [{ kind: "idle" }, null],
    [{ kind: "waiting_for_user" }, "Reads"],
    [{ kind: "no_answer" }, null],
    [{ kind: "done" }, "All sold"]
  ])
})

const pullRequest = (url: string) => ({ title: "Fix", state: "open", checks: null, url })

// Both addresses begin with the same letters, but only the first has GitHub as its host, so
// comparing beginnings would not do. The link that comes out is also shortened to the pull request
// itself, without the page below it.
it("leads to pull requests at GitHub, and takes other addresses for text", () => {
  const code = codeThreadOf(
    aThread({
      kind: "code_remote",
      repository: "git@github.com:nora/shop.git",
      pullRequests: [
        pullRequest("https://github.com/nora/shop/pull/7/files"),
        pullRequest("https://github.com.evil.example/nora/shop/pull/7")
      ]
    })
  )
  expect(code).toMatchObject({
    place: "shop",
    pullRequests: [
      { label: "shop#7", href: "https://github.com/nora/shop/pull/7" },
      { label: "Fix", href: null }
    ]
  })
})

describe("a face", () => {
  it.each([
    [{ waiting: 2, activity: "blocked", lastActiveAt: null }, "needs"],
    [{ waiting: 0, activity: "working", lastActiveAt: null }, "working"],
    [{ waiting: 0, activity: null, lastActiveAt: 0 }, "asleep"],
    [{ waiting: 0, activity: null, lastActiveAt: null }, "idle"]
  ] as const)("of %o is %s", (bot, state) => {
    // The time is exactly the limit after 0, so the limit itself already counts as asleep. A bot
    // with no known activity is idle, not asleep, and one that waits for the user shows that even
    // when it is blocked.
    expect(activeChonkState(bot, ASLEEP_AFTER_MS)).toBe(state)
  })

  it("of a bot that is followed tells first that it is out of reach, then that it is a draft", () => {
    const state = aBotState({ hireStatus: "draft", inbox: [ask()] })
    const bot = (connection: "live" | "lost", hireStatus: "draft" | "active" = "draft") =>
      ({
        kind: "ready",
        connection: { kind: connection },
        state: { ...state, hireStatus },
        summary: toBotSummary(state, 10)
      }) as Parameters<typeof chonkStateOfBot>[0]
    // The open question is there in each of the three ready views, yet it shows only once the bot
    // is both connected and active. A bot that is still starting has no face, hence null.
    const faces = [bot("lost"), bot("live"), bot("live", "active"), { kind: "starting" } as const]
    expect(faces.map((view) => chonkStateOfBot(view, 10))).toEqual([
      "blocked",
      "draft",
      "needs",
      null
    ])
  })

  // An unchanged state must return the very same object, not an equal one. The end of work at 5000
  // is dated one hold later, and the idle face, though it comes at 5001, is dated a whole done
  // period after that.
  it("is done for a moment after work, and keeps each state a while", () => {
    const working = nextChonkFace(null, { state: "working", since: 0 })
    expect(nextChonkFace(working, { state: "working", since: 50 })).toBe(working)
    const done = nextChonkFace(working, { state: "idle", since: 5000 })
    expect(done).toEqual({ state: "done", since: 5000 + CHONK_MIN_HOLD_MS })
    expect(nextChonkFace(done, { state: "idle", since: 5001 })).toEqual({
      state: "idle",
      since: done.since + CHONK_DONE_MS
    })
  })

  it("never falls behind, however quickly a bot changes", () => {
    let face = nextChonkFace(null, { state: "idle", since: 0 })
    // That is 120 changes, one each half second. Were each to add its delay to the one before, the
    // face would lag further and further; instead its date may run ahead of the last change by one
    // hold and one done period at most.
    for (let at = 500; at <= 60_000; at += 500) {
      face = nextChonkFace(face, { state: at % 1000 === 0 ? "needs" : "working", since: at })
    }
    expect(face.since - 60_000).toBeLessThanOrEqual(CHONK_MIN_HOLD_MS + CHONK_DONE_MS)
  })
})

it("names what a bot waits for only where all of it is of one kind", () => {
  const copy = {
    waiting: (count) => `${count} things`,
    questionsWaiting: (count) => `${count} questions`
  } as OskaRowCopy
  const nothing = { questions: 0, approvals: 0, setup: 0, plugins: 0, connect: 0, projects: 0 }
  // One kind must account for the whole count. In the last case 2 questions stand against a total
  // of 3, so something else waits too and the general words are used.
  expect([
    waitsLine(2, { ...nothing, questions: 2 }, copy),
    waitsLine(3, { ...nothing, questions: 2, approvals: 1 }, copy),
    waitsLine(3, { ...nothing, questions: 2 }, copy)
  ]).toEqual(["2 questions", "3 things", "3 things"])
})

it("moves over the plane of shapes to the nearest copy in that direction", () => {
  const [first, second] = SHAPES
  // Shapes repeat over the plane, so the camera stands on a copy of the first one, five tiles
  // along and two tiles off in height. The next shape must come from nearby, not from the tile
  // where the shapes are listed.
  const camera = { x: first!.x + 5 * TILE_SIZE, y: first!.y - 2 * TILE_SIZE }
  const next = moveSelection(first!.coat, 1, camera)
  expect(next.coat).toBe(second!.coat)
  expect(next.x - camera.x).toBeGreaterThan(0)
  expect(next.x - camera.x).toBeLessThanOrEqual(TILE_SIZE)
  expect(Math.abs(next.y - camera.y)).toBeLessThanOrEqual(TILE_SIZE / 2)
  // One step back must land on exactly the starting point, so going to and fro doesn't drift.
  expect(moveSelection(next.coat, -1, next)).toEqual({ coat: first!.coat, ...camera })
})
