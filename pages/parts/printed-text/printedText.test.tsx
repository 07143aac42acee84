/*
 * Draws a printed text in a real browser and looks at which pictures end up in the page.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { drawDiagrams } from "../../documents/canvas-export/index.ts"
import { PrintedText } from "./PrintedText.tsx"

it("shows diagrams, and tells no server who prints", async () => {
  const body = `# Year

![Harbour](https://example.com/harbour.png)

\`\`\`mermaid
flowchart LR
  a[Farm] --> b[Press]
\`\`\`

\`\`\`mermaid
no diagram
\`\`\`
`
  await mount(<PrintedText body={body} diagrams={await drawDiagrams(body)} />)
  await expect.element(page.getByText("Harbour")).toBeVisible()
  await expect.element(page.getByText("no diagram")).toBeVisible()
  const pictures = Array.from(document.images)
  await Promise.all(pictures.map((picture) => picture.decode()))
  // Exactly one picture: the valid diagram. The remote one has become its alternative text, and
  // the source that is no diagram stays as text.
  expect(pictures.map((picture) => picture.src.slice(0, 18))).toEqual(["data:image/svg+xml"])
  expect(pictures[0]!.naturalWidth).toBeGreaterThan(100)
})
