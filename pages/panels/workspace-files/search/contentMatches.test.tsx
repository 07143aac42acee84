/*
 * Measures in a laid-out page that the blank before a match keeps its width and touches the mark,
 * in a wide list and in a narrow one.
 */
import { expect, it } from "vitest"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { ContentMatches } from "./ContentMatches.tsx"

it.each([600, 200])("keeps the blank before a match in a list of %d pixels", async (width) => {
  const preview = "import { renderToString, version } from the library katex"
  // Ranges count from zero and exclude their end, columns count from one: hence start + 1 and
  // start + 6 for a word of five letters.
  const start = preview.indexOf("katex")
  const match = {
    path: "a.ts",
    line: 1,
    startColumn: start + 1,
    endColumn: start + 6,
    preview,
    ranges: [{ start, end: start + 5 }]
  }
  await mount(
    <div style={{ width }}>
      <ContentMatches t={(key) => key} matches={[match]} onOpen={() => {}} />
    </div>
  )
  // The first child of the bdi is the text before the match, so its last character is the blank.
  const before = document.querySelector("button bdi")!.firstChild as Text
  const blank = document.createRange()
  blank.setStart(before, start - 1)
  blank.setEnd(before, start)
  const { left } = document.querySelector("mark")!.getBoundingClientRect()
  const { width: blankWidth, right } = blank.getBoundingClientRect()
  expect(blankWidth).toBeGreaterThan(0)
  expect(Math.abs(left - right)).toBeLessThan(1)
})
