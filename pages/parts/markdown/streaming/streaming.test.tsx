/*
 * Draws Markdown that is still arriving and checks where the caret stands when the text breaks
 * off, and how later text comes in. The second test follows one drawing over time, so its steps
 * depend on their order: the old text, the fading, the whole text, nothing left to fade, and last
 * a text that replaces it.
 */
import { expect, it, vi } from "vitest"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { draw } from "../fixtures/draw.ts"
import { StreamingMarkdown } from "./StreamingMarkdown.tsx"
import "../../../base/design-system/styles.css"

const Anchor = ({ href }: { readonly href: string }) => <a data-to={href}>link</a>
const components = { a: Anchor }

const view = (text: string) => (
  <EnglishTexts>
    <StreamingMarkdown components={components}>{text}</StreamingMarkdown>
  </EnglishTexts>
)

it.each([
  { what: "a paragraph", text: "# Spring\n\nCod is dear.", stands: "p: Cod is dear." },
  { what: "the last item of a list", text: "- One\n- Two", stands: "li: Two" },
  { what: "the last cell", text: "| a | b |\n|--|--|\n| c | d", stands: "td: d" },
  { what: "an open link in bold words", text: "**see [the table](pri", stands: "p: see the table" },
  { what: "code", text: "Run it:\n\n```\nnpm start", stands: null }
])("stands at the end of $what", ({ text, stands }) => {
  const { element } = draw(view(text))
  const block = element.querySelector(".markdown-caret")?.closest("p, li, td")
  // Null when no caret stands in a paragraph, an item or a cell, as the case with code expects.
  expect(block ? `${block.localName}: ${block.textContent}` : null).toBe(stands)
  // A link whose address is cut off shows its words but is no anchor yet.
  expect(element.querySelector("a")).toBeNull()
})

/**
 * The fading ranges are static and cannot give their own text, so a live range with the same ends
 * reads it.
 */
function textOf({ startContainer, startOffset, endContainer, endOffset }: AbstractRange): string {
  const range = document.createRange()
  range.setStart(startContainer, startOffset)
  range.setEnd(endContainer, endOffset)
  return range.toString()
}

const fadingText = () =>
  Array.from(CSS.highlights)
    .flatMap(([, ranges]) => Array.from(ranges, textOf))
    .join("")

it("lets what is new appear softly, letter by letter, and leaves nothing behind", async () => {
  const { element, redraw } = draw(view("Cod"))
  const whole = "Cod is dear 🐟🐟🐟🐟, [see](prices.csv) the table."
  redraw(view(whole))
  // Nothing new is shown in the same moment: the letters wait for a timer.
  expect(element.textContent).toBe("Cod")
  await expect.poll(fadingText).toContain("is")
  // Each fish takes two UTF-16 units, so a cut between them would leave half a character here.
  expect(element.textContent.isWellFormed()).toBe(true)
  // "see" becomes "link" because `Anchor` draws its own word and ignores its children.
  await vi.waitFor(
    () => expect(element.textContent).toBe("Cod is dear 🐟🐟🐟🐟, link the table."),
    3000
  )
  expect(element.querySelector("a")?.dataset["to"]).toBe("prices.csv")
  await expect.poll(fadingText).toBe("")
  // This text does not begin with the old one, so it has to stand there at once, with no waiting.
  redraw(view("Nothing of it was right."))
  expect(element.textContent).toBe("Nothing of it was right.")
})
