/*
 * Checks how the main window closes, hides, fills the screen, takes the focus and ends the app.
 * Each test starts a shell of fakes, emits window or app events and moves a test clock where the
 * code waits.
 */
import { expect, it } from "@effect/vitest"
import { Context, Effect, Fiber } from "effect"
import { TestClock } from "effect/testing"
import { startShell } from "../fixtures/startShell.ts"
import { appState } from "../lifecycle/AppState.ts"
import { MainWindow } from "./MainWindow.ts"

/**
 * Joins the fakes with the members of the `MainWindow` service, so a test can use both from one
 * object.
 */
const start = Effect.gen(function* () {
  const shell = yield* startShell()
  return { ...shell, ...Context.get(shell.services, MainWindow) }
})

it.effect("quits when the user closes the window and nothing could bring it back", () =>
  Effect.gen(function* () {
    const { window, ended, settings } = yield* start
    window.moveTo({ x: 40 })
    // The close is held back at first, and the app is asked to quit instead.
    expect(window.pressClose()).toBe(false)
    yield* TestClock.adjust(0)
    expect(ended.quits).toBe(1)
    expect(settings.getSetting("mainWindowBounds")).toMatchObject({ x: 40 })

    // Once the app is quitting the window may close. The state is shared by the whole module, so
    // it is cleared again for later tests.
    appState.setQuitting()
    expect(window.pressClose()).toBe(true)
    appState.clearQuitting()
  })
)

it.effect("hides a window after it has left full screen, also when nobody says so", () =>
  Effect.gen(function* () {
    const { window, hideMainWindow } = yield* start
    window.is.fullScreen = true
    for (const isReported of [true, false]) {
      window.show()
      // Started at once, so that hiding already waits when the event comes; otherwise the event
      // could be missed.
      const hiding = yield* Effect.forkChild(hideMainWindow, { startImmediately: true })
      // In the second round no event comes, and only the passing of time lets the hiding finish.
      if (isReported) window.emit("leave-full-screen")
      else yield* TestClock.adjust("2 seconds")
      expect(yield* Fiber.join(hiding)).toBe(true)
      expect(window.isVisible()).toBe(false)
      window.is.fullScreen = true
    }
  })
)

it.effect("comes back in full screen, unless only its page has filled the screen", () =>
  Effect.gen(function* () {
    const { window, page, settings } = yield* start
    window.is.fullScreen = true
    const kept: unknown[] = []
    for (const isFilledByPage of [true, false]) {
      // The page's answer tells whether it was the page that filled the screen. Such a state is
      // not kept, hence `undefined` first.
      page.answer = isFilledByPage
      window.emit("enter-full-screen")
      yield* TestClock.adjust("1 second")
      // The test clock does not move real promises, so one turn of the event loop lets the answer
      // arrive.
      yield* Effect.promise(() => new Promise(setImmediate))
      kept.push(settings.getSetting("mainWindowFullScreen"))
    }
    expect(kept).toEqual([undefined, true])
  })
)

it.effect("leaves the window shown when it is revealed while it was to be hidden", () =>
  Effect.gen(function* () {
    const { window, hideMainWindow, revealMainView } = yield* start
    window.is.fullScreen = true
    const hiding = yield* Effect.forkChild(hideMainWindow, { startImmediately: true })
    // The reveal comes while hiding still waits for full screen to end, and the later wish must
    // win.
    yield* revealMainView
    window.emit("leave-full-screen")
    yield* Fiber.join(hiding)
    expect(window.isVisible()).toBe(true)
  })
)

it.effect("tells the page once where the focus has settled", () =>
  Effect.gen(function* () {
    const { app, window, page } = yield* start
    // Losing and regaining the focus within a moment gives one message with the final state, not
    // two.
    app.emit("browser-window-blur", window as never)
    window.is.focused = true
    app.emit("browser-window-focus", window as never)
    yield* TestClock.adjust("1 second")
    expect(page.posts.map(({ data }) => data)).toEqual([true])
  })
)

it.effect("ends the app when its window was closed without asking", () =>
  Effect.gen(function* () {
    const { window, ended } = yield* start
    // Here no close was requested beforehand, so the event alone has to end the app.
    window.emit("closed")
    expect(ended.quits).toBe(1)
  })
)
