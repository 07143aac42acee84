/*
 * Presses keys on a test keyboard and compares what X11KeyGrabs tells with what was pressed. One
 * instance serves all the tests, and its listeners write into `heard`, a release with " up" behind
 * the keys. Its registrations outlast a test, so a test gives back the keys that another may ask
 * for.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, it } from "vitest"
import { soon } from "../fixtures/soon.ts"
import { Connection } from "./Connection.ts"
import { hasDisplayPrograms, startDisplay } from "./fixtures/startDisplay.ts"
import { useKeyboard, type TestKey } from "./fixtures/useKeyboard.ts"
import { X11KeyGrabs } from "./X11KeyGrabs.ts"

describe.skipIf(!hasDisplayPrograms)("on an X server", () => {
  let display: Awaited<ReturnType<typeof startDisplay>>
  let keyboard: Awaited<ReturnType<typeof useKeyboard>>
  let grabs: X11KeyGrabs
  let heard: string[]

  // Each has its own connection, so the server takes two of them for two programs.
  const open = async () => new X11KeyGrabs(await Connection.open(display.env.DISPLAY))

  beforeAll(async () => {
    display = await startDisplay()
    keyboard = await useKeyboard(display.env.DISPLAY)
    grabs = await open()
    grabs.on("pressed", (accelerator) => heard.push(accelerator))
    grabs.on("released", (accelerator) => heard.push(`${accelerator} up`))
  })
  beforeEach(() => {
    // The listeners look the variable up at each event, so they write into the new array.
    heard = []
  })
  afterAll(() => display.close())

  // The keys are places, named as on a US keyboard: the German layout has Z at KeyY. Its "/" is
  // Shift+7, so "Ctrl+/" is grabbed with 4 | 1 = 5 though it names no Shift. The French 2 needs
  // Shift as well, yet there the row expects the key without it. The last two rows differ in their
  // letter, a Latin K and a Cyrillic one, which sit on different keys.
  it.each<{ layout: "us" | "de" | "fr" | "ua"; accelerator: string; keys: TestKey[] }>([
    { layout: "us", accelerator: "Ctrl+Alt+K", keys: ["ControlLeft", "AltLeft", "KeyK"] },
    { layout: "us", accelerator: "Ctrl+Alt+1", keys: ["ControlLeft", "AltLeft", "Digit1"] },
    { layout: "us", accelerator: "Super+Space", keys: ["MetaLeft", "Space"] },
    { layout: "de", accelerator: "Ctrl+Alt+Z", keys: ["ControlLeft", "AltLeft", "KeyY"] },
    { layout: "de", accelerator: "Ctrl+/", keys: ["ControlLeft", "ShiftLeft", "Digit7"] },
    { layout: "fr", accelerator: "Ctrl+Alt+A", keys: ["ControlLeft", "AltLeft", "KeyQ"] },
    { layout: "fr", accelerator: "Ctrl+Alt+2", keys: ["ControlLeft", "AltLeft", "Digit2"] },
    { layout: "ua", accelerator: "Ctrl+Alt+K", keys: ["ControlLeft", "AltLeft", "KeyK"] },
    { layout: "ua", accelerator: "Ctrl+Alt+К", keys: ["ControlLeft", "AltLeft", "KeyR"] }
  ])("hears $accelerator on a keyboard of the layout $layout", async (row) => {
    keyboard.setLayout(row.layout)
    expect(await isBound(grabs, row.accelerator)).toBe(true)
    await keyboard.press(...row.keys)
    await soon(() => heard).toEqual([row.accelerator, `${row.accelerator} up`])
    await grabs.unregister(row.accelerator)
    await keyboard.press(...row.keys)
    // Its answer comes over the same connection as the key events, so a press that was still heard
    // would be in the array before the count below.
    expect(await isBound(grabs, "Ctrl+Alt+Y")).toBe(true)
    await grabs.unregister("Ctrl+Alt+Y")
    expect(heard).toHaveLength(2)
  })

  it("follows a key to its place on another layout, with Num Lock on too", async () => {
    keyboard.setLayout("us")
    expect(await isBound(grabs, "Ctrl+Alt+A")).toBe(true)
    keyboard.setLayout("fr")
    // Num Lock adds 16 to the state of each press: Ctrl+Alt gives 4 | 8 | 16 = 28, which the mask
    // 77 brings back to 12.
    await keyboard.press("NumLock")
    // Presses again on each try, since nobody hears the key at its new place until the grabs have
    // followed the layout.
    await soon(async () => {
      await keyboard.press("ControlLeft", "AltLeft", "KeyQ")
      return heard[0]
    }).toBe("Ctrl+Alt+A")
    // The lock would otherwise stay on for the tests that follow.
    await keyboard.press("NumLock")
    await soon(() => heard.at(-1)).toBe("Ctrl+Alt+A up")
    await grabs.unregister("Ctrl+Alt+A")
  })

  it("tells one press and one release of a key that is held and repeats", async () => {
    keyboard.setLayout("us")
    // A try that failed would have left it bound, and nobody would be told again.
    await grabs.unregister("Ctrl+Alt+K")
    await isBound(grabs, "Ctrl+Alt+K")
    await keyboard.hold("ControlLeft", "AltLeft", "KeyK")
    for (let repeat = 0; repeat < 3; repeat++) {
      // Comes as a release and a press of one moment, which the gap of 15 ms tells from a real
      // one. Taken for real, three repeats would make eight entries instead of two.
      await keyboard.repeat("KeyK")
    }
    await keyboard.release("ControlLeft", "AltLeft", "KeyK")
    await soon(() => heard).toEqual(["Ctrl+Alt+K", "Ctrl+Alt+K up"])
    await grabs.unregister("Ctrl+Alt+K")
  })

  it("hears each of many quick taps, with its length, when it was busy meanwhile", async () => {
    keyboard.setLayout("us")
    await isBound(grabs, "Ctrl+Alt+K")
    const lengths: number[] = []
    const note = (_accelerator: string, heldMs: number) => void lengths.push(heldMs)
    grabs.on("released", note)
    await keyboard.tapUnheard(10, "ControlLeft", "AltLeft", "KeyK")
    // The order counts too: when a press is there before the last release was told, that release
    // has to be told first. The slice takes off the last comma.
    await soon(() => heard.join()).toBe("Ctrl+Alt+K,Ctrl+Alt+K up,".repeat(10).slice(0, -1))
    // The lengths come from the server's times in the events, so hearing them late must not
    // stretch them.
    expect(lengths.every((length) => length >= 25 && length < 200)).toBe(true)
    grabs.off("released", note)
    await grabs.unregister("Ctrl+Alt+K")
  })

  it("says that another program has the keys", async () => {
    const other = await open()
    expect(await isBound(other, "Ctrl+Alt+T")).toBe(true)
    // Each side asks for the keys once per state of the locks, and one refusal is enough for
    // false.
    expect(await isBound(grabs, "Ctrl+Alt+T")).toBe(false)
  })
})

/** Registers the keys and waits for the answer. */
function isBound(grabs: X11KeyGrabs, accelerator: string): Promise<boolean> {
  return new Promise((resolve) => {
    // Takes the next answer, whichever keys it is for, so two calls must not overlap. Keys that
    // are registered already bring no answer, and the promise would stay open.
    grabs.once("resolved", (_accelerator, isBound) => resolve(isBound))
    grabs.register(accelerator)
  })
}
