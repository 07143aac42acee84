/*
 * Checks the syntax beyond CommonMark, mostly through the HTML of trees parsed with the default
 * options. The dollar scanners are also called directly, since their outcomes for text that is no
 * formula look alike in HTML.
 */
import { describe, expect, it } from "vitest"
import { toHtml } from "./fixtures/toHtml.ts"
import { parseDollarInlineMath, parseMarkdown, scanDollarInlineMath } from "./index.ts"

describe("math", () => {
  // No blank lines surround the formulas, so each case also shows that math ends the paragraph
  // before it and that "b" begins a new one.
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

  // Code spans and formulas compete for the same characters. In "$a `b$` c$" the dollar within the
  // code closes nothing, while the lone backtick in "$a`b$" hides nothing. In "$a`b$ c` d" the
  // code takes the only closer, so the first dollar stays text.
  it.each([
    { markdown: "$x$ and \\(y\\)", html: "<math>x</math> and <math>y</math>" },
    { markdown: "the $n$th of $1, 2, 3$", html: "the <math>n</math>th of <math>1, 2, 3</math>" },
    { markdown: "$5 to $10, or $5-$10", html: "$5 to $10, or $5-$10" },
    { markdown: "$5, and 3$ more", html: "$5, and 3$ more" },
    { markdown: "$PATH is set$, a$x$, $ x$", html: "$PATH is set$, a$x$, $ x$" },
    { markdown: "$a `b$` c$", html: "<math>a `b$` c</math>" },
    { markdown: "$a`b$", html: "<math>a`b</math>" },
    { markdown: "$a`b$ c` d", html: "$a<code>b$ c</code> d" },
    { markdown: "\\(a `b\\)` c", html: "(a <code>b\\)</code> c" },
    { markdown: "\\$x$ and $$x$$", html: "$x$ and $$x$$" },
    { markdown: "\\[not a link](x) \\(", html: "[not a link](x) (" }
  ])("inline: $markdown", ({ markdown, html }) => {
    expect(toHtml(parseMarkdown(markdown))).toBe(`<p>${html}</p>\n`)
  })

  it("tells the dollar that closes words from one that closes a formula", () => {
    // The scan starts at the opening dollar, index 4, and reports the one at index 12 as literal.
    expect(scanDollarInlineMath("pay $5, or 6$", 4)).toEqual({ literalCloserIndex: 12 })
    expect(parseDollarInlineMath("pay $5, or 6$", 4)).toBe("none")
    expect(parseDollarInlineMath("so $a+b$", 3)).toEqual({
      nextIndex: 8,
      node: { type: "inlineMath", value: "a+b" }
    })
    // Without a second dollar the answer is "unresolved" rather than "none".
    expect(parseDollarInlineMath("so $a+b", 3)).toBe("unresolved")
  })
})

describe("footnotes", () => {
  it("refer to definitions, which may follow each other", () => {
    // "[^3]" has no definition and stays text. "[^2]:" may directly follow "x" because its line,
    // lacking four columns of indent, leaves the footnote before it and so does not count as
    // interrupting a paragraph. "lazy" has no indent either, but as plain text it continues the
    // open paragraph.
    const markdown =
      "a[^1] b[^2] c[^3]\n\n[^1]: one\n\n    more\n[^Two words]: x\n[^2]: *two*\nlazy"
    expect(toHtml(parseMarkdown(markdown))).toBe(
      "<p>a<sup>1</sup> b<sup>2</sup> c[^3]</p>\n" +
        '<section id="1">\n<p>one</p>\n<p>more</p>\n</section>\n' +
        '<section id="TWO WORDS">\n<p>x</p>\n</section>\n' +
        '<section id="2">\n<p><em>two</em>\nlazy</p>\n</section>\n'
    )
  })

  it("may follow an exclamation mark, and begin behind any number of spaces", () => {
    // The marker takes all the spaces after it. Otherwise "b" would become indented code, as it
    // does behind five spaces in a list item.
    expect(toHtml(parseMarkdown("a![^1]\n\n[^1]:      b"))).toBe(
      '<p>a!<sup>1</sup></p>\n<section id="1">\n<p>b</p>\n</section>\n'
    )
  })
})

describe("tables", () => {
  it("add the cells that rows lack, however long they are, but not millions of them", () => {
    // The full rows need no added cells, so even after 6000 of them the last row still gets its
    // missing two.
    const rows = "| a | b | c |\n".repeat(6000)
    expect(cellsOfLastRow(`|a|b|c|\n|-|-|-|\n${rows}| a |`)).toBe(3)
    const columns = 1000
    const head = `|${"a|".repeat(columns)}\n|${"-|".repeat(columns)}\n`
    // Filling 1000 rows of one cell to 1000 columns would add 999,000 cells. The last row stays as
    // written.
    expect(cellsOfLastRow(`${head}${"|a|\n".repeat(columns)}`)).toBe(1)
  })
})

describe("code", () => {
  it("keeps its tabs", () => {
    // The item takes two columns from each line. The tab begins right after them, so it must stay
    // a tab and not turn into spaces.
    const [list] = parseMarkdown("- ```make\n  all:\n  \tcc a.c\n  ```").children
    expect(list).toMatchObject({
      children: [{ children: [{ type: "code", lang: "make", value: "all:\n\tcc a.c" }] }]
    })
  })
})

/**
 * Looks at the first block only, so the table must open the text.
 */
function cellsOfLastRow(markdown: string): number | undefined {
  const [table] = parseMarkdown(markdown).children
  return table?.children?.at(-1)?.children?.length
}
