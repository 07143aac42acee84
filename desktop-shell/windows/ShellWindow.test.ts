/*
 * Drives windows of one shared shell and compares what the app is told with what was done to them.
 * Names of events gather in a growing array, while states and bounds come back from the browser
 * later, so a step waits with `soon` before the next one builds on it. Each test opens its own
 * window, which keeps their events apart.
 */
import { afterAll, expect, it } from "vitest"
import { soon } from "../fixtures/soon.ts"
import { appOrigin, startTestShell } from "../fixtures/startTestShell.ts"
import type { WindowEvents } from "../interface/AppWindow.ts"
import type { ShellWindow } from "./ShellWindow.ts"

const shell = startTestShell("<h1>Hello</h1>")
afterAll(shell.close)

/** The events of these names, in the order in which the window tells them. */
function listen(window: ShellWindow, ...names: readonly (keyof WindowEvents)[]): string[] {
  const heard: string[] = []
  for (const name of names) window.on(name, () => void heard.push(name))
  return heard
}

it("opens with its page, and tells what becomes of it", async () => {
  const bounds = { x: 30, y: 40, width: 700, height: 500 }
  const window = shell.openWindow({ bounds })
  const heard = listen(
    window,
    "show",
    "first-paint",
    "maximize",
    "unmaximize",
    "enter-full-screen",
    "leave-full-screen",
    "hide"
  )
  // Opening is asynchronous: the window counts as visible once its browser window is there, which
  // the loaded page proves.
  expect(window.isVisible()).toBe(false)
  await window.page.load(appOrigin)
  expect(window.isVisible()).toBe(true)
  await soon(() => heard).toEqual(["show", "first-paint"])
  await soon(() => window.getBounds()).toEqual(bounds)

  window.maximize()
  await soon(() => window.isMaximized()).toBe(true)
  // The bounds in the normal state must outlast the maximized ones, or the window could not go
  // back to them.
  expect(window.getNormalBounds()).toEqual(bounds)
  window.unmaximize()
  await soon(() => window.isMaximized()).toBe(false)
  window.setFullScreen(true)
  await soon(() => window.isFullScreen()).toBe(true)
  window.setFullScreen(false)
  await soon(() => window.isFullScreen()).toBe(false)
  // Sides that are left out keep their values: y stays 40 and height 500.
  window.setBounds({ x: 50, width: 640 })
  await soon(() => window.getBounds()).toEqual({ x: 50, y: 40, width: 640, height: 500 })
  window.hide()
  expect(window.isVisible()).toBe(false)
  window.show()
  expect(window.isVisible()).toBe(true)
  expect(heard.slice(2)).toEqual([
    "maximize",
    "unmaximize",
    "enter-full-screen",
    "leave-full-screen",
    "hide",
    "show"
  ])
})

it("asks the app before the user's wish closes it, and not when the page moves on", async () => {
  const window = shell.openWindow()
  const { page } = window
  await page.load(appOrigin)
  const heard = listen(window, "close", "closed")
  // Goes through the browser instead of `window.close()`, so the question to the app has to arrive
  // by way of the page.
  const closeAsUser = () => void page.target?.session.send("Page.close").catch(() => {})

  // Refuses once; the second wish, at the end, goes through.
  window.once("close", (event) => event.preventDefault())
  closeAsUser()
  await soon(() => heard).toEqual(["close"])
  expect(await page.evaluate("document.body.innerText")).toBe("Hello")

  await page.load(`${appOrigin}/next`)
  await page.reload()
  // The order counts: `/other` is loaded from `/next`, so one step back leads to `/next`, which is
  // then reloaded.
  const ways: readonly (readonly [path: string, move: () => unknown])[] = [
    ["/other", () => page.evaluate("void (location = '/other')")],
    ["/next", () => page.evaluate("void history.back()")],
    ["/next", () => page.target?.session.send("Page.reload")]
  ]
  for (const [path, move] of ways) {
    // Both promises exist before the move, as a quick page could otherwise be there before anybody
    // listens.
    const moved = new Promise((resolve) => page.once("did-navigate", resolve))
    const isThere = new Promise<void>((resolve) => page.once("did-finish-load", resolve))
    await move()
    expect(await moved).toBe(appOrigin + path)
    await isThere
  }
  expect(heard).toEqual(["close"])

  closeAsUser()
  await soon(() => heard).toEqual(["close", "close", "closed"])
  expect(page.isDestroyed()).toBe(true)
})

it("is not kept busy by a page that makes up events", async () => {
  const { page } = shell.openWindow()
  await page.load(appOrigin)
  let reports = 0
  page.target?.session.on("Runtime.bindingCalled", () => reports++)
  // All 5000 events come from one loop, so fewer than 100 reports means that many events share one
  // report.
  await page.evaluate("for (let i = 0; i < 5000; i++) dispatchEvent(new Event('resize'))")
  await soon(() => reports).toBeGreaterThan(0)
  expect(reports).toBeLessThan(100)
})
