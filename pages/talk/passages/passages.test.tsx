/*
 * Follows a selection from the page to a comment in a real browser, since layout, ranges and
 * pointer events are what is tested. Each test fills a fresh `root` with markup and lets `select`
 * build a range from words in it. The range is then read as a passage and found again, measured
 * into bands, or offered to the popover.
 */
import { createRoot } from "react-dom/client"
import { beforeEach, expect, it, onTestFinished } from "vitest"
import { page, userEvent } from "vitest/browser"
import { EnglishTexts } from "../../base/i18n/index.ts"
import { getVisibleRangeBoundingRect, measureSelection } from "./geometry/rangeBoxes.ts"
import { toBands } from "./geometry/selectionBands.ts"
import { ReviewCommentSelectionPopover } from "./popover/ReviewCommentSelectionPopover.tsx"
import { buildRenderedText } from "./text/renderedText.ts"
import {
  findReviewCommentAnchorElement,
  getReviewCommentSelection
} from "./text/reviewCommentSelection.ts"

let root: HTMLElement
beforeEach(() => {
  root = document.body.appendChild(document.createElement("div"))
  // Vitest runs the function returned here after each test.
  return () => root.remove()
})

/**
 * Reaches from the start of the first words to the end of the last. Both must lie within one text
 * node: "The tide" would not be found in `answer`, because "tide" has a node of its own. The first
 * match on the page counts.
 */
function select(from: string, until: string): Range {
  const range = document.createRange()
  const texts = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
  const find = (words: string) => {
    // Each search starts at the top again. Without this, a search for the same words twice would
    // already be past them.
    texts.currentNode = root
    while (texts.nextNode()) {
      const place = (texts.currentNode as Text).data.indexOf(words)
      if (place >= 0) return [texts.currentNode, place] as const
    }
    throw new Error(`No "${words}"`)
  }
  range.setStart(...find(from))
  const [end, place] = find(until)
  range.setEnd(end, place + until.length)
  return range
}

/**
 * Without its line breaks the markup has no blank text nodes between the blocks.
 */
const answer = `
<p>The <b>tide</b> turns at noon.</p>
<ul><li><input type="checkbox" disabled> <i>Milk</i><ul><li>Goat</li></ul></li><li>Rind</li></ul>
<div data-non-copyable><button>Copy</button><pre><code>npm test</code></pre></div>
<table><tr><td>One</td><td>Two</td></tr></table>
<p dir="rtl">مدّ وجزر</p>`.replaceAll("\n", "")

it("reads a page as paragraphs, without its buttons", () => {
  root.innerHTML = answer
  expect(buildRenderedText(root).text.split("\n\n")).toEqual([
    "The tide turns at noon.",
    "Milk",
    "Goat",
    "Rind",
    "npm test",
    "One",
    "Two",
    "مدّ وجزر"
  ])
})

// `element` is where the passage begins, even if it ends in another block. A start inside the
// button moves on to the first readable text, and an end inside it falls back to the text before.
it.each([
  { from: "tide", until: "noon", text: "tide turns at noon", element: "P" },
  { from: "noon", until: "Goat", text: "noon.\n\nMilk\n\nGoat", element: "P" },
  { from: "Copy", until: "npm", text: "npm", element: "PRE" },
  { from: "Rind", until: "Copy", text: "Rind", element: "LI" },
  { from: "وجزر", until: "وجزر", text: "وجزر", element: "P" }
])("finds the passage from $from to $until again", ({ from, until, text, element }) => {
  root.innerHTML = answer
  const passage = getReviewCommentSelection(select(from, until), root)
  expect(passage?.selectedText).toBe(text)
  // Another drawing of the same answer.
  root.innerHTML = answer
  // Setting `innerHTML` has replaced every node, so the passage must be found by what it recorded,
  // not by its old range.
  expect(findReviewCommentAnchorElement(passage!, root)?.tagName).toBe(element)
})

it("takes nothing that is empty, outside or unselectable", () => {
  root.innerHTML = `<p>a   b</p><p class="select-none">Label</p>`
  expect(getReviewCommentSelection(select("   ", "   "), root)).toBeNull()
  // The range lies in the first paragraph, outside the root given here.
  expect(getReviewCommentSelection(select("a", "b"), root.lastElementChild!)).toBeNull()
  expect(buildRenderedText(root).text).toBe("a   b")
  // Unselectable text is left out below a root, but is read when it is the root itself.
  expect(buildRenderedText(root.lastElementChild!).text).toBe("Label")
})

it("marks each line once, as far as it can be seen", () => {
  // The frame is 40 pixels high with lines of 20, so two of the wrapped lines show. The bold word
  // splits the first line into several text nodes, which must still give one band.
  root.innerHTML = `<div style="height:40px;overflow:hidden;width:200px;font:16px/20px monospace"><p style="margin:0">one <b>two</b> three four five six seven eight nine ten eleven twelve thirteen</p></div>`
  const range = select("two", "thirteen")
  const frame = root.firstElementChild!.getBoundingClientRect()
  const bands = toBands(measureSelection(range, root))
  expect(bands).toHaveLength(2)
  expect(bands.every(({ bottom }) => bottom <= frame.bottom)).toBe(true)
  expect(getVisibleRangeBoundingRect(range, root).bottom).toBeLessThanOrEqual(frame.bottom)
})

/** As the pointer does at the end of a selection. */
const letGo = (from: string, until: string) => {
  // `addRange` does nothing while the selection already holds a range.
  getSelection()?.removeAllRanges()
  getSelection()?.addRange(select(from, until))
  document.dispatchEvent(new PointerEvent("pointerup"))
}

it("takes a comment on what was selected, though the pointer let go beside it", async () => {
  root.innerHTML = `<div data-part><p>Low tide</p></div><button>Copy</button><div data-part><p>High</p></div>`
  const comments: string[] = []
  const react = createRoot(document.body.appendChild(document.createElement("div")))
  onTestFinished(() => react.unmount())
  react.render(
    <EnglishTexts>
      <ReviewCommentSelectionPopover
        frame={{ current: root }}
        rootSelector="[data-part]"
        onAdd={({ passage }, comment) => comments.push(`${passage.selectedText}: ${comment}`)}
      />
    </EnglishTexts>
  )
  const offer = page.getByRole("button", { name: "Comment" })
  // React renders later, so the first pointer events may come before anything listens. Each
  // attempt selects again and then looks for the button.
  await expect.poll(() => (letGo("tide", "Copy"), offer.query())).not.toBeNull()
  await offer.click()
  await userEvent.keyboard("When?{Enter}")
  expect(comments).toEqual(["tide: When?"])

  // Nobody could tell which of two answers it is about.
  letGo("tide", "High")
  await expect.element(offer).not.toBeInTheDocument()
})
