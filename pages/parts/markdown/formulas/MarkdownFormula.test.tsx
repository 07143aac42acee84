/*
 * Draws Markdown with formulas and looks at the resulting elements, for finished formulas, for
 * those still being written and for those that cannot be typeset. What typesets them is loaded
 * with the first formula, so the tests poll for that one and expect later redraws to show at once.
 */
import { expect, it } from "vitest"
import { draw } from "../fixtures/draw.ts"
import { SivoQuorvelMarkdown } from "../SivoQuorvelMarkdown.tsx"

function view(text: string, isDone = true) {
  return <SivoQuorvelMarkdown isDone={isDone}>{text}</SivoQuorvelMarkdown>
}

it("typesets formulas in a line and on their own", async () => {
  const { element } = draw(view("So $x^2$, and\n\n$$\n\\frac{1}{2}\n$$"))
  await expect.poll(() => element.querySelectorAll("span.markdown-formula math")).toHaveLength(1)
  expect(element.querySelectorAll("div.markdown-formula math[display=block]")).toHaveLength(1)
})

it("shows what was there before while a formula is no formula yet", async () => {
  const { element, redraw } = draw(view("$$\na + b", false))
  // KaTeX keeps the TeX source in `annotation`, which tells the formula that is on show from the
  // one that was passed in.
  const shown = () => element.querySelector(".markdown-formula annotation")?.textContent
  await expect.poll(shown).toBe("a + b")
  redraw(view("$$\na + b = \\frac{1", false))
  expect(shown()).toBe("a + b")
  redraw(view("$$\na + b = \\frac{1}{2}\n$$"))
  expect(shown()).toBe("a + b = \\frac{1}{2}")
})

// The braces are below the 5000 characters that `typeset` accepts, so they fail within KaTeX. The
// 6000 letters are turned away before it.
it.each([
  ["3,000 open braces", "{".repeat(3000)],
  ["half a fraction", "\\frac{1"],
  ["a very long text", "a".repeat(6000)]
])("shows %s as text", async (_, formula) => {
  // A good formula comes first so that the typesetter is there. Otherwise the text checked below
  // could be the one shown while it loads.
  const { element, redraw } = draw(view("$a$"))
  await expect.poll(() => element.querySelector("math")).not.toBeNull()
  redraw(view(`Before\n\n$$\n${formula}\n$$\n\nafter`))
  expect(element.textContent === `Before${formula}after`).toBe(true)
})

it("gives a formula no link, no picture and no style", async () => {
  const hostile =
    "\\href{https://a.test}{b} \\includegraphics{https://a.test/c.png} \\htmlStyle{position:fixed}{d}"
  const { element } = draw(view(`$${hostile}$`))
  await expect.poll(() => element.querySelector("math")).not.toBeNull()
  expect(element.querySelector("a, img, [style*=fixed]")).toBeNull()
})
