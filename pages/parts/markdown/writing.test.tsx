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

it("moves nothing above the line that is being written", async () => {
  await page.viewport(900, 4000)
  const { element, redraw } = draw(view(answerText))
  await expect.poll(() => element.querySelectorAll("math"), { timeout: 10_000 }).toHaveLength(2)
  const moves: string[] = []
  let before = new Map<Element, DOMRect>()
  for (let end = 1; end <= answerText.length; end += 3) {
    redraw(view(answerText.slice(0, end)))
    const blocks = [...element.querySelectorAll(".markdown > *, li, tr:not(:last-child) > *")]
    const places = new Map(blocks.map((block) => [block, block.getBoundingClientRect()]))
    for (const [block, place] of places) {
      const last = before.get(block)
      const distance = last && Math.hypot(place.x - last.x, place.y - last.y)
      if (distance) moves.push(`${block.textContent}: ${distance} px`)
    }
    before = places
  }
  expect(moves).toEqual([])
}, 60_000)

it("draws a long text in larger pieces, never less of it, and all of it in the end", async () => {
  const text = "Words after words. ".repeat(2000)
  const { element, redraw } = draw(view(""))
  const lengths: number[] = []
  for (let end = 0; end <= text.length; end += 500) {
    redraw(view(text.slice(0, end)))
    lengths.push(element.textContent.length)
    if (end % 5000 === 0) await new Promise((resolve) => setTimeout(resolve))
  }
  expect(lengths).toEqual(lengths.toSorted((a, b) => a - b))
  await expect.poll(() => element.textContent).toBe(text.trimEnd())
})
