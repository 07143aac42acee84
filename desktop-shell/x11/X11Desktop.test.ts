/*
 * Runs a test shell on a display of its own and compares its windows with what the window manager
 * says. A second connection to the same server, `server`, reads the manager's properties and also
 * plays another program that asks for a change. One window serves nearly all the tests, which run
 * in order, so each begins with what the one before left. Changes reach the manager with a delay,
 * which is why most checks are tried again until they hold.
 */
import { afterAll, beforeAll, describe, expect, it, vi } from "vitest"
import { appOrigin, startTestShell } from "../fixtures/startTestShell.ts"
import type { ShellWindow } from "../windows/ShellWindow.ts"
import { Connection, type AtomName } from "./Connection.ts"
import { hasDisplayPrograms, startDisplay } from "./fixtures/startDisplay.ts"
import { X11Desktop } from "./X11Desktop.ts"

const eventually = (check: () => unknown) => vi.waitFor(check, { timeout: 20_000 })

it("says null where there is no X server", async () => {
  // On Linux only ":999" gets as far as Connection.open(), whose error becomes null. Without
  // DISPLAY, or with WAYLAND_DISPLAY beside it, no connection is tried.
  for (const env of [{}, { DISPLAY: ":999" }, { DISPLAY: ":0", WAYLAND_DISPLAY: "wayland-0" }]) {
    const desktop = new X11Desktop(env)
    expect([await desktop.findWindow("any"), await desktop.cursorPosition()]).toEqual([null, null])
  }
})

describe.skipIf(!hasDisplayPrograms)("on a desktop", () => {
  let display: Awaited<ReturnType<typeof startDisplay>>
  let shell: ReturnType<typeof startTestShell>
  let server: Connection
  let window: ShellWindow

  beforeAll(async () => {
    display = await startDisplay()
    // An X11Desktop made without an argument reads process.env, so this has to come before the
    // shell.
    vi.stubEnv("DISPLAY", display.env.DISPLAY)
    shell = startTestShell("", display.env)
    window = shell.openWindow()
    await window.page.load(`${appOrigin}/`)
    server = await Connection.open(display.env.DISPLAY)
  })
  afterAll(async () => {
    try {
      await shell.close()
    } finally {
      display.close()
    }
  })

  /** What the window manager shows of our window; null when it does not know it. */
  async function shown() {
    // Takes the first window in the list for ours, so no other may be open when a test asks.
    const [id] = await server.readNumbers(server.root, "_NET_CLIENT_LIST")
    if (id === undefined) return null
    const states = await server.readNumbers(id, "_NET_WM_STATE")
    const has = (name: AtomName) => states.includes(server.atom(name))
    const [workspace] = await server.readNumbers(id, "_NET_WM_DESKTOP")
    // The number that stands for all workspaces. A window without the property counts as not
    // everywhere.
    return { isOnTop: has("_NET_WM_STATE_ABOVE"), isEverywhere: workspace === 0xffffffff }
  }
  const visibility = () => window.page.evaluate("document.visibilityState")

  it("hides a window and shows it again as it was left and changed", async () => {
    const native = await window.x11Window
    await native?.setAlwaysOnTop(true)
    await eventually(async () => {
      expect(await shown()).toEqual({ isOnTop: true, isEverywhere: false })
    })
    await native?.hide()
    await eventually(async () => {
      expect([await shown(), await visibility()]).toEqual([null, "hidden"])
    })
    // Wished while the manager does not list the window, so it must still hold at the next show(),
    // together with the "on top" from before.
    await native?.setVisibleOnAllWorkspaces(true)
    await native?.show()
    await eventually(async () => {
      expect(await shown()).toEqual({ isOnTop: true, isEverywhere: true })
      expect(await visibility()).toBe("visible")
    })
  })

  it("keeps the size of a window that the window manager makes full screen", async () => {
    const bounds = { x: 90, y: 70, width: 700, height: 500 }
    window.setBounds(bounds)
    await eventually(() => expect(window.getBounds()).toEqual(bounds))
    const native = await window.x11Window
    // As a pager would ask: 1 adds the state, 0 means no second state, and 2 says that the user
    // wants it.
    server.ask(native!.id, "_NET_WM_STATE", [1, server.atom("_NET_WM_STATE_FULLSCREEN"), 0, 2])
    await eventually(() => expect(window.isFullScreen()).toBe(true))
    expect(window.getNormalBounds()).toEqual(bounds)
    window.setFullScreen(false)
    await eventually(() => {
      expect([window.isFullScreen(), window.getBounds()]).toEqual([false, bounds])
    })
  })

  it("opens a window full screen that was left so, and it stays so", async () => {
    const other = shell.openWindow()
    other.setFullScreen(true)
    await other.page.load(`${appOrigin}/`)
    await eventually(() => expect(other.isFullScreen()).toBe(true))
    await other.page.load(`${appOrigin}/next`)
    expect(await (await other.x11Window)?.isFullScreen()).toBe(true)
    // Left open, it would stay in the manager's list, and shown() could not become null in the
    // next test.
    other.destroy()
  })

  it("obeys the last of several wishes", async () => {
    const native = await window.x11Window
    // All three start without waiting for each other. Each series ends in the opposite of the
    // state it began with, so doing nothing would not pass.
    await Promise.all([native?.hide(), native?.show(), native?.hide()])
    await eventually(async () => expect(await shown()).toBe(null))
    await Promise.all([native?.show(), native?.hide(), native?.show()])
    await eventually(async () => expect(await shown()).not.toBe(null))
  })
})
