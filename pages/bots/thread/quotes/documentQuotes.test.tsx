/*
 * Selects a paragraph of a mounted editor by mouse, presses the quote button and compares the note
 * that reaches the target. The last test looks at the menu's buttons in a narrow viewport instead.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { UserNote } from "#shared/records/bots/userMessages.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { LateMarkdownEditor } from "../../../editors/markdown-editor/index.ts"
import { DocumentQuoteMenu } from "./DocumentQuoteMenu.tsx"

/**
 * One paragraph stands above both headings and one below each, so “Herring is not.” has to come
 * with “Next week”, not with “Prices”.
 */
const text = "Before all\n\n# Prices\n\nCod is dear.\n\n## Next week\n\nHerring is not."

/** Opens a document, selects a paragraph of it and quotes that. */
async function quote(paragraph: string, width: number): Promise<readonly UserNote[]> {
  await page.viewport(width, 700)
  const quoted: UserNote[] = []
  // `push` gives the new length, so this target reports each quote as taken.
  const target = { quote: (source: UserNote) => quoted.push(source) > 0, focus: () => {} }
  await mount(
    <LateMarkdownEditor
      label="File"
      content={text}
      onMarkdownChange={() => {}}
      renderBubbleMenu={(menu) => (
        <DocumentQuoteMenu {...menu} path="bots/oska/prices.md" target={target} />
      )}
    />
  )
  await userEvent.tripleClick(page.getByText(paragraph))
  await userEvent.click(page.getByRole("button", { name: "Quote" }))
  return quoted
}

it.each([
  { paragraph: "Before all", source: {} },
  { paragraph: "Cod is dear.", source: { heading: "Prices" } },
  { paragraph: "Herring is not.", source: { heading: "Next week" } }
])("quotes “$paragraph” of a document", async ({ paragraph, source }) => {
  const quoted = await quote(paragraph, 900)
  // `toEqual` passes over undefined keys but not null ones: a `heading` of null would fail for
  // “Before all”.
  expect(quoted).toEqual([{ path: "bots/oska/prices.md", passage: paragraph, ...source }])
  expect(page.getByRole("button", { name: "Bold" }).elements()).toHaveLength(1)
})

it("folds the formats where the document is narrow", async () => {
  await quote("Cod is dear.", 400)
  // A locator searches anew at each use, so this one also finds the button after the click.
  const bold = page.getByRole("button", { name: "Bold" })
  expect(bold.elements()).toHaveLength(0)
  await userEvent.click(page.getByRole("button", { name: "Formatting" }))
  await expect.element(bold).toBeVisible()
})
