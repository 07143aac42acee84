/*
 * Tests the cutting of sections, the steps of drawing them and the paths of their pictures, all as
 * plain functions without a page.
 */
import { expect, it } from "vitest"
import { cutMarkdownSections } from "./cutMarkdownSections.ts"
import { nextShownSections } from "./nextShownSections.ts"
import { picturePathOf } from "./usePicturePath.ts"

/**
 * Gives 12 × 800 + 2 = 9602 characters, more than both limits of cutMarkdownSections: the text is
 * cut at all, and the next free heading begins a section.
 */
const prose = `${"Many words. ".repeat(800)}\n\n`

it("cuts at headings, but not within code or comments", () => {
  const code = `\`\`\`sh\n\n# no heading\n\`\`\`\n\n<!--\n\n# none\n-->\n\n`
  const text = `# One\n\n${prose}${code}# Two\n\n${prose}`
  const [one = "", two = "", ...more] = cutMarkdownSections(text)
  expect([one.slice(0, 5), two.slice(0, 5), more]).toEqual(["# One", "# Two", []])
  // Joining the lines drops the newline at the cut, so it is put back here.
  expect(`${one}\n${two}`).toBe(text)
})

it("gives each section the addresses of its links", () => {
  // The definition stands in the last section and differs in case, yet the first section finds it.
  const text = `# One\n\n[Site][home] ${prose}# Two\n\n${prose}# End\n\n[Home]: https://a.example\n`
  const [one, two] = cutMarkdownSections(text)
  expect(one).toMatch(/\n\[Home\]: https:\/\/a\.example$/)
  expect(two).not.toContain("https")
})

it.each([
  { when: "begins", shown: [], sections: ["a", "b"], next: ["a"] },
  { when: "goes on", shown: ["a"], sections: ["a", "b"], next: ["a", "b"] },
  { when: "changes one", shown: ["a", "b", "c"], sections: ["a", "x", "c"], next: ["a", "x", "c"] },
  { when: "drops the last", shown: ["a", "b", "c"], sections: ["a"], next: ["a"] },
  { when: "is done", shown: ["a"], sections: ["a"], next: null }
])("$when", ({ shown, sections, next }) => {
  expect(nextShownSections(shown, sections)).toEqual(next)
})

it.each([
  ["a%20b.png?raw=true", "/work/app/docs/a b.png"],
  ["../logo.svg", "/work/app/logo.svg"],
  ["../../app2/logo.png", null],
  ["../../../net/host/a.png", null],
  ["/logo.png", null],
  ["//host/a.png", null],
  ["https://host/a.png", null],
  ["file:///work/app/a.png", null]
])("finds the picture %j beside its document at %j", (src, path) => {
  // /work/app2 begins with /work/app too, so the character after the workspace must be a slash.
  expect(picturePathOf(src, "/work/app/docs", "/work/app")).toBe(path)
})
