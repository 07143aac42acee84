/*
 * Tests fenced code from the Markdown text to what the page shows: colours, copies of the source,
 * drawings and diagrams, along with the helpers that read and compare code. Colours and pictures
 * arrive after the first render, so those checks poll or wait, whereas text and selection are
 * checked at once.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { draw } from "../fixtures/draw.ts"
import { SivoQuorvelMarkdown } from "../SivoQuorvelMarkdown.tsx"
import { areCodeBlockPropsEqual, getCodeText } from "./codeText.ts"
import { formatMultilineJsonStrings } from "./formatMultilineJsonStrings.ts"

function view(text: string, isDone = true) {
  return (
    <EnglishTexts>
      <SivoQuorvelMarkdown isDone={isDone}>{text}</SivoQuorvelMarkdown>
    </EnglishTexts>
  )
}

/**
 * Gives each coloured piece as "name: text". From "color: var(--code-keyword);" the slice drops
 * the start and the last two characters, which leaves "keyword".
 */
function coloursOf(element: HTMLElement): string[] {
  return Array.from(
    element.querySelectorAll("code [style]"),
    (piece) =>
      `${piece.getAttribute("style")?.slice("color: var(--code-".length, -2)}: ${piece.textContent.trim()}`
  )
}

it("colours code while it is written, and keeps what is selected in it", async () => {
  const { element, redraw } = draw(view("```ts\nconst first = 1", false))
  await expect.poll(() => coloursOf(element)).toEqual(["keyword: const", "number: 1"])
  const word = document.createTreeWalker(element.querySelector("code")!, NodeFilter.SHOW_TEXT)
  while (!word.nextNode()?.textContent?.includes("first"));
  // "const" is a piece of its own, so this node begins with a space and offsets 1 to 6 are
  // "first".
  getSelection()!.setBaseAndExtent(word.currentNode, 1, word.currentNode, 6)
  // The code ends with a line break, which puts the closing fence on its own line.
  const code = `const first = 123 // of all\n${"let more\n".repeat(120)}`
  redraw(view(`\`\`\`ts\n${code}\`\`\``))
  // Checked right after the text has grown, and again below once the new colours are there. Either
  // step could replace the selected node.
  expect(String(getSelection())).toBe("first")
  // Three pieces in the first line and one "let" in each of the 120 others make 123.
  await expect.poll(() => coloursOf(element)).toHaveLength(123)
  expect(coloursOf(element).slice(0, 4)).toEqual([
    "keyword: const",
    "number: 123",
    "comment: // of all",
    "keyword: let"
  ])
  expect(element.querySelector("code")?.textContent).toBe(code.trimEnd())
  expect(String(getSelection())).toBe("first")
})

it("shows code of an unknown language as it is", () => {
  const { element } = draw(view("```nonsense\n<b>bold</b>\n```"))
  expect(element.querySelector("code")?.textContent).toBe("<b>bold</b>")
})

it("shows the drawing that finished SVG describes, without what it would run or load", async () => {
  // The script would change the page's title if it ran, which makes the title a witness.
  const svg =
    '<svg width="8" height="8"><script>document.title = "run"</script><rect width="8" height="8"/></svg>'
  const { element, redraw } = draw(view(`\`\`\`svg\n${svg}`, false))
  const drawing = page.getByRole("img", { name: "Drawing" })
  // Without its closing fence the block is unfinished and stays code.
  expect(drawing.elements()).toHaveLength(0)
  redraw(view(`\`\`\`svg\n${svg}\n\`\`\``))
  await expect.element(drawing).toBeVisible()
  expect(document.title).not.toBe("run")
  await page.getByRole("button", { name: "Show code" }).click()
  // The code view shows the source as it was written, script included.
  expect(element.querySelector("code")?.textContent).toBe(svg)
})

it("reads the text of code and compares blocks by it", () => {
  // Strings, numbers and true add their text; null and elements add nothing.
  expect(getCodeText(["a", 1, true, null, <b key="b">c</b>])).toBe("a1true")
  const block = { children: "a", node: {}, isStreaming: false }
  // A new node object and another shape of the same text count as equal, which spares a redraw.
  // The next check makes the end of streaming count as a change, since a drawing appears then.
  expect(areCodeBlockPropsEqual(block, { ...block, children: ["a"], node: {} })).toBe(true)
  expect(areCodeBlockPropsEqual(block, { ...block, isStreaming: true } as typeof block)).toBe(false)
  expect(areCodeBlockPropsEqual(block, { ...block, children: "b" })).toBe(false)
})

// An escaped line break inside a string becomes a real one, while escaped quotes stay. JSON that
// doesn't parse comes back unchanged.
it.each([
  ['{"a":"one\\r\\ntwo \\"2\\"","b":1}', '{"a":"one\ntwo \\"2\\"","b":1}'],
  ['{"a":"one\\ntwo"', '{"a":"one\\ntwo"']
])("shows the lines of texts in %j", (json, text) => {
  expect(formatMultilineJsonStrings(json)).toBe(text)
})

it("draws a finished diagram, and names the line that keeps one from being drawn", async () => {
  const { element, redraw } = draw(view("```mermaid\ngraph LR\n  a[Milk] --> b[Cheese]", false))
  const diagram = page.getByRole("img", { name: "Diagram: Milk, Cheese" })
  expect(diagram.elements()).toHaveLength(0)
  redraw(view("```mermaid\ngraph LR\n  a[Milk] --> b[Cheese]\n```"))
  await expect.element(diagram).toBeVisible()
  // The SVG lives in a shadow root, which a query from the document doesn't enter.
  const tree = diagram.element().querySelector("[data-isolated-svg-host]")!.shadowRoot!
  await expect.poll(() => tree.querySelector("svg")?.textContent).toContain("MilkCheese")
  await page.getByRole("button", { name: "Show code" }).click()
  expect(element.querySelector("code")?.textContent).toContain("a[Milk]")
  redraw(view("```mermaid\ngraph LR\n  a[Milk --> b\n```"))
  await expect.element(page.getByText(/of its line 2/)).toBeVisible()
})

const widthOf = (element: Element) => element.getBoundingClientRect().width

it("shows a wide diagram as wide as its place allows", async () => {
  const steps = Array.from({ length: 6 }, (_, step) => `s${step}[Room]`).join(" --> ")
  await mount(view(`\`\`\`mermaid\ngraph LR\n  ${steps}\n\`\`\``))
  const diagram = page.getByRole("img", { name: /^Diagram: Room/ })
  await expect.element(diagram).toBeVisible()
  const picture = () => diagram.element().querySelector("[data-isolated-svg-host]")!
  // DiagramPicture takes --spacing(12) off the full width: 12 steps of 4 px are 48.
  const marginsPx = 48
  await expect
    .poll(() => widthOf(picture()) - widthOf(diagram.element()))
    .toBeCloseTo(-marginsPx, 0)
})
