/*
 * Checks in a browser that markdown stays steady while it is being written. Each test redraws the
 * same component with ever longer beginnings of a text and measures positions, column widths or
 * the length of what is shown. The stylesheet is loaded because the measurements depend on it.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { EnglishTexts } from "../../base/i18n/index.ts"
import { WendleMarkdown } from "./chat/WendleMarkdown.tsx"
import { draw } from "./fixtures/draw.ts"
import { answerText } from "./gallery/answerText.ts"
import "../../base/design-system/styles.css"

function view(text: string) {
  return (
    <EnglishTexts>
      <WendleMarkdown isDone={false}>{text}</WendleMarkdown>
    </EnglishTexts>
  )
}

/** Once it is complete, a table takes its widths from all of its rows. */
const cellsOfOpenTables = ".markdown-rich-table:not([data-table-html]) tr:not(:last-child) > *"

it("moves nothing above the line that is being written", async () => {
  await page.viewport(900, 4000)
  const { element, redraw } = draw(view(answerText))
  // Waits until both formulas are drawn, so that the loop does not begin before then.
  await expect.poll(() => element.querySelectorAll("math")).toHaveLength(2)
  const moves: string[] = []
  let before = new Map<Element, DOMRect>()
  for (let end = 1; end <= answerText.length; end += 3) {
    redraw(view(answerText.slice(0, end)))
    const blocks = [...element.querySelectorAll(`.markdown > *, li, ${cellsOfOpenTables}`)]
    const places = new Map(blocks.map((block) => [block, block.getBoundingClientRect()]))
    for (const [block, place] of places) {
      const last = before.get(block)
      // A block that was not there in the step before has no last place and cannot have moved.
      const distance = last && Math.hypot(place.x - last.x, place.y - last.y)
      if (distance) moves.push(`${block.textContent}: ${distance} px`)
    }
    before = places
  }
  // The moves are collected as text, so a failure names the blocks and their distances.
  expect(moves).toEqual([])
}, 60_000)

const columnsOf = (element: HTMLElement) =>
  Array.from(element.querySelectorAll("th"), (header) => header.getBoundingClientRect().width)

it("gives a table the same columns, however its rows come", () => {
  const rows = ["| 1 | Stop |", "| 2 | Wait for the next bus |", "| 3 and 4 | Go |"]
  const text = ["| | What |", "|--|--|", ...rows, "", "End"].join("\n")
  const write = (step: number) => {
    const { element, redraw } = draw(view(""))
    for (let end = 1; end < text.length - 5; end += step) redraw(view(text.slice(0, end)))
    // Cuts off the two line breaks and "End", 5 characters in all. The table is then still the
    // last thing in the text and counts as open; the full text completes it.
    redraw(view(text.slice(0, -5)))
    const open = columnsOf(element)
    redraw(view(text))
    return [open, columnsOf(element)]
  }
  const [open, complete] = write(1)
  // Steps of 7 and 50 characters can bring several rows at once, and must end with the same widths
  // as single characters.
  expect(write(7)).toEqual([open, complete])
  expect(write(50)).toEqual([open, complete])
  expect(columnsOf(draw(view(text)).element)).toEqual(complete)
})

it("draws a long text in larger pieces, never less of it, and all of it in the end", async () => {
  // 2000 times 19 characters make 38,000, beyond the 20,000 from which a text is held back.
  const text = "Words after words. ".repeat(2000)
  const { element, redraw } = draw(view(""))
  const lengths: number[] = []
  for (let end = 0; end <= text.length; end += 500) {
    redraw(view(text.slice(0, end)))
    lengths.push(element.textContent.length)
    // Gives timers a chance to run, since the held back pieces are added by one.
    if (end % 5000 === 0) await new Promise((resolve) => setTimeout(resolve))
  }
  expect(lengths).toEqual(lengths.toSorted((a, b) => a - b))
  // The rest arrives after the loop, hence the polling.
  await expect.poll(() => element.textContent).toBe(text.trimEnd())
})
