/*
 * Mounts edits in a browser and checks what is drawn. The code appears late and within a shadow
 * root, so the tests poll and search inside the `diffs-container` element.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { toFileOperationDisplay } from "../activities/toFileOperationDisplay.ts"
import { FileChangeDetails } from "../details/FileChangeDetails.tsx"

const days = Array.from({ length: 40 }, (_, day) => `const day${day} = ${day}\n`)

/**
 * Looks only into the first container. Until that exists the list is empty, so a poll simply tries
 * again.
 */
const find = (selector: string) =>
  Array.from(
    document.querySelector("diffs-container")?.shadowRoot?.querySelectorAll(selector) ?? [],
    ({ textContent }) => textContent
  )

it("draws edits as code, at their places in the files, with what has changed", async () => {
  // Both files have the same name, so only the folder tells their headings apart.
  const operations = ["src/days.ts", "lib/days.ts"].map((path) =>
    toFileOperationDisplay({
      type: "replace",
      uri: `file:///home/ada/${path}`,
      fileContentBefore: days.join(""),
      blocks: [{ search: "day20 = 20", replace: "day20 = 21" }]
    })
  )
  await mount(<FileChangeDetails operations={operations} />)
  await expect.element(page.getByText("src/days.ts")).toBeVisible()
  // Within the line only the number differs: 20 is removed, 21 added.
  await expect.poll(() => find("[data-diff-span]")).toEqual(["20", "21"])
  // These are line numbers: the old and the new line both stand at 21.
  expect(find("[data-line-type^=change] [data-line-number-content]")).toEqual(["21", "21"])
})

it("has the colours of the dark when the page has", async () => {
  const operation = toFileOperationDisplay({
    type: "replace",
    uri: "file:///home/ada/days.ts",
    fileContentBefore: days.join(""),
    blocks: [{ search: "day20 = 20", replace: "day20 = 21" }]
  })
  await mount(<FileChangeDetails operations={[operation]} />, "dark")
  await expect
    .poll(() => {
      // Undefined until the code is drawn, which keeps the poll going.
      const code = document.querySelector("diffs-container")?.shadowRoot?.querySelector("pre")
      return code && getComputedStyle(code).colorScheme
    })
    .toBe("dark")
})
