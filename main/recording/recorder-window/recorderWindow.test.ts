/*
 * Checks where the window is put, and how it behaves on a real display. The placement tables call
 * the pure functions with two made-up displays and compare exact numbers. The desktop tests run
 * only where the display programs exist: they open a page in the test shell, with faked settings
 * and displays, and read back its text, visibility and bounds. They share one recorder, so a later
 * test starts from the state that an earlier one has left.
 */
import { mkdtempSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, beforeAll, describe, expect, it, vi } from "vitest"
import type { Point, Rectangle, WindowOptions } from "#desktop-shell"
import { bundleScript } from "#scripts/scriptText.ts"
import type { PromptContext } from "#shared/desktop/recording/states.ts"
import { nearestDisplay } from "../../../desktop-shell/displays/nearestDisplay.ts"
import { asPage, startTestShell } from "../../../desktop-shell/fixtures/startTestShell.ts"
import type { ShellWindow } from "../../../desktop-shell/windows/ShellWindow.ts"
import {
  hasDisplayPrograms,
  startDisplay
} from "../../../desktop-shell/x11/fixtures/startDisplay.ts"
import { build } from "../../base/app/index.ts"
import { aDisplay, fakeDesktop } from "../../desktop/shell/fixtures/fakeDesktop.ts"
import { SMALL_PAGES_ORIGIN } from "../../desktop/shell/index.ts"
import {
  getNubWindowBounds,
  getPillBounds,
  NUB_WINDOW,
  NUB_WINDOW_SIZE,
  WINDOW
} from "./placement.ts"
import { RecorderWindow } from "./RecorderWindow.ts"

/**
 * The two areas differ in size and top edge, so that numbers taken from the wrong display don't
 * match.
 */
const left = aDisplay({ x: 0, y: 30, width: 1000, height: 700 })
const right = aDisplay({ x: 1000, y: 0, width: 2000, height: 1000 }, false)

const aPlace = (savedPosition: Point | null) => ({
  displays: [left, right],
  // Looks at `x` alone, with the border at 1000, which is enough for the cases below.
  displayNearest: ({ x }: Point) => (x < 1000 ? left : right),
  workArea: left.workArea,
  savedPosition
})

// Without a saved position the window starts at 1000 - 12 - 348 = 640, which puts the nub 300
// further, at 940, and a third down at 30 + 233 = 263. From x -400 the nub would be at -100 and is
// pushed to 0, while its window still starts at -300.
it.each([
  { saved: null, nub: { x: 940, y: 263 }, where: "at the edge of the display in use" },
  {
    saved: { x: 5000, y: 10 },
    nub: { x: 2952, y: 10 },
    where: "on the nearest, from one that has gone"
  },
  {
    saved: { x: -400, y: 900 },
    nub: { x: 0, y: 594 },
    where: "whole, where its words would not be"
  }
])("puts the nub $where", ({ saved, nub }) => {
  const { x, y, ...size } = getNubWindowBounds(aPlace(saved))
  // The window begins 300 to the left of the nub, so that room is added back before comparing.
  expect({ x: x + NUB_WINDOW.TOOLTIP_ROOM, y }).toEqual(nub)
  expect(size).toEqual(NUB_WINDOW_SIZE)
})

/**
 * It names a meeting and offers choices, so the pill is 360 + 60 = 420 wide. Two choices make an
 * open menu 64 high.
 */
const aPrompt: PromptContext = {
  trigger: "mic",
  appName: "Zoom",
  meeting: { title: "Standup", meetingProvider: null },
  offersMeetingChoices: true,
  meetingChoices: ["a", "b"].map((calendarEventId) => ({ calendarEventId, title: null }))
}

// Saved at x 900, the pill still touches the left display and is pulled back to 1000 - 340 = 660;
// at 9000 it touches none and takes the default. In the last case the height is 96 + 64 = 160, so
// y ends at 730 - 160 = 570, and x moves 40 to the left to keep the middle.
it.each([
  { saved: null, bounds: { x: 330, y: 42, width: 340, height: 40 }, context: null },
  { saved: { x: 900, y: 100 }, bounds: { x: 660, y: 100, width: 340 }, context: null },
  { saved: { x: 9000, y: 100 }, bounds: { x: 330, y: 42, width: 340 }, context: null },
  { saved: null, bounds: { x: 290, y: 42, width: 420, height: 96 }, context: aPrompt },
  {
    saved: { x: 330, y: 700 },
    bounds: { x: 290, y: 570, width: 420, height: 160 },
    context: aPrompt,
    isMenuOpen: true
  }
])("puts the pill that was at $saved at $bounds", ({ saved, bounds, context, isMenuOpen }) => {
  const state = context ? "prompt" : "starting"
  expect(getPillBounds(state, context, aPlace(saved), isMenuOpen)).toMatchObject(bounds)
})

/** Draws a pill as long as its state's name. */
const aPage = `<body style="margin: 0"><script>
  recorderAPI.onStateChange((state) => {
    document.body.innerHTML = "<button data-window-part style='height: 40px'></button>"
    document.querySelector("button").style.width = state.length * 10 + "px"
    document.querySelector("button").textContent = state
    document.querySelector("button").onclick = () => recorderAPI.sendAction("stop")
  })
</script>`

describe.skipIf(!hasDisplayPrograms)("on a desktop", () => {
  const bridgeFolder = mkdtempSync(join(tmpdir(), "bridge-"))
  let display: Awaited<ReturnType<typeof startDisplay>>
  let shell: ReturnType<typeof startTestShell>
  let recorder: RecorderWindow
  // A window that is destroyed gets a successor, so the last entry is the current one.
  const opened: ShellWindow[] = []
  let cut: readonly Rectangle[] = []
  // The last test takes one out of this same array, and `displayNearest` below reads it anew at
  // each call.
  const displays = [0, 640].map((x) => aDisplay({ x, y: 0, width: 640, height: 800 }, x === 0))
  const { app } = fakeDesktop({ displays })
  let savedPosition: Point | undefined

  beforeAll(async () => {
    // `aPage` talks through `recorderAPI`, so the bridge is bundled and its folder named before
    // the recorder opens a window.
    const { code } = await bundleScript("bridge/recorder.ts")
    writeFileSync(join(bridgeFolder, "recorder.js"), code)
    build.bridgeFolder = bridgeFolder
    display = await startDisplay()
    vi.stubEnv("DISPLAY", display.env.DISPLAY)
    shell = startTestShell("", display.env)
    shell.addresses.addScheme("wendle")
    shell.session.serve(SMALL_PAGES_ORIGIN, () => asPage(aPage))
    // `Object.assign` changes `app` itself and returns it, so `app.emit` in the last test reaches
    // this recorder.
    recorder = new RecorderWindow({
      app: Object.assign(app, {
        channels: shell.channels,
        displayNearest: (place: Point | Rectangle) => nearestDisplay(displays, place)!,
        // With no cursor the work area stays the one nearest to 0, 0, that of the left display.
        cursorPosition: async () => null,
        openWindow(options: WindowOptions) {
          const window = shell.openWindow(options)
          vi.spyOn(window, "cutOut").mockImplementation((boxes) => void (cut = boxes))
          opened.push(window)
          return window
        }
      }),
      settings: {
        // Reads the variable at each call, so a test can move the saved position by assigning it.
        // Other keys are undefined, which gives the pill and not the nub.
        getSetting: (key) => (key === "recorderPillPosition" ? savedPosition : undefined),
        setSetting: () => true,
        setSettingDebounced: () => {}
      }
    })
    await recorder.whenLoaded()
  })
  afterAll(async () => {
    // The windows go before the display that they are drawn on.
    recorder.close()
    await shell.close()
    display.close()
    rmSync(bridgeFolder, { recursive: true })
  })

  const shown = () => opened.at(-1)!.page.evaluate(`document.body.innerText.trim()`)

  it("stays while something is recorded, and comes back when its page or window dies", async () => {
    const reloaded = vi.fn()
    recorder.onReloaded(reloaded)
    recorder.showPillState("recording")
    await vi.waitFor(async () => expect(await shown()).toBe("recording"), 5000)
    // Must do nothing, as `recording` is not one of the hideable states.
    recorder.concealRecordingWindow()
    expect(opened.at(-1)!.isVisible()).toBe(true)

    // Only the page dies here. The text has to come back from the state that the recorder
    // remembers, as nobody calls `showPillState` again.
    await opened.at(-1)!.page.kill()
    await vi.waitFor(() => expect(reloaded).toHaveBeenCalledOnce(), 10_000)
    await vi.waitFor(async () => expect(await shown()).toBe("recording"), 5000)

    // Now the whole window goes, so a second one must open, get the state and be shown.
    opened.at(-1)!.destroy()
    await vi.waitFor(() => expect(opened).toHaveLength(2), 5000)
    await vi.waitFor(async () => expect(await shown()).toBe("recording"), 10_000)
    await vi.waitFor(() => expect(opened.at(-1)!.isVisible()).toBe(true), 5000)

    recorder.showPillState("success")
    recorder.concealRecordingWindow()
    expect(opened.at(-1)!.isVisible()).toBe(false)
  })

  it("is cut to what it draws, and hears what is clicked there", async () => {
    const heard = vi.fn()
    recorder.onAction(heard)
    recorder.showPillState("paused")
    await vi.waitFor(async () => expect(await shown()).toBe("paused"), 5000)
    await opened.at(-1)!.page.evaluate(`document.querySelector("button").click()`)
    await vi.waitFor(() => expect(heard).toHaveBeenCalledExactlyOnceWith("stop", null), 5000)
    // The test page draws ten pixels for each letter: `paused` has six, hence 60. The window
    // itself keeps its full 340 by 40.
    expect(cut).toEqual([{ x: 0, y: 0, width: 60, height: 40 }])
    const { WIDTH: width, HEIGHT: height } = WINDOW
    await vi.waitFor(
      () => expect(opened.at(-1)!.getBounds()).toMatchObject({ width, height }),
      5000
    )
  })

  it("moves to another display when its own one has gone", async () => {
    // On the right display, which spans 640 to 1280, x 900 fits as it is, since the pill may start
    // as far as 940.
    savedPosition = { x: 900, y: 200 }
    recorder.showPillState("starting")
    await vi.waitFor(() => expect(opened.at(-1)!.getBounds().x).toBe(900), 5000)
    displays.pop()
    app.emit("displays-changed")
    // The saved position now touches no display, so the pill takes the default place in the middle
    // of the remaining one: (640 - 340) / 2 = 150.
    await vi.waitFor(
      () => expect(opened.at(-1)!.getBounds().x).toBe((640 - WINDOW.WIDTH) / 2),
      5000
    )
  })
})
