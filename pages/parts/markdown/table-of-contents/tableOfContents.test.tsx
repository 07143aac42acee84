/*
 * Tests the list of headings on a page with a small scrolling box, and the lookup of headings by
 * itself. In the first test the list, the provider and the document work together: a click scrolls
 * the box, the scrolling changes the active heading, and the mark moves. The second test uses bare
 * elements, without React.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoQuorvelMarkdown } from "../SivoQuorvelMarkdown.tsx"
import { HeadingElements } from "./HeadingElements.ts"
import { HEADING_IDS_TRANSFORM } from "./headingIdsTransform.ts"
import { TableOfContents } from "./TableOfContents.tsx"
import { TableOfContentsProvider } from "./TableOfContentsProvider.tsx"

const transforms = [HEADING_IDS_TRANSFORM]
/**
 * Thirty paragraphs under each heading make the text much higher than its box of 300 pixels, so
 * there is something to scroll.
 */
const text = ["First", "Second", "Third"].map((name) => `# ${name}\n\n${"Words\n\n".repeat(30)}`)

function Reader() {
  // State and not a ref: setting it draws again, and so the list receives the element once it
  // exists.
  const [container, setContainer] = useState<Element | null>(null)
  return (
    <TableOfContentsProvider>
      <TableOfContents container={container} />
      <div style={{ height: 300, overflowY: "auto" }}>
        <div ref={setContainer}>
          <SivoQuorvelMarkdown unstable_transforms={transforms}>
            {text.join("")}
          </SivoQuorvelMarkdown>
        </div>
      </div>
    </TableOfContentsProvider>
  )
}

it("leads to a heading and marks the one that is read", async () => {
  await mount(<Reader />)
  const first = page.getByRole("button", { name: "First" })
  const second = page.getByRole("button", { name: "Second" })
  // Nothing has been scrolled yet: the first heading is active from the start.
  await expect.element(first).toHaveAttribute("aria-current", "location")
  await second.click()
  await expect.element(second).toHaveAttribute("aria-current", "location")
  await expect.element(first).not.toHaveAttribute("aria-current")
})

it("finds a heading that was drawn anew, and none of another document", () => {
  const [document1, document2] = [document.createElement("div"), document.createElement("div")]
  document.body.append(document1, document2)
  document1.innerHTML = '<h2 id="a">A</h2>'
  document2.innerHTML = '<h2 id="b">B</h2>'
  const headings = new HeadingElements(document1)
  headings.scan()
  // Same markup, but a new element: the one from the scan is no longer connected, so `find` has to
  // scan again.
  document1.innerHTML = '<h2 id="a">A</h2>'
  expect(headings.find("a")).toBe(document1.firstElementChild)
  // The page does have an element with this id, but it lies outside the container.
  expect(headings.find("b")).toBeNull()
  document1.remove()
  document2.remove()
})
