/*
 * Checks in a browser that truncating cuts a text at its end, even where its direction differs
 * from that of its surroundings.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { SivoTypographySpan } from "./SivoTypography.tsx"

// `side` is where the text itself begins, whatever `dir` says around it.
it.each([
  { text: "Names for the washed-rind cheese", dir: "ltr", side: "left" },
  { text: "Names for the washed-rind cheese", dir: "rtl", side: "left" },
  { text: "انقطاع الكهرباء في غرفة التبريد", dir: "ltr", side: "right" }
] as const)("cuts no letter off the beginning of $text in $dir", async ({ text, dir, side }) => {
  await mount(
    <div dir={dir} style={{ width: 120 }}>
      <SivoTypographySpan truncate>{text}</SivoTypographySpan>
    </div>
  )
  const line = page.getByText(text).element()
  const firstLetter = document.createRange()
  firstLetter.setStart(line.firstChild!, 0)
  firstLetter.setEnd(line.firstChild!, 1)
  // Negative on the left means cut off, but on the right it means inside, so the sign is turned
  // there. One pixel of overhang is allowed.
  const distance = firstLetter.getBoundingClientRect()[side] - line.getBoundingClientRect()[side]
  // What the ellipsis leaves free may stand on this side.
  expect(side === "left" ? distance : -distance).toBeGreaterThanOrEqual(-1)
})
