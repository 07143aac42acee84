/*
 * Measures how long the overlay takes to show a running time after the shortcut is pressed, less
 * what opening a microphone alone takes in the same page. The first run sets up a sound server, a
 * display and a signed-in app, and later runs share them. Where the display programs or the sound
 * server are lacking, the exported list is empty.
 */
import { setTimeout as wait } from "node:timers/promises"
import type { Page } from "playwright"
import {
  hasDisplayPrograms,
  startDisplay
} from "../../../desktop-shell/x11/fixtures/startDisplay.ts"
import { useKeyboard } from "../../../desktop-shell/x11/fixtures/useKeyboard.ts"
import { OskaApp } from "../../../journeys/driver/OskaApp.ts"
import {
  hasSoundServer,
  SoundServer
} from "../../../main/recording/sound-capture/fixtures/SoundServer.ts"
import type { Bench } from "../../../scripts/measure.ts"

const benches: readonly Bench[] = [
  {
    name: "from the press to the first dictated sound, beyond a bare microphone",
    measure: press,
    limit: 150
  }
]
export default hasDisplayPrograms && hasSoundServer ? benches : []

const keys = ["ControlLeft", "AltLeft", "Space"] as const

interface Desk {
  readonly keyboard: Awaited<ReturnType<typeof useKeyboard>>
  readonly overlay: Page
}
/**
 * Keeps the promise and not its result, so calls that overlap share one setup.
 */
let opened: Promise<Desk> | undefined

const isOverlay = (page: Page): boolean => page.url().endsWith("/dictation.html")

async function sitDown(): Promise<Desk> {
  const sound = new SoundServer()
  const display = await startDisplay()
  const app = await OskaApp.install()
  process.once("exit", () => display.close())
  await sound.start()
  const { DISPLAY } = display.env
  const { PULSE_SERVER } = sound.environment
  Object.assign(app.environment, { DISPLAY, WAYLAND_DISPLAY: "", PULSE_SERVER })
  await app.startSignedIn()
  const context = (await app.window.page()).context()
  while (!context.pages().some(isOverlay)) await wait(100)
  // It has just begun, and the keys are asked for at the same time.
  await wait(3000)
  return { keyboard: await useKeyboard(DISPLAY), overlay: context.pages().find(isOverlay)! }
}

async function press(): Promise<number> {
  const { keyboard, overlay } = await (opened ??= sitDown())
  // The tracks are stopped so that this microphone is no longer open when the shortcut asks for
  // one.
  const bareMs = await overlay.evaluate(async () => {
    const start = performance.now()
    const stream = await navigator.mediaDevices.getUserMedia({ audio: true })
    stream.getTracks().forEach((track) => track.stop())
    return performance.now() - start
  })
  await wait(500)
  // Begins to look before the keys go down and is awaited after; the timeout lets the page draw
  // between two looks.
  const listening = overlay.evaluate(async () => {
    while (!/\d\d:\d\d/.test(document.body.textContent)) {
      await new Promise((resolve) => setTimeout(resolve, 1))
    }
    return Date.now()
  })
  // Date.now on both sides, as performance.now counts from different starts in Node and in the
  // page.
  const pressedAt = Date.now()
  await keyboard.hold(...keys)
  const delayMs = (await listening) - pressedAt
  await wait(500)
  await keyboard.release(...keys)
  // Otherwise the next run could find this run's time still on show.
  await overlay.waitForFunction(() => !/\d\d:\d\d/.test(document.body.textContent))
  return delayMs - bareMs
}
