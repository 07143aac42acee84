/*
 * Drives the main view through failed loads, failed files, lost processes, hangs and an empty
 * page, using a fake page and a test clock. Each test emits the page's events, moves the clock
 * past the delay in question and then looks at the loads, questions or kills that the fakes have
 * gathered. The time that is let pass matters: it has to be longer than the delay under test, or
 * the work has not run yet.
 */
import { expect, it } from "@effect/vitest"
import { Effect } from "effect"
import { TestClock } from "effect/testing"
import { ERR_ABORTED } from "#desktop-shell"
import { DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"
import { startShell } from "../fixtures/startShell.ts"
import { getBundledMainViewURL } from "../navigation/getBundledMainViewURL.ts"

const home = `${DESKTOP_APP_ORIGIN}/`
const ERR_FAILED = -2

it.effect("loads again after a failure, later each time, and asks when nothing helps", () =>
  Effect.gen(function* () {
    const { page, questions, window } = yield* startShell()
    // Out of sight nobody checks its health, which would start the count anew.
    window.is.minimized = true
    const fail = (code = ERR_FAILED, isMainFrame = true) =>
      page.emit("did-fail-load", code, "failed", home, isMainFrame)
    // Neither an aborted load nor a failure in a frame inside the page may start a retry, however
    // long one waits.
    fail(ERR_ABORTED)
    fail(ERR_FAILED, false)
    yield* TestClock.adjust("20 seconds")
    expect(page.loads).toEqual([])

    for (let attempt = 0; attempt < 6; attempt++) {
      fail()
      // The delays are 0.5, 1, 2, 4, 8 and 10 seconds, so ten seconds are enough for even the last
      // of them.
      yield* TestClock.adjust("10 seconds")
    }
    expect(page.loads).toEqual(Array(6).fill(home))
    // The seventh failure finds six retries used up, and asks instead of loading.
    fail()
    yield* TestClock.adjust("1 second")
    expect(questions.map(({ box }) => box.message)).toEqual(["Oska could not load"])

    // Button 0 is "retry", which loads at once and gives the seventh load.
    questions[0]?.answer(0)
    yield* TestClock.adjust("1 second")
    expect(page.loads).toHaveLength(7)
  })
)

it.effect("reloads once for files that fail together, where the page was", () =>
  Effect.gen(function* () {
    const { page } = yield* startShell()
    yield* Effect.promise(() => page.load(`${home}chat?x=1`))
    const fail = (url: string) =>
      page.session.emit("request-failed", { pageId: page.id, url, error: "net::ERR_FAILED" })
    // A picture is not critical, and neither is a script of a foreign origin. The one load so far
    // is the test's own.
    fail(`${home}assets/picture.png`)
    fail("https://other.example/script.js")
    yield* TestClock.adjust("2 seconds")
    expect(page.loads).toHaveLength(1)
    // Three failures within the same second share one reload, which keeps the path and the query.
    fail(`${home}assets/a.css`)
    fail(`${home}assets/b.css`)
    fail(`${home}assets/c.js`)
    yield* TestClock.adjust("2 seconds")
    expect(page.loads).toEqual([`${home}chat?x=1`, `${home}chat?x=1`])
  })
)

it.effect("brings a lost page back, and asks when it keeps dying", () =>
  Effect.gen(function* () {
    const { page, questions, ended } = yield* startShell()
    // Losses one to three each load again; the fourth asks, hence three loads.
    for (let loss = 0; loss < 4; loss++) {
      page.emit("render-process-gone", { reason: "crashed", exitCode: 1 })
      yield* TestClock.adjust("1 second")
    }
    expect(page.loads).toHaveLength(3)
    const restart = questions[0]?.box.buttons.indexOf("Restart") ?? -1
    questions[0]?.answer(restart)
    yield* TestClock.adjust("1 second")
    expect(ended.quits).toBe(1)
  })
)

it.effect("asks about a page that hangs, unless it answers again", () =>
  Effect.gen(function* () {
    const { page, questions } = yield* startShell()
    page.emit("unresponsive")
    yield* TestClock.adjust("1 second")
    // The answer comes after one second of the five that a hang is granted, so the question never
    // appears.
    page.emit("responsive")
    yield* TestClock.adjust("1 minute")
    expect(questions).toEqual([])
    page.emit("unresponsive")
    yield* TestClock.adjust("10 seconds")
    questions[0]?.answer(questions[0].box.buttons.indexOf("Reload"))
    yield* TestClock.adjust("1 second")
    // "Reload" ends the hung process; loading again is left to the event that reports the loss.
    expect(page.kills).toBe(1)
  })
)

it.effect("goes elsewhere after a hang, also when the app is ended and started again", () =>
  Effect.gen(function* () {
    const { page, questions, settings } = yield* startShell()
    const chat = `${home}chat/1`
    settings.setSettings({ lastOrganizationId: "a", mainViewRoutes: { a: chat } })
    yield* Effect.promise(() => page.load(chat))
    const hang = Effect.gen(function* () {
      page.emit("unresponsive")
      yield* TestClock.adjust("10 seconds")
    })
    yield* hang
    // While the page hangs its place is forgotten, so an app started now would open at home.
    expect(getBundledMainViewURL(settings)).toBe(home)
    page.emit("responsive")
    // The place returns one second after the page answers, not at once.
    yield* TestClock.adjust("2 seconds")
    expect(getBundledMainViewURL(settings)).toBe(chat)

    yield* hang
    questions.at(-1)?.answer(questions.at(-1)!.box.buttons.indexOf("Reload"))
    yield* TestClock.adjust("1 second")
    // A dying page reports "responsive" right before it is gone. This must not bring the bad place
    // back, neither for the reload nor for the next start.
    page.emit("responsive")
    page.emit("render-process-gone", { reason: "killed", exitCode: 1 })
    yield* TestClock.adjust("2 seconds")
    expect(page.loads).toEqual([chat, home])
    expect(getBundledMainViewURL(settings)).toBe(home)
  })
)

it.effect("reloads a page that has drawn nothing, while somebody can see it", () =>
  Effect.gen(function* () {
    const { page, window } = yield* startShell()
    page.answer = false
    window.is.minimized = true
    yield* TestClock.adjust("1 minute")
    expect(page.loads).toEqual([])
    window.is.minimized = false
    // Checks come every 30 seconds, and the first one after the window is visible again finds
    // nothing drawn.
    yield* TestClock.adjust("30 seconds")
    expect(page.loads).toEqual([home])
  })
)
