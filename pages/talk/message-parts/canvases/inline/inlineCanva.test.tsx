/*
 * Tests document cards in a browser, and the markdown that is made for them. The first test mounts
 * two versions under one provider and clicks through them; its steps build on each other, since
 * each click changes the names of the buttons that the next step looks for. The second calls
 * getInlineMarkdown alone, without mounting anything.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { aCanvas } from "#shared/records/canvas/fixtures/aCanvas.ts"
import { mount } from "../../../../base/design-system/gallery/mount.tsx"
import { CanvaProvider, useCanvaContext } from "../../../open-canvas/index.ts"
import { getInlineMarkdown } from "./getInlineMarkdown.ts"
import { InlineCanva } from "./InlineCanva.tsx"

/**
 * The 400 repeats put about 6400 characters before "The end", so an excerpt that stops early can't
 * contain it.
 */
const first = aCanvas({ content: `Soft cheese. ${"And a hard one. ".repeat(400)}The end` })
const second = aCanvas({ version: 2, content: "Only butter." })

/**
 * Shows what the shared context holds, so the test can tell which version is open without drawing
 * the document beside the chat.
 */
function OpenVersion() {
  return <output>Open: {useCanvaContext().openCanva?.version ?? "none"}</output>
}

it("shows how a document begins, and opens each version beside the chat", async () => {
  await mount(
    <CanvaProvider>
      <InlineCanva canva={first} />
      <InlineCanva canva={second} />
      <OpenVersion />
    </CanvaProvider>
  )
  await expect.element(page.getByText(/^Soft cheese/)).toBeVisible()
  expect(document.body.textContent).not.toContain("The end")
  await userEvent.click(page.getByRole("button", { name: "Read on beside the chat" }))
  await expect.element(page.getByText("Open: 1")).toBeVisible()
  // The first card's button now has the name for closing, so this name fits the second card alone.
  await userEvent.click(page.getByRole("button", { name: "Open beside the chat" }))
  await expect.element(page.getByText("Open: 2")).toBeVisible()
  await userEvent.click(page.getByRole("button", { name: "Close beside the chat" }))
  await expect.element(page.getByText("Open: none")).toBeVisible()
  // With nothing open both cards have their fold button again, and index 1 picks the second. The
  // first must keep its text, as modes are kept by version.
  await userEvent.click(page.getByRole("button", { name: "Show only its name" }).nth(1))
  await expect.element(page.getByText("Only butter.")).not.toBeInTheDocument()
  await expect.element(page.getByText(/^Soft cheese/)).toBeVisible()
})

// In the HTML case the longest run of backticks is 4, so the fence gets 5. In the CSV case the
// semicolon divides the cells, so the quoted "1,5 | 2" stays one cell and its bar is escaped.
it.each([
  { fields: { content: "```markdown\n# Plan\n```" }, shown: "# Plan" },
  {
    fields: { type: "text/html", content: "<p>````\n````" },
    shown: "`````html\n<p>````\n````\n`````"
  },
  {
    fields: { type: "table", content: 'Cheese;Price\nLow *Tide*;"1,5 | 2"\n' },
    shown: "| Cheese | Price |\n| --- | --- |\n| Low \\*Tide\\* | 1,5 \\| 2 |"
  },
  { fields: { type: "table", content: "| Cheese |\n| --- |" }, shown: "| Cheese |\n| --- |" },
  { fields: { type: "presentation" }, shown: null },
  { fields: { type: "from-the-future" }, shown: null }
])("shows $fields as $shown", ({ fields, shown }) => {
  expect(getInlineMarkdown(aCanvas(fields))).toBe(shown)
})
