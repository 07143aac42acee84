/*
 * Measures two things of the running desktop app: how fast its menu appears and how much its tray
 * icon sends while nothing happens. Both measurements share one app and one desktop, started by
 * whichever runs first.
 */
import { spawn } from "node:child_process"
import { once } from "node:events"
import { setTimeout } from "node:timers/promises"
import type { Bench } from "../scripts/measure.ts"
import { OskaApp } from "./driver/OskaApp.ts"
import { TrayDesktop } from "./driver/TrayDesktop.ts"

const benches: readonly Bench[] = [
  { name: "the application menu's paint after its key", measure: openMenu, limit: 50 },
  {
    name: "what the tray sends in 10 s without news",
    measure: countTrayMessages,
    unit: "messages",
    limit: 0,
    runs: 1
  }
]
/**
 * Without a tray desktop there is nothing to measure, and the list is empty.
 */
export default TrayDesktop.isAvailable ? benches : []

const app = await OskaApp.install()
let desktop: TrayDesktop | undefined
process.once("exit", () => void desktop?.close())
/**
 * Holds the promise, not a flag, so later measurements wait for the same start instead of
 * beginning another.
 */
let started: Promise<void> | undefined

async function start(): Promise<void> {
  desktop = await TrayDesktop.open(app)
  await app.startSignedIn()
  await (await app.window.page()).getByRole("textbox", { name: "Message" }).waitFor()
  // The icon is there, and the panel has read it.
  await desktop.panel.labels()
}

/** From when the key goes down, in the page, to the frame that shows the menu. */
async function openMenu(): Promise<number> {
  await (started ??= start())
  const page = await app.window.page()
  // The function returns nothing on purpose: evaluate would wait for a returned promise, and the
  // key that resolves it is pressed only afterwards.
  await page.evaluate(() => {
    window.menuMs = new Promise((resolve) => {
      const measure = async ({ timeStamp }: Event): Promise<void> => {
        while (!document.querySelector(":popover-open")) await new Promise(requestAnimationFrame)
        // The frame that comes next is the one that shows it.
        await new Promise(requestAnimationFrame)
        // Both times count from the same origin: a key at 1000 and a frame at 1032 give 32 ms.
        resolve(performance.now() - timeStamp)
      }
      const hear = (event: Event): void => void measure(event)
      window.addEventListener("keydown", hear, { capture: true, once: true })
    })
  })
  await page.keyboard.press("F10")
  const duration = await page.evaluate(() => window.menuMs)
  await page.keyboard.press("Escape")
  // A menu still open would end the next run's wait at once and make it look too fast.
  await page.waitForFunction(() => !document.querySelector(":popover-open"))
  return duration
}

async function countTrayMessages(): Promise<number> {
  await (started ??= start())
  // Messages from the start have to die down first, as the limit is zero.
  await setTimeout(3000)
  const paths = ["/StatusNotifierItem", "/Menu"]
  const rules = paths.map((path) => `path=${path}`)
  const monitor = spawn("dbus-monitor", ["--profile", ...rules], {
    env: app.environment,
    stdio: ["ignore", "pipe", "ignore"]
  })
  let heard = ""
  monitor.stdout.on("data", (data: Buffer) => (heard += data.toString()))
  await setTimeout(10_000)
  monitor.kill()
  await once(monitor, "exit")
  // The monitor prints a line for each message, and also some that concern neither path. Only
  // lines naming one of the two count.
  return heard.split("\n").filter((line) => paths.some((path) => line.includes(path))).length
}

declare global {
  interface Window {
    menuMs: Promise<number>
  }
}
