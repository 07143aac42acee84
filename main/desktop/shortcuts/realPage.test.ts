/*
 * Checks that shortcuts agree between the main process and real pages, first by calls alone and
 * then with keys pressed on an X11 display. Both suites use openPages, which starts a test shell
 * and serves a small page whose bundle offers a global named script; the tests talk to the page by
 * evaluating expressions on it. The main side comes from startShortcuts and must run before a test
 * expects labels or commands. All tests share one settings file, so whoever changes it has to
 * remove it again.
 */
import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, beforeAll, describe, expect, it, vi } from "vitest"
import type { KeyInput, Page } from "#desktop-shell"
import { bundleScript } from "#scripts/scriptText.ts"
import {
  appCommands,
  matchSivoKeystroke,
  type SivoKeyCombo
} from "#shared/desktop/keybindings/index.ts"
import { bundleMainView } from "../../../bridge/fixtures/bundleMainView.ts"
import { soon } from "../../../desktop-shell/fixtures/soon.ts"
import {
  appOrigin,
  asPage,
  startTestShell
} from "../../../desktop-shell/fixtures/startTestShell.ts"
import {
  hasDisplayPrograms,
  startDisplay
} from "../../../desktop-shell/x11/fixtures/startDisplay.ts"
import { useKeyboard, type TestKey } from "../../../desktop-shell/x11/fixtures/useKeyboard.ts"
import { startShortcuts } from "./fixtures/startShortcuts.ts"
import { getDesktopKeymap } from "./keymap/DesktopKeymap.ts"

const folder = mkdtempSync(join(tmpdir(), "shortcuts-"))
const settingsPath = join(folder, "settings.json")
afterAll(() => rmSync(folder, { recursive: true }))

/** Opens windows whose page has a handler for each command of the app. */
async function openPages(env?: NodeJS.ProcessEnv) {
  // The env tells the shell which display to use; without one it starts with no display given.
  const shell = startTestShell("", env)
  const [bridgeScript, script] = await Promise.all([
    bundleMainView(),
    bundleScript("main/desktop/shortcuts/fixtures/shortcutsPage.ts")
  ])
  // A page has no process global, so the bundle gets one with an empty env put in front of it. Any
  // path that doesn't end in .js answers with the HTML that loads the script.
  shell.session.serve(appOrigin, ({ url }) =>
    url.endsWith(".js")
      ? new Response(`var process = { env: {} }; ${script.code}`)
      : asPage(`<script src="/page.js"></script>`)
  )
  const open = async (): Promise<Page> => {
    const { page } = shell.openWindow({ bridgeScript })
    await page.load(`${appOrigin}/`)
    return page
  }
  return { shell, open }
}

const takeRuns = (page: Page) => page.evaluate("script.takeRuns()")
/**
 * The id goes into the expression as it is, so it must not contain a quote.
 */
const labelOf = (page: Page, commandId: string) => page.evaluate(`script.labelOf("${commandId}")`)

describe("without a display", () => {
  let pages: Awaited<ReturnType<typeof openPages>>
  beforeAll(async () => {
    pages = await openPages()
  })
  afterAll(() => pages.shell.close())

  it("runs what a menu asks for", async () => {
    const main = await startShortcuts(pages.shell, settingsPath, ["openSettings"])
    const page = await pages.open()
    await soon(() => takeRuns(page)).toEqual(["openSettings"])
    await main.dispose()
  })

  it("shows an edited shortcut in every window, also after a restart; a conflict names the other command", async () => {
    const { shell, open } = pages
    const main = await startShortcuts(shell, settingsPath)
    // Two windows, because an edit made in the first must also reach the second.
    const [first, second] = await Promise.all([open(), open()])
    await soon(() => labelOf(second, "newChat")).toBe("Ctrl N")

    const set = (key: string) =>
      first.evaluate(`script.ipc.command("shortcuts.setBindings", {
        commandId: "newChat",
        bindings: [{ type: "chord", key: "${key}", modifiers: ["ctrl"] }]
      })`)
    // Ctrl+K belongs to the command palette, so the edit is refused and the answer names that
    // command.
    expect(await set("k")).toMatchObject({
      ok: false,
      error: { reason: { _tag: "Taken", commandId: "commandPalette", reassignable: true } }
    })
    expect(await set("j")).toEqual({ ok: true, value: undefined })
    for (const page of [first, second]) await soon(() => labelOf(page, "newChat")).toBe("Ctrl J")

    // The second start reads the same settings path, so finding "j" there shows that the edit
    // outlived the first main side.
    await main.dispose()
    const restarted = await startShortcuts(shell, settingsPath)
    expect(getDesktopKeymap().bindings["newChat"]).toMatchObject([{ key: "j" }])
    await restarted.dispose()
    // The keyboard tests use this path too and expect "Ctrl N" for a new chat, which a kept "Ctrl
    // J" would break.
    rmSync(settingsPath)
  })
})

describe.skipIf(!hasDisplayPrograms)("on a real keyboard", () => {
  let display: Awaited<ReturnType<typeof startDisplay>>
  let keyboard: Awaited<ReturnType<typeof useKeyboard>>
  let pages: Awaited<ReturnType<typeof openPages>>
  let main: Awaited<ReturnType<typeof startShortcuts>>
  let page: Page
  const inputs: KeyInput[] = []

  beforeAll(async () => {
    display = await startDisplay()
    keyboard = await useKeyboard(display.env.DISPLAY)
    // openPages hands the display to the shell; this sets it for code that reads the environment
    // of the test process itself.
    vi.stubEnv("DISPLAY", display.env.DISPLAY)
    pages = await openPages(display.env)
    main = await startShortcuts(pages.shell, settingsPath)
    page = await pages.open()
    page.on("before-input-event", (input) => void inputs.push(input))
  })
  afterAll(async () => {
    // The display goes last, since the shell's windows are on it.
    await main.dispose()
    await pages.shell.close()
    display.close()
  })

  /** What the main process makes of the last key that went down. */
  function commandsInMain(): readonly string[] {
    const { bindings, platform } = getDesktopKeymap()
    const layout = pages.shell.desktop.appearance.keyboardLayout
    // Modifiers send keydown events of their own. Control, Shift and Digit1 give three, and the
    // search from the end skips the first two kinds and lands on Digit1, whose input also carries
    // the modifiers.
    const input = inputs.findLast(
      ({ type, code }) => type === "keydown" && !/^(?:Control|Shift)/.test(code)
    )!
    const isPressed = (binding: SivoKeyCombo) =>
      matchSivoKeystroke(binding, input, platform, layout)
    // Returns all commands that match, not just the first, so a second command on the same keys
    // makes the test fail.
    return Object.keys(appCommands).filter((id) => bindings[id]?.some(isPressed))
  }

  // The codes name places on the keyboard, not letters. A slash is Shift+7 on a German layout and
  // Shift with the Period key on a French one, where the KeyZ place types "w". The Ukrainian row
  // has a key that types no Latin letter.
  it.each<{ layout: "us" | "de" | "fr" | "ua"; presses: readonly [TestKey[], string][] }>([
    {
      layout: "us",
      presses: [
        [["ControlLeft", "KeyN"], "newChat"],
        [["ControlLeft", "Slash"], "keyboardShortcuts"],
        [["ControlLeft", "ShiftLeft", "Digit1"], "goToWork"]
      ]
    },
    {
      layout: "de",
      presses: [
        [["ControlLeft", "KeyN"], "newChat"],
        [["ControlLeft", "ShiftLeft", "Digit7"], "keyboardShortcuts"],
        [["ControlLeft", "Digit1"], "goToSession1"]
      ]
    },
    {
      layout: "fr",
      presses: [
        [["ControlLeft", "KeyN"], "newChat"],
        [["ControlLeft", "ShiftLeft", "Period"], "keyboardShortcuts"],
        [["ControlLeft", "Digit1"], "goToSession1"],
        [["ControlLeft", "KeyZ"], "closeTab"]
      ]
    },
    { layout: "ua", presses: [[["ControlLeft", "KeyT"], "newTab"]] }
  ])("keys mean the same to the page and to the main process: $layout", async (row) => {
    keyboard.setLayout(row.layout)
    // The page starts anew under the new layout, and the label shows when it has its shortcuts
    // again.
    await page.reload()
    await soon(() => labelOf(page, "newChat")).toBe("Ctrl N")
    for (const [keys, commandId] of row.presses) {
      // A page that has just loaded may still be without the focus.
      await soon(async () => {
        await keyboard.press(...keys)
        return takeRuns(page)
      }).toContain(commandId)
      // The page has run the command by now, so the last recorded input is from the same press.
      expect(commandsInMain()).toEqual([commandId])
    }
  })
})
