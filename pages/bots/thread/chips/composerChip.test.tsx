/*
 * Mounts a quote chip in a real browser page and checks that, while it is shown, the document it
 * quotes from counts as held and another one doesn't.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import type { InlineView } from "../../../editors/rich-text/index.ts"
import { isHeld } from "../../documents/index.ts"
import { ExamplePerson } from "../../procedures/examples/ExamplePerson.tsx"
import { botChips } from "./ComposerChip.tsx"
import { chipAttrs } from "./composerContent.ts"

it("holds a document of which a passage is being written about", async () => {
  const note = { path: "bots/oska/prices.md", passage: "Cod is dear.", note: "" }
  const view = { node: { attrs: chipAttrs({ kind: "quote", note }) } } as unknown as InlineView
  const { SlashNode } = botChips
  await mount(
    <ExamplePerson answers={{ "kivets.list": () => ({ kivets: [] }) }}>
      <SlashNode view={view} />
    </ExamplePerson>
  )
  await expect.element(page.getByText("Cod is dear.")).toBeVisible()
  // This element is never put into the page, so the answer can't come from where it stands.
  const body = document.createElement("div")
  expect(isHeld("bots/oska/prices.md", body)).toBe(true)
  expect(isHeld("bots/oska/other.md", body)).toBe(false)
})
