/*
 * Measures a chat in the running app: how many frames pass before a piece of an answer is painted,
 * how long a long chat takes to open against a short one, the longest task while scrolling to the
 * beginning, and the heap that repeated visits add. One installed app serves all of it.
 * framesUntilPaint starts and ends that app itself, while the other measures share one visitor,
 * which begins with the first call of getVisitor.
 */
import type { Page } from "playwright"
import type { Bench } from "../scripts/measure.ts"
import { ChatVisitor, longChat, onePageChat } from "./driver/ChatVisitor.ts"
import { OskaApp } from "./driver/OskaApp.ts"

const app = await OskaApp.install()

export default [
  {
    name: "frames from an answer's line to its paint, for 95 of 100",
    measure: framesUntilPaint,
    unit: "frames",
    limit: 2,
    runs: 1
  },
  {
    name: "opening a chat of 2,000 messages, against one of 40",
    measure: async () => (await getVisitor()).open(longChat),
    limit: { times: 1.5, of: async () => (await getVisitor()).open(onePageChat) }
  },
  {
    name: "its longest task over 50 ms on the way to its beginning",
    measure: scrollToBeginning,
    limit: 50,
    runs: 1
  },
  {
    name: "heap that three more visits add to the page",
    measure: measureHeapOfVisits,
    unit: "MB",
    limit: 5,
    runs: 1
  }
] satisfies Bench[]

/**
 * Holds the promise and not its result, so calls that overlap wait for the same beginning.
 */
let visitor: Promise<ChatVisitor> | undefined

const getVisitor = (): Promise<ChatVisitor> => (visitor ??= ChatVisitor.begin(app))

async function scrollToBeginning(): Promise<number> {
  const visitor = await getVisitor()
  await visitor.open(longChat)
  const longestTaskMs = await visitor.scrollToBeginning()
  // Leaves the long chat again, so that the next call has to open it anew and the heap is read
  // with the short chat on the page.
  await visitor.open(onePageChat)
  return longestTaskMs
}

async function measureHeapOfVisits(): Promise<number> {
  const visitor = await getVisitor()
  const before = await visitor.measureHeap()
  for (let visit = 0; visit < 3; visit++) await scrollToBeginning()
  return (await visitor.measureHeap()) - before
}

async function framesUntilPaint(): Promise<number> {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  // Has to come before the first question, because only pieces that are read after the patch are
  // noted.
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
  // The value at 95 of 100 in rising order: of 200 counts it is the one at index 190. Without any
  // counts there is nothing at index 0, and the result is NaN.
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
      // A piece waits with the number of the frame in which it arrived. The last read carries no
      // piece, so it is left out.
      if (!piece.done) waiting.push(frame)
      return piece
    }
    // One change settles all pieces that wait. A piece that arrived in frame 10 and changes the
    // page in frame 11 counts 11 - 10 + 1 = 2.
    new MutationObserver(() => {
      // The frame that comes next shows the change.
      window.framesUntilPaint.push(...waiting.map((arrived) => frame - arrived + 1))
      waiting = []
    }).observe(document.body, { subtree: true, childList: true, characterData: true })
  })
}
