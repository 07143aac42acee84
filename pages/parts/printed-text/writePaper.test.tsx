/*
 * Runs writePaper and opens the HTML it returns in a frame, so that the checks see a finished page
 * and not the React tree behind it. One test covers what a text can contain, the other long texts
 * and cancelling.
 */
import { expect, it, onTestFinished } from "vitest"
import { writePaper } from "./writePaper.tsx"

/** As the browser that prints it sees it. */
async function openPaper(html: string): Promise<Document> {
  const frame = document.createElement("iframe")
  frame.srcdoc = html
  document.body.append(frame)
  onTestFinished(() => frame.remove())
  // The load event waits for the pictures too, so their sizes can be read afterwards.
  await new Promise((resolve) => frame.addEventListener("load", resolve))
  return frame.contentDocument!
}

const shown = (paper: Document, selector: string) =>
  Array.from(paper.querySelectorAll(selector), (element) => element.textContent)

it("shows diagrams, formulas and done tasks at once, and tells no server who prints", async () => {
  const body = `# Year

![Harbour](https://example.com/harbour.png) ![Pasted](data:image/gif;base64,R0lGODlhAQABAAAAACw=)

$a^2$ litres

- [x] Milked

\`\`\`mermaid
flowchart LR
  a[Farm] --> b[Press]
\`\`\`

\`\`\`mermaid
no diagram
\`\`\`

\`\`\`text
flowchart LR
  a[Farm] --> b[Press]
\`\`\`
`
  const paper = await openPaper(await writePaper({ title: "Dairy", body }))
  // The given title names the document and stands as a heading above the one in the text.
  expect([paper.title, ...shown(paper, "h1")]).toEqual(["Dairy", "Dairy", "Year"])
  expect(paper.body.textContent).toContain("Harbour")
  // The first block became a picture and has no text left. The third has the same source but is
  // marked as text, so it stays code.
  expect(shown(paper, ".markdown-fenced-code-root")).toEqual([
    "",
    expect.stringContaining("no diagram"),
    expect.stringContaining("flowchart LR")
  ])
  expect(shown(paper, ".markdown-formula msup")).toEqual(["a2"])
  expect(paper.querySelector("input")?.checked).toBe(true)
  const [pasted, picture, ...others] = Array.from(paper.images)
  expect([pasted?.alt, picture?.src.slice(0, 18), others]).toEqual([
    "Pasted",
    "data:image/svg+xml",
    []
  ])
  expect(picture!.naturalWidth).toBeGreaterThan(100)
})

it("writes all of a long text, unless nobody wants it any more", async () => {
  // One more than a multiple of the 200 blocks drawn at once, so a last piece with a single block
  // must come out as well.
  const lines = Array.from({ length: 1001 }, (_, index) => `Line ${index}`)
  const body = lines.join("\n\n")
  const paper = await openPaper(await writePaper({ body }))
  expect(shown(paper, "p")).toEqual(lines)
  // Without a title or any heading, the first paragraph names the document.
  expect(paper.title).toBe("Line 0")
  const cancellation = new AbortController()
  const writing = writePaper({ body }, cancellation.signal)
  cancellation.abort()
  await expect(writing).rejects.toThrow(expect.objectContaining({ name: "AbortError" }))
})
