/*
 * Measures how quickly the slide editor responds in a real browser page: typing, pointer moves,
 * drags, the rail of slides and saving. All measures share one page, which shows either a deck or
 * a bare page for comparison, and `current` remembers which deck is open. Most results are times
 * of the main thread or its longest task; typing is counted in frames. Some limits are fixed,
 * others are a multiple of the same act on something simpler.
 */
import { randomFillSync } from "node:crypto"
import type { Page } from "playwright"
import { picture, shape, textBox } from "#engines/presentation/fixtures/deckElements.ts"
import { writeDeck } from "#engines/presentation/fixtures/writeDeck.ts"
import { measureMainThread, openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

let opened: Promise<Page> | undefined
/**
 * The promise is kept, not the page, so that callers who come while it still opens share it too.
 */
const openPage = () =>
  (opened ??= openBenchPage("editors/slides/bench/index.html", { width: 1400, height: 900 }))

/** The deck that is open, so that the same one isn't opened again. */
let current: Uint8Array | null = null

async function openDeck(deck: Uint8Array): Promise<Page> {
  const page = await openPage()
  // Decks are compared by reference: the constants below are opened once in a row, while a newly
  // written deck is opened even if its content is alike.
  if (current !== deck) {
    await page.evaluate(
      (base64) => (globalThis as unknown as BenchPage).openDeck(base64),
      Buffer.from(deck).toString("base64")
    )
  }
  current = deck
  return page
}

async function openBare(): Promise<Page> {
  const page = await openPage()
  await page.evaluate(() => (globalThis as unknown as BenchPage).showBare())
  // The bare page has taken the place of the deck, so the next `openDeck` has to load it again,
  // even if it is the same one.
  current = null
  return page
}

interface BenchPage {
  readonly openDeck: (base64: string) => Promise<void>
  readonly showEditor: () => Promise<number>
  readonly showBare: () => void
  readonly watchDrawn: () => number[]
  readonly watchTyped: () => number[]
  readonly saveDeck: () => Promise<string>
}

const words = (count: number): string =>
  Array.from(
    { length: count },
    (_, place) => ["milk", "cheese", "harbour", "tide"][place % 4]
  ).join(" ")
const at = [0.3, 0.3, 12, 1] as const
const short = writeDeck({ slides: [[textBox("Words", { at })]] })
const long = writeDeck({ slides: [[textBox(words(2000), { at })]] })
/**
 * 20 shapes in each of 10 rows, 0.6 apart across and 0.7 down. Each is 0.5 wide and high, so they
 * don't overlap.
 */
const crowded = writeDeck({
  slides: [
    Array.from({ length: 200 }, (_, place) =>
      shape({ at: [(place % 20) * 0.6, Math.floor(place / 20) * 0.7, 0.5, 0.5] })
    )
  ]
})
const manySlides = (count: number) =>
  writeDeck({ slides: Array.from({ length: count }, (_, place) => [textBox(`Slide ${place}`)]) })
const fifty = manySlides(50)
const fiveHundred = manySlides(500)
/**
 * A function, so that 50 MB are made only when this measure runs. Random bytes can hardly be
 * compressed, which keeps the deck that large.
 */
const heavy = () =>
  writeDeck({
    slides: Array.from({ length: 10 }, () => [
      textBox("Words", { at }),
      picture(randomFillSync(new Uint8Array(5_000_000)))
    ])
  })

const KEYS = 100

/** Frames until the letter is there, at the slowest 5 of 100 key presses. */
async function typeInto(page: Page, watch: "watchDrawn" | "watchTyped"): Promise<number> {
  // The handle points to an array that stays in the page and is filled while the keys are pressed.
  // Its numbers are fetched only after the last one.
  const frames = await page.evaluateHandle(
    (name) => (globalThis as unknown as BenchPage)[name](),
    watch
  )
  for (let key = 0; key < KEYS; key += 1) {
    await page.keyboard.press("a")
    await page.waitForTimeout(40)
  }
  const measured = await frames.jsonValue()
  // With 100 numbers this is index 95 of the sorted ones, the quickest of the slowest five.
  // Without any numbers the result is NaN rather than a good value.
  return measured.toSorted((a, b) => a - b)[Math.floor(measured.length * 0.95)] ?? Number.NaN
}

async function typeIntoSlide(deck: Uint8Array): Promise<number> {
  const page = await openDeck(deck)
  // With `force`, Playwright clicks without first checking that the text itself would receive the
  // click.
  await page.locator("section tspan").first().click({ force: true })
  const drawn = await typeInto(page, "watchDrawn")
  await page.keyboard.press("Escape")
  const bare = await openBare()
  await bare.getByRole("textbox", { name: "Bare" }).click()
  // What a bare field needs on the same machine is taken off, so only the frames that the editor
  // adds are left. The result can be zero or less.
  return drawn - (await typeInto(bare, "watchTyped"))
}

async function drag(page: Page, x: number, y: number): Promise<number> {
  await page.mouse.move(x, y)
  await page.mouse.down()
  // The first small move starts the drag before the measuring begins, so its cost isn't counted.
  await page.mouse.move(x + 5, y + 5)
  const spent = await measureMainThread(page, async () => {
    for (let step = 0; step < 60; step += 1) {
      await page.mouse.move(x + 10 + step * 2, y + 10 + step)
      // Resolves with the next frame. Without it the moves could come faster than the page draws,
      // and several would share one frame.
      await page.evaluate("new Promise(requestAnimationFrame)")
    }
  })
  await page.mouse.up()
  return spent
}

async function longestTask(page: Page, act: () => Promise<unknown>): Promise<number> {
  const tasks = await page.evaluateHandle(() => {
    // Browsers report a task as long only from 50 ms on. The zero is the result when there was
    // none, as `Math.max` of nothing would be -Infinity.
    const durations: number[] = [0]
    new PerformanceObserver((list) =>
      durations.push(...list.getEntries().map(({ duration }) => duration))
    ).observe({ type: "longtask" })
    return durations
  })
  await act()
  // The observer hears of a task only after it has ended, so the last ones get time to arrive.
  await page.waitForTimeout(300)
  return Math.max(...(await tasks.jsonValue()))
}

/**
 * The deck is opened before the measuring; the number comes from the page itself.
 */
const showRail = async (deck: Uint8Array): Promise<number> =>
  (await openDeck(deck)).evaluate(() => (globalThis as unknown as BenchPage).showEditor())

export default [
  {
    name: "a letter on the slide after a letter in a bare text field, for 95 of 100",
    measure: () => typeIntoSlide(short),
    unit: "frames",
    limit: 2,
    runs: 1
  },
  {
    name: "the same in a text of 2,000 words",
    measure: () => typeIntoSlide(long),
    unit: "frames",
    limit: 4,
    runs: 1
  },
  {
    name: "moving the pointer over a text of 2,000 words",
    async measure() {
      const page = await openDeck(long)
      return await longestTask(page, async () => {
        for (let step = 0; step < 30; step += 1) await page.mouse.move(300 + step * 9, 300 + step)
      })
    },
    limit: 50,
    runs: 3
  },
  {
    name: "a drag among 200 elements, against one of a bare box",
    async measure() {
      const page = await openDeck(crowded)
      // Counted from zero, this is column 5 of row 5, so the dragged shape has others on all
      // sides.
      const box = await page.locator("section [data-element]").nth(105).boundingBox()
      return await drag(page, box!.x + box!.width / 2, box!.y + box!.height / 2)
    },
    limit: {
      times: 3,
      // The same 60 steps with a bare box. The drag on the slide may take three times as long,
      // whatever the speed of the machine.
      async of() {
        const page = await openBare()
        return await drag(page, 440, 440)
      }
    },
    runs: 3
  },
  {
    name: "a rail of 500 slides, against one of 50",
    // Ten times the slides may take only half as long again, which fails if the work grows with
    // the length of the deck.
    measure: () => showRail(fiveHundred),
    limit: { times: 1.5, of: () => showRail(fifty) }
  },
  {
    name: "the longest task while 500 slides are scrolled and sorted",
    async measure() {
      const page = await openDeck(fiveHundred)
      const rail = page.getByRole("button", { name: "Slide 3", exact: true })
      // The wheel turns whatever is under the pointer, so it has to be over the rail first.
      await rail.hover()
      return await longestTask(page, async () => {
        for (let step = 0; step < 40; step += 1) {
          await page.mouse.wheel(0, 400)
          await page.evaluate("new Promise(requestAnimationFrame)")
        }
        // The pointer hasn't moved since the hover, so this takes hold of what has been scrolled
        // under it. The 20 moves then drag it from y 300 to 490.
        await page.mouse.down()
        for (let step = 0; step < 20; step += 1) {
          const { x, y } = { x: 80, y: 300 + step * 10 }
          await page.mouse.move(x, y)
          await page.evaluate("new Promise(requestAnimationFrame)")
        }
        await page.mouse.up()
      })
    },
    limit: 50,
    runs: 3
  },
  {
    name: "the longest task while a deck of 50 MB is saved",
    async measure() {
      // Writing and opening the deck come before `longestTask`, so they don't count.
      const page = await openDeck(heavy())
      await page.locator("section tspan").first().click({ force: true })
      // Changes the deck by one letter before it is saved, and Escape ends the typing.
      await page.keyboard.type("a")
      await page.keyboard.press("Escape")
      return await longestTask(page, () =>
        page.evaluate(() => (globalThis as unknown as BenchPage).saveDeck())
      )
    },
    limit: 50,
    runs: 1
  }
] satisfies Bench[]
