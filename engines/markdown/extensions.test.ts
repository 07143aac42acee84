import { describe, expect, it } from "vitest"
import { toHtml } from "./fixtures/toHtml.ts"
import { parseDollarInlineMath, parseMarkdown, scanDollarInlineMath } from "./index.ts"

describe("math", () => {
  it.each([
    { shows: "a formula between lines", markdown: "a\n$$\nx\ny\n$$\nb", math: "x\ny" },
    { shows: "one on a single line", markdown: "a\n$$ x $$\nb", math: "x" },
    { shows: "one that begins after the opener", markdown: "a\n$$x\ny\n$$\nb", math: "x\ny" },
    { shows: "one that ends before the closer", markdown: "a\n$$\nx\ny$$\nb", math: "x\ny" },
    { shows: "one in brackets", markdown: "a\n\\[\nx\n\\]\nb", math: "x" },
    { shows: "three dollars close nothing", markdown: "a\n$$\nx\n$$$\n$$\nb", math: "x\n$$$" }
  ])("$shows", ({ markdown, math }) => {
    expect(toHtml(parseMarkdown(markdown))).toBe(`<p>a</p>\n<math>${math}</math>\n<p>b</p>\n`)
  })

  it.each([
    { markdown: "$x$ and \\(y\\)", html: "<math>x</math> and <math>y</math>" },
    { markdown: "the $n$th of $1, 2, 3$", html: "the <math>n</math>th of <math>1, 2, 3</math>" },
    { markdown: "$5 to $10, or $5-$10", html: "$5 to $10, or $5-$10" },
    { markdown: "$5, and 3$ more", html: "$5, and 3$ more" },
    { markdown: "$PATH is set$, a$x$, $ x$", html: "$PATH is set$, a$x$, $ x$" },
    { markdown: "$a `b$` c$", html: "<math>a `b$` c</math>" },
    { markdown: "\\$x$ and $$x$$", html: "$x$ and $$x$$" },
    { markdown: "\\[not a link](x) \\(", html: "[not a link](x) (" }
  ])("inline: $markdown", ({ markdown, html }) => {
    expect(toHtml(parseMarkdown(markdown))).toBe(`<p>${html}</p>\n`)
  })

  it("tells the dollar that closes words from one that closes a formula", () => {
    expect(scanDollarInlineMath("pay $5, or 6$", 4)).toEqual({ literalCloserIndex: 12 })
    expect(parseDollarInlineMath("pay $5, or 6$", 4)).toBe("none")
    expect(parseDollarInlineMath("so $a+b$", 3)).toEqual({
      nextIndex: 8,
      node: { type: "inlineMath", value: "a+b" }
    })
    expect(parseDollarInlineMath("so $a+b", 3)).toBe("unresolved")
  })
})

describe("footnotes", () => {
  it("refer to definitions, which may follow each other", () => {
    const markdown =
      "a[^1] b[^2] c[^3]\n\n[^1]: one\n\n    more\n[^Two words]: x\n[^2]: *two*\nlazy"
    expect(toHtml(parseMarkdown(markdown))).toBe(
      "<p>a<sup>1</sup> b<sup>2</sup> c[^3]</p>\n" +
        '<section id="1">\n<p>one</p>\n<p>more</p>\n</section>\n' +
        '<section id="TWO WORDS">\n<p>x</p>\n</section>\n' +
        '<section id="2">\n<p><em>two</em>\nlazy</p>\n</section>\n'
    )
  })
})

describe("code", () => {
  it("keeps its tabs", () => {
    const [list] = parseMarkdown("- ```make\n  all:\n  \tcc a.c\n  ```").children
    expect(list).toMatchObject({
      children: [{ children: [{ type: "code", lang: "make", value: "all:\n\tcc a.c" }] }]
    })
  })
})
