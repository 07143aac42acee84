/*
 * Drives a test shell on a display of its own and checks its floating windows from outside,
 * through further connections to the same X server. One display and one shell serve all the tests,
 * which close no window themselves, so windows of earlier tests may still be open. What the server
 * reports arrives late, so the tests mostly repeat a check until it holds.
 */
import { afterAll, beforeAll, describe, expect, it, vi } from "vitest"
import { appOrigin, startTestShell } from "../fixtures/startTestShell.ts"
import { Connection } from "./Connection.ts"
import { hasDisplayPrograms, startDisplay } from "./fixtures/startDisplay.ts"
import { useKeyboard } from "./fixtures/useKeyboard.ts"

describe.skipIf(!hasDisplayPrograms)("a floating window", () => {
  let display: Awaited<ReturnType<typeof startDisplay>>
  let shell: ReturnType<typeof startTestShell>

  beforeAll(async () => {
    display = await startDisplay()
    vi.stubEnv("DISPLAY", display.env.DISPLAY)
    shell = startTestShell("", display.env)
  })
  afterAll(async () => {
    // The display goes even when closing the shell fails, and only after it, since the shell's
    // windows live there.
    try {
      await shell.close()
    } finally {
      display.close()
    }
  })

  it("comes and goes while somebody types elsewhere, and costs no letter", async () => {
    const keyboard = await useKeyboard(display.env.DISPLAY)
    const server = await Connection.open(display.env.DISPLAY)
    const writing = shell.openWindow()
    await writing.page.load(`${appOrigin}/`)
    await writing.page.evaluate(
      `void (document.body.innerHTML = "<textarea autofocus></textarea>", document.querySelector("textarea").focus())`
    )
    const text = () => writing.page.evaluate(`document.querySelector("textarea").value`)
    writing.focus()
    // Each try presses the key again, because presses before the focus arrives are lost. Several
    // letters may land, so only the end of the text is compared, and the field is emptied
    // afterwards.
    await vi.waitFor(async () => {
      await keyboard.press("KeyA")
      expect(await text()).toMatch(/a$/)
    }, 10_000)
    await writing.page.evaluate(`void (document.querySelector("textarea").value = "")`)

    // Opened ahead: a busy process may be too late to tell the window manager of a new one.
    const pill = shell.openWindow({
      isFloating: true,
      isHidden: true,
      bounds: { x: 40, y: 40, width: 300, height: 80 }
    })
    await pill.page.load(`${appOrigin}/pill`)
    pill.cutOut([{ x: 0, y: 0, width: 100, height: 40 }])
    const native = await pill.x11Window
    const isAbove = async () =>
      (await server.readNumbers(native!.id, "_NET_WM_STATE")).includes(
        server.atom("_NET_WM_STATE_ABOVE")
      )
    writing.focus()
    await new Promise((resolve) => setTimeout(resolve, 300))
    let typed = 0
    const hand = setInterval(() => {
      typed += 1
      void keyboard.press("KeyK")
    }, 10)
    // With a press about every 10 ms, each round has some ten while the window is shown and some
    // ten while it is hidden, besides those during the changes.
    for (let round = 0; round < 5; round++) {
      pill.showInactive()
      await vi.waitFor(async () => expect(await isAbove()).toBe(true), 5000)
      await new Promise((resolve) => setTimeout(resolve, 100))
      pill.hide()
      await new Promise((resolve) => setTimeout(resolve, 100))
    }
    clearInterval(hand)
    // The last presses may still be under way. After 3 presses only "kkk" passes, so a lost letter
    // fails as does a doubled one.
    await vi.waitFor(async () => expect(await text()).toBe("k".repeat(typed)), 5000)
  })

  it("keeps its round corners and its place at the edge, whatever the browser and the window manager want", async () => {
    const server = await Connection.open(display.env.DISPLAY)
    const bounds = { x: -60, y: 40, width: 300, height: 80 }
    const window = shell.openWindow({ isFloating: true, isHidden: true, bounds })
    await window.page.load(`${appOrigin}/corner`)
    const { id } = (await window.x11Window)!
    window.cutOut([
      { x: 4, y: 0, width: 292, height: 80 },
      { x: 0, y: 4, width: 300, height: 72 }
    ])
    window.setBounds(bounds)
    window.showInactive()
    await vi.waitFor(() => expect(window.getBounds()).toEqual(bounds), 5000)

    const shape = (await server.shape())!
    const countParts = () =>
      new Promise((resolve) => {
        const count = (_: Error | null, { rectangles }: { rectangles: readonly unknown[] }) =>
          resolve(rectangles.length)
        shape.GetRectangles(id, shape.Kind.Bounding, count)
      })
    // The two boxes overlap as a cross, which the server keeps as three bands: 292 wide for y 0 to
    // 4, 300 wide to 76, and 292 wide to 80. An uncut window would count 1.
    const hasRoundCorners = () =>
      vi.waitFor(async () => expect(await countParts()).toBe(3), { timeout: 5000 })
    await hasRoundCorners()
    const cuts = vi.fn()
    await server.watchShape(id, cuts)
    // Stands in for the browser's own shape. It is exactly as large as the box around the cut, 300
    // by 80, so size alone cannot reveal it.
    shape.Rectangles(shape.Op.Set, shape.Kind.Bounding, id, 0, 0, [[0, 0, 300, 80]])
    await hasRoundCorners()
    // Cutting again because of its own cut, it would never come to rest.
    await vi.waitFor(async () => {
      const before = cuts.mock.calls.length
      await new Promise((resolve) => setTimeout(resolve, 100))
      expect(cuts.mock.calls.length).toBe(before)
    }, 10_000)
  })

  it("has no frame, though several open at once", async () => {
    const server = await Connection.open(display.env.DISPLAY)
    // Nothing waits between the windows, so their creations overlap.
    const frames = ["alert", "pill", "overlay"].map(async (path) => {
      const bounds = { x: 40, y: 40, width: 300, height: 80 }
      const window = shell.openWindow({ isFloating: true, isHidden: true, bounds })
      await window.page.load(`${appOrigin}/${path}`)
      const native = await window.x11Window
      // The third field is the frame. Without the property it is undefined, which does not pass
      // for 0.
      const [, , decorations] = await server.readNumbers(native!.id, "_MOTIF_WM_HINTS")
      return decorations
    })
    expect(await Promise.all(frames)).toEqual([0, 0, 0])
  })
})
