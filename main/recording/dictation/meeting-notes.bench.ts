/*
 * Measures how long it takes to paste a text into a running editor on an X11 display of its own.
 * The editor is opened once and shared by all runs. The waits and the search for the typing place
 * happen before `timed`, so they don't count.
 */
import { spawn, spawnSync } from "node:child_process"
import { setTimeout as wait } from "node:timers/promises"
import {
  hasDisplayPrograms,
  startDisplay
} from "../../../desktop-shell/x11/fixtures/startDisplay.ts"
import { X11Desktop } from "../../../desktop-shell/x11/X11Desktop.ts"
import { timed, type Bench } from "../../../scripts/measure.ts"

/**
 * `spawnSync` sets `error` when a program can't be started. Without the editor or the display
 * programs, no bench is exported.
 */
const isAvailable = hasDisplayPrograms && spawnSync("mousepad", ["--version"]).error === undefined

const benches: readonly Bench[] = [
  { name: "a dictated text in another program after its transcription", measure: paste, limit: 100 }
]
export default isAvailable ? benches : []

let opened: Promise<X11Desktop> | undefined

async function openEditor(): Promise<X11Desktop> {
  const display = await startDisplay()
  const editor = spawn("mousepad", [], { env: display.env, stdio: "ignore" })
  process.once("exit", () => {
    editor.kill()
    display.close()
  })
  const desktop = new X11Desktop(display.env)
  // The editor needs time to appear, so pasting is repeated until it has worked once.
  while ((await (await desktop.findTypingPlace())?.paste("Dear Ada")) !== "pasted") await wait(100)
  return desktop
}

async function paste(): Promise<number> {
  const desktop = await (opened ??= openEditor())
  // The clipboard gets back what it had before the last text.
  await wait(500)
  const place = await desktop.findTypingPlace()
  // People speak for longer.
  await wait(300)
  return timed(() => place?.paste("thank you for the cheese."))
}
