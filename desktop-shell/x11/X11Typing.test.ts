/*
 * Pastes texts into real programs and checks both what arrives there and what the clipboard holds
 * afterwards. Before each test `clipboard`, on a connection of its own, offers the same copied
 * content, and after a paste a new reader must find it again. The programs stay open until the
 * end, so the number started so far is also the number of windows that the manager should list,
 * and the newest should have the keyboard.
 */
import { spawn, type ChildProcess } from "node:child_process"
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from "vitest"
import { appOrigin, startTestShell } from "../fixtures/startTestShell.ts"
import { Connection } from "./Connection.ts"
import { hasDisplayPrograms, startDisplay } from "./fixtures/startDisplay.ts"
import { useKeyboard } from "./fixtures/useKeyboard.ts"
import { Selection, type SelectionContent } from "./Selection.ts"
import { X11Desktop } from "./X11Desktop.ts"

/**
 * The length shows a lost part and the last 20 bytes a shifted one, without 700,001 bytes in the
 * message of a failed test.
 */
const summary = (content: SelectionContent) =>
  Array.from(content, ([form, { type, data }]) => [form, type, data.length, data.subarray(-20)])
const eventually = (check: () => unknown) => vi.waitFor(check, { timeout: 10_000 })

describe.skipIf(!hasDisplayPrograms)("typing into other programs", () => {
  const folder = mkdtempSync(join(tmpdir(), "typing-"))
  const programs: ChildProcess[] = []
  let display: Awaited<ReturnType<typeof startDisplay>>
  let keyboard: Awaited<ReturnType<typeof useKeyboard>>
  let server: Connection
  let desktop: X11Desktop
  let clipboard: Selection
  let copied: SelectionContent

  beforeAll(async () => {
    display = await startDisplay()
    vi.stubEnv("DISPLAY", display.env.DISPLAY)
    keyboard = await useKeyboard(display.env.DISPLAY)
    server = await Connection.open(display.env.DISPLAY)
    desktop = new X11Desktop(display.env)
    const fileManager = await Connection.open(display.env.DISPLAY)
    clipboard = new Selection(fileManager, "CLIPBOARD")
    // Other atoms would do as well, as long as Selection does not leave them out when it reads: it
    // only compares the numbers.
    const [files, picture] = [fileManager.atom("WM_CLASS"), fileManager.atom("WM_HINTS")]
    copied = new Map([
      [files, { type: files, format: 8, data: Buffer.from("file:///home/ada/plan.pdf") }],
      // More than the server carries at once.
      [picture, { type: picture, format: 8, data: Buffer.alloc(700_001, "picture") }]
    ])
  })
  // A paste or a keeper in the test before may have taken the clipboard over, so it is claimed
  // anew.
  beforeEach(() => clipboard.offer(copied))
  afterAll(async () => {
    for (const program of programs) program.kill()
    display.close()
    rmSync(folder, { recursive: true })
  })

  /** Starts a program and waits until it has the keyboard. */
  async function open(program: string, args: readonly string[]): Promise<void> {
    // With this HOME the programs do not find the settings of whoever runs the tests, and what
    // they save there goes with the folder.
    const options = { env: { ...display.env, HOME: folder }, stdio: "ignore" } as const
    programs.push(spawn(program, args, options))
    await hasKeyboard(programs.length)
  }
  /** The window that was opened as the newest of so many. */
  const hasKeyboard = (count: number) =>
    eventually(async () => {
      const windows = await server.readNumbers(server.root, "_NET_CLIENT_LIST")
      expect(windows).toHaveLength(count)
      const focus = await new Promise<number>((resolve) =>
        server.client.GetInputFocus((_: unknown, answer: { focus: number }) =>
          resolve(answer.focus)
        )
      )
      // The keyboard may be with an inner window that the manager does not list, so the programs
      // are compared and not the windows.
      expect(server.programOf(focus)).toBe(server.programOf(windows.at(-1)!))
    })
  // Undefined where no place is found, which no expected outcome equals.
  const dictate = async (text: string) => (await desktop.findTypingPlace())?.paste(text)
  const expectCopiedFiles = () =>
    eventually(async () => {
      // A Selection keeps what it has read until it hears of a new owner, so each try starts with
      // a new one that has to ask.
      const reader = new Selection(await Connection.open(display.env.DISPLAY), "CLIPBOARD")
      expect(summary(await reader.read())).toEqual(summary(copied))
    })

  it("writes into an editor", async () => {
    const file = join(folder, "letter")
    writeFileSync(file, "")
    await open("mousepad", [file])
    expect(await dictate("Grüße,\nAda")).toBe("pasted")
    await eventually(async () => {
      // Saves on each try, because the file has only what the editor held at the last save.
      await keyboard.press("ControlLeft", "KeyS")
      expect(readFileSync(file, "utf8")).toBe("Grüße,\nAda")
    })
    await expectCopiedFiles()
  })

  it("writes into a terminal, and nothing that its shell would run", async () => {
    const file = join(folder, "line")
    await open("xterm", ["-e", `cat > ${file}`])
    expect(await dictate("remove it\nnot yet\r\u0004")).toBe("pasted")
    await keyboard.press("Enter")
    await eventually(() => expect(readFileSync(file, "utf8")).toBe("remove it not yet\n"))
    await expectCopiedFiles()
  })

  it("writes into a browser", async () => {
    const shell = startTestShell("<textarea autofocus></textarea>", display.env)
    try {
      const { page } = shell.openWindow()
      await page.load(`${appOrigin}/`)
      // The shell's window is not among the programs, hence one more.
      await hasKeyboard(programs.length + 1)
      await eventually(async () => expect(await page.evaluate("document.hasFocus()")).toBe(true))
      expect(await dictate("Dear Ada")).toBe("pasted")
      await eventually(async () => {
        expect(await page.evaluate(`document.querySelector("textarea").value`)).toBe("Dear Ada")
      })
      await expectCopiedFiles()
    } finally {
      // A window left open would make the counts of the later tests wrong by one.
      await shell.close()
    }
  })

  it("waits for held keys, and leaves a window alone that got the keyboard later", async () => {
    const file = join(folder, "held")
    await open("xterm", ["-e", `cat > ${file}`])
    const place = await desktop.findTypingPlace()
    await keyboard.hold("AltLeft")
    // Not awaited, as it should still be under way when Alt is let go. The pause gives a paste
    // that does not wait the time to go wrong.
    const outcome = place?.paste("by voice")
    await new Promise((resolve) => setTimeout(resolve, 200))
    await keyboard.release("AltLeft")
    expect(await outcome).toBe("pasted")
    await keyboard.press("Enter")
    await eventually(() => expect(readFileSync(file, "utf8")).toBe("by voice\n"))

    await open("xterm", [])
    // The place still means the first terminal, but the second has the keyboard now. The text must
    // reach neither of them, nor stay on the clipboard.
    expect(await place?.paste("secret")).toBe("elsewhere")
    await expectCopiedFiles()
  })

  it("leaves on the clipboard what a window does not take", async () => {
    // Makes this xterm ignore Shift+Insert, with which it otherwise pastes, so the text is not
    // fetched.
    await open("xterm", ["-xrm", "*VT100.translations: #override Shift<Key>Insert: ignore()"])
    expect(await dictate("by voice")).toBe("copied")
    // The clipboard belongs to the pasting side by now, so read() asks there. The text is offered
    // in two forms, hence twice.
    const texts = Array.from((await clipboard.read()).values(), ({ data }) => data.toString())
    expect(texts).toEqual(["by voice", "by voice"])
  })

  it("leaves the copied files to the desktop when the app ends", async () => {
    await open("xterm", [])
    expect(await dictate("by voice")).toBe("pasted")
    await expectCopiedFiles()
    // As a desktop's keeper of clipboards does it.
    const keeper = await Connection.open(display.env.DISPLAY)
    // Shares the keeper's connection, so both the Selection and the handler below hear each
    // request that comes in.
    const kept = new Selection(keeper, "CLIPBOARD")
    const window = keeper.client.AllocID()
    keeper.client.CreateWindow(window, keeper.root, 0, 0, 1, 1, 0, 0, 0, 0, {})
    keeper.client.SetSelectionOwner(window, keeper.atom("CLIPBOARD_MANAGER"), 0)
    keeper.onEvent(async (event) => {
      // Requests for the clipboard itself name the window of `kept`, which answers them alone.
      // Only those to the keeper's window go on.
      if (event.name !== "SelectionRequest" || event.owner !== window) return
      // Has to be read to the end first: offer() makes `kept` the owner, and the content could no
      // longer be fetched from the app.
      kept.offer(await kept.read())
      // Keeps the requestor and target of the request, by which handOver() knows the answer it
      // waits for.
      const answer = { ...event, name: "SelectionNotify", type: undefined }
      keeper.client.SendEvent(event.requestor, 0, 0, answer)
    })
    // The server must know the keeper before the app looks for one; without an owner there,
    // handOver() returns at once.
    await keeper.heardAll()
    await desktop.leaveClipboard()
    expect(kept.isOurs).toBe(true)
    await expectCopiedFiles()
  })
})
