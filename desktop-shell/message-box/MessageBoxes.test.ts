/*
 * Opens message boxes in a browser and answers them as a user would, with keys, clicks and typed
 * text sent over the protocol. The tests share one shell and one owner window, whose page is
 * loaded before the first of them. Each test starts waiting for the next box, asks its question,
 * acts on the session of the box that appeared and then compares the answer.
 */
import { mkdirSync, mkdtempSync, readdirSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, beforeAll, expect, it, vi } from "vitest"
import type { ProtocolSession } from "../browser/Protocol.ts"
import { inputOf } from "../fixtures/inputOf.ts"
import { soon } from "../fixtures/soon.ts"
import { appOrigin, startTestShell } from "../fixtures/startTestShell.ts"
import { englishFolderTexts } from "../folder-dialog/englishFolderTexts.ts"
import { MessageBoxes } from "./MessageBoxes.ts"

const shell = startTestShell()
const owner = shell.openWindow()
const boxes = new MessageBoxes({
  session: shell.session,
  ...shell.desktop,
  style: () => "",
  folderTexts: () => englishFolderTexts
})

beforeAll(() => owner.page.load(`${appOrigin}/`))
afterAll(() => shell.close())

/** Settles when the next message box is on the screen: before, the browser drops all keys. */
async function nextBox(): Promise<ProtocolSession> {
  const { protocol } = (await shell.session.browser()).process
  const box = await new Promise<ProtocolSession>((resolve) => {
    const stop = protocol.on("Target.attachedToTarget", ({ sessionId, targetInfo }) => {
      // Other targets may attach in the meantime; a box is known by its `data:` address.
      if (!targetInfo.url.startsWith("data:")) return
      stop()
      const opened = protocol.session(sessionId)
      // `askInWindow` fills the document at this same event, so the box may still be empty here.
      // The frames awaited below give it time to be drawn.
      opened.on("Page.domContentEventFired", () => resolve(opened))
    })
  })
  await box.send("Runtime.evaluate", { expression: nextFrames, awaitPromise: true })
  return box
}

const question = {
  type: "warning",
  title: "App",
  message: "The window does not answer",
  buttons: ["Reload", "Wait", "Quit"],
  defaultButton: 1
} as const
/**
 * The first callback runs before a frame is painted, the second only when the next one is due.
 */
const nextFrames = "new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)))"
const pressFirst = { expression: `document.querySelector("button").click()` }

// Enter gives `defaultButton`, which is 1 in `question`. The other three ways end in the
// `cancelButton` of 2 that the test adds.
it.each<{ how: string; answer: number; act: (box: ProtocolSession, abort: () => void) => unknown }>(
  [
    { how: "Enter", answer: 1, act: (box) => inputOf(() => box).key("Enter") },
    { how: "Escape", answer: 2, act: (box) => inputOf(() => box).key("Escape") },
    { how: "closing the box", answer: 2, act: (box) => box.send("Page.close") },
    { how: "an abort", answer: 2, act: (_box, abort) => abort() }
  ]
)("$how answers $answer", async ({ act, answer }) => {
  const abort = new AbortController()
  // Not awaited yet: no box has been asked for, so waiting here would never end.
  const shown = nextBox()
  const answered = boxes.show(owner, { ...question, cancelButton: 2 }, abort.signal)
  await act(await shown, () => abort.abort())
  expect(await answered).toBe(answer)
})

it("can be answered while its owner's page hangs", async () => {
  // The loop never returns, so this promise can't be awaited, and its failure when the page is
  // killed is expected.
  void owner.page.evaluate("for (;;);").catch(() => {})
  const shown = nextBox()
  const answered = boxes.show(owner, question)
  await (await shown).send("Runtime.evaluate", pressFirst)
  expect(await answered).toBe(0)
  await owner.page.kill()
})

it("answers -1 when it is closed and no button stands for that", async () => {
  const shown = nextBox()
  const answered = boxes.show(null, question)
  const box = await shown
  // Without a `cancelButton`, the null of a dismissed box becomes -1 in `show`.
  await inputOf(() => box).key("Escape")
  expect(await answered).toBe(-1)
})

it("gives what the user has written, and nothing when they give up", async () => {
  const signIn = {
    title: "App",
    message: "Sign in to cheese.example",
    fields: [
      { label: "Name", value: "Nora" },
      { label: "Password", isSecret: true }
    ],
    buttons: ["Sign in", "Cancel"]
  } as const
  const ask = async (press: string) => {
    const shown = nextBox()
    const answered = boxes.askForTexts(owner, signIn)
    const box = await shown
    // The text goes where the focus is. The expected answer has it under Password, while Name
    // keeps the value it was given.
    await box.send("Input.insertText", { text: "rind" })
    await inputOf(() => box).key(press)
    return answered
  }
  expect([await ask("Enter"), await ask("Escape")]).toEqual([["Nora", "rind"], null])
})

it("lets the user walk to a folder and make one there, with the keyboard", async () => {
  const home = mkdtempSync(join(tmpdir(), "home-"))
  for (const path of ["Plans/2026", "Photos", ".hidden"]) {
    mkdirSync(join(home, path), { recursive: true })
  }
  // `homedir()` reads this variable on POSIX systems, and the walk starts there. It must be set
  // before the box opens.
  vi.stubEnv("HOME", home)
  const shown = nextBox()
  const answered = boxes.askForFolder(null, "Choose a folder")
  const box = await shown
  const input = inputOf(() => box)
  const look = async (expression: string) =>
    (await box.send("Runtime.evaluate", { expression })).result.value as unknown
  const rows = () =>
    soon(() =>
      look(
        "Array.from(document.querySelectorAll('[role=option]'), (row) => row.textContent).join()"
      )
    )

  // The folder with a leading dot is not listed. The first arrow key reaches Photos and the second
  // Plans, which Enter opens.
  await rows().toBe("Photos,Plans")
  await input.key("ArrowDown")
  await input.key("ArrowDown")
  await input.key("Enter")
  await rows().toBe("2026")
  await look("document.querySelector('input').focus()")
  // A name that leads out of the open folder must be refused with a message, and the box stays
  // open for another try.
  await box.send("Input.insertText", { text: "../2027" })
  await input.key("Enter")
  await soon(() => look("document.querySelector('[role=alert]').textContent")).toContain(
    "not be made"
  )
  await look("document.querySelector('input').value = '2027'")
  await input.key("Enter")
  // The new folder is opened at once, and it is empty.
  await rows().toBe("")
  await look("document.querySelector('.is-default').click()")
  expect(await answered).toBe(join(home, "Plans/2027"))
  // Still Plans, Photos and .hidden: the refused name has made nothing beside them.
  expect(readdirSync(home)).toHaveLength(3)
  vi.unstubAllEnvs()
  rmSync(home, { recursive: true })
})
