import type { Page } from "playwright"
import type { Bench } from "../scripts/measure.ts"
import { OskaApp } from "./driver/OskaApp.ts"

const app = await OskaApp.install()
process.once("exit", () => void app.kill("main process"))

export default [
  {
    name: "frames from an answer's line to its paint, for 95 of 100",
    measure: framesUntilPaint,
    unit: "frames",
    limit: 2,
    runs: 1
  }
] satisfies Bench[]

async function framesUntilPaint(): Promise<number> {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await countFrames(page)
  for (const question of ["first", "second", "third"]) {
    // The answer quotes it and does nothing else, so each piece of it can be seen.
    await page.getByRole("textbox", { name: "Message" }).fill(`${question} `.repeat(40))
    await page.keyboard.press("Enter")
    await page.getByRole("button", { name: "Stop the answer" }).waitFor()
    await page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })
  }
  const frames = await page.evaluate(() => window.framesUntilPaint)
  await app.end()
  return frames.toSorted((a, b) => a - b)[Math.floor(frames.length * 0.95)] ?? Number.NaN
}

declare global {
  interface Window {
    framesUntilPaint: number[]
  }
}

/** Notes for each piece of a reply how many frames begin until the page shows another text. */
async function countFrames(page: Page): Promise<void> {
  await page.evaluate(() => {
    let frame = 0
    let waiting: number[] = []
    window.framesUntilPaint = []
    const count = (): void => {
      frame++
      requestAnimationFrame(count)
    }
    count()
    const reader = ReadableStreamDefaultReader.prototype
    const read = Reflect.get(reader, "read") as () => ReturnType<typeof reader.read>
    reader.read = async function readAndNote() {
      const piece = await read.call(this)
      if (!piece.done) waiting.push(frame)
      return piece
    }
    new MutationObserver(() => {
      // The frame that comes next shows the change.
      window.framesUntilPaint.push(...waiting.map((arrived) => frame - arrived + 1))
      waiting = []
    }).observe(document.body, { subtree: true, childList: true, characterData: true })
  })
}
