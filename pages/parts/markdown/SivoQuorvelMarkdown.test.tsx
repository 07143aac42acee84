/*
 * Draws Markdown through the real components and compares the resulting HTML, first for finished
 * texts, then with a components map, then for a text that grows. Most cases go from text through
 * SivoQuorvelMarkdown, while one hands a tree built by hand straight to SivoMarkdownAstView. The
 * growing cases draw once and call redraw on the same root, so state kept between renders, such as
 * the tree read so far and the browser's selection, is part of what they check.
 */
import { describe, expect, it } from "vitest"
import type { MarkdownNode, Root } from "#engines/markdown/index.ts"
import { draw } from "./fixtures/draw.ts"
import { extractTextFromReactNode } from "./renderer/extractTextFromReactNode.ts"
import type { MarkdownElementProps, MarkdownNodeProps } from "./renderer/MarkdownComponents.ts"
import { SivoMarkdownAstView } from "./SivoMarkdownAstView.tsx"
import { SivoQuorvelMarkdown } from "./SivoQuorvelMarkdown.tsx"

/** The HTML of a text without what serves styles and the browser only. */
function htmlOf(element: HTMLElement): string {
  // Bare span tags go but their content stays, so expected strings needn't know how text is split
  // into pieces. Without a .markdown element the result is an empty string.
  return (element.querySelector(".markdown")?.innerHTML ?? "")
    .replace(/ (?:target|rel|decoding|loading)="[^"]*"/g, "")
    .replace(/<\/?span>/g, "")
}

/**
 * Puts href and the node's type into its output, which proves that a replacement gets both.
 */
function Link({ href, node, children }: MarkdownElementProps<"a">) {
  return (
    <q data-type={node?.type}>
      {children} at {href}
    </q>
  )
}

function Rule({ node }: MarkdownNodeProps) {
  return <i>{node.type}</i>
}

function Card({ element }: { readonly element: { readonly type: string } }) {
  return <b>{element.type}</b>
}

describe("a finished text", () => {
  // The pairs hold rules that are easy to break: a blank line between items makes a loose list
  // with paragraphs in it, "3. c" keeps its start number, a table without rows has no tbody, and
  // an HTML comment vanishes while a script tag turns into visible text.
  it.each([
    ["# One\n\nTwo *three*", "<h1>One</h1><p>Two <em>three</em></p>"],
    ["- a\n- b", '<ul dir="auto"><li>a</li><li>b</li></ul>'],
    ["- a\n\n- b", '<ul dir="auto"><li><p>a</p></li><li><p>b</p></li></ul>'],
    [
      "- [x] a\n  - b",
      '<ul dir="auto"><li class="markdown-task"><input disabled="" readonly="" aria-label="a" type="checkbox" checked=""> a<ul dir="auto"><li>b</li></ul></li></ul>'
    ],
    ["3. c", '<ol dir="auto" start="3"><li>c</li></ol>'],
    [
      "| a | b |\n|:-:|---|\n| 1 | 2 |",
      '<table class="markdown-table"><thead><tr><th style="text-align: center;">a</th><th>b</th></tr></thead>' +
        '<tbody><tr><td style="text-align: center;">1</td><td>2</td></tr></tbody></table>'
    ],
    ["| a |\n|---|", '<table class="markdown-table"><thead><tr><th>a</th></tr></thead></table>'],
    ["[a](/b 'c')", '<p><a title="c" href="/b">a</a></p>'],
    ["![](/b.png)", '<p><img alt="" src="/b.png"></p>'],
    ["a<br>b <!-- c --> <script>d</script>", "<p>a<br>b  &lt;script&gt;d&lt;/script&gt;</p>"]
  ])("draws %j", (text, html) => {
    const { element } = draw(<SivoQuorvelMarkdown>{text}</SivoQuorvelMarkdown>)
    expect(htmlOf(element)).toBe(html)
  })

  it.each([
    "javascript:alert(1)",
    "java\tscript:alert(1)",
    "data:text/html,a",
    "file:///etc/passwd"
  ])("never carries the address %j", (url) => {
    // The angle brackets let an address contain a tab, which would end a bare one.
    const text = `[a](<${url}>) ![b](<${url}>)`
    const { element } = draw(<SivoQuorvelMarkdown>{text}</SivoQuorvelMarkdown>)
    // A refused address leaves no attribute behind, not even an empty one, for the link and the
    // picture alike.
    expect(element.querySelectorAll("[href], [src]")).toHaveLength(0)
  })

  it("asks allowUrl about further addresses", () => {
    const { element } = draw(
      <SivoQuorvelMarkdown allowUrl={(url) => url.startsWith("wendle:")}>
        [a](wendle://b) [c](other://d)
      </SivoQuorvelMarkdown>
    )
    // The refused link stays an element without href, so its text can still be read.
    expect(htmlOf(element)).toBe('<p><a href="wendle://b">a</a> <a>c</a></p>')
  })
})

describe("the components map", () => {
  it("replaces elements by name, with another element or with a component", () => {
    const { element } = draw(
      <SivoQuorvelMarkdown components={{ p: "section", a: Link, code: "kbd" }}>
        {"[a](/b) `c`"}
      </SivoQuorvelMarkdown>
    )
    expect(htmlOf(element)).toBe('<section><q data-type="link">a at /b</q> <kbd>c</kbd></section>')
  })

  it("replaces whole nodes by type, in place of their elements", () => {
    // Both keys fit the link, one by node type and one by element name. The type wins: the result
    // has b and no u.
    const components = { link: "b", a: "u", thematicBreak: Rule }
    const { element } = draw(
      <SivoQuorvelMarkdown components={components}>{"[*a*](/b)\n\n---"}</SivoQuorvelMarkdown>
    )
    expect(htmlOf(element)).toBe("<p><b><em>a</em></b></p><i>thematicBreak</i>")
  })

  it("draws nodes that transforms made as the element they name", () => {
    // hName picks the element or the component, and hProperties become its props, so Card receives
    // the object under "element".
    const data = { hName: "custom-element", hProperties: { element: { type: "image" } } }
    const edited = { hProperties: { "data-knowledge-diff": "added" } }
    // The last type is a name that plain objects inherit. A careless lookup in a map would find a
    // function there, but the node has to draw nothing.
    const children: MarkdownNode[] = [
      { type: "custom-element", data },
      { type: "heading", children: [], data: edited },
      { type: "constructor" }
    ]
    const root = { type: "root", children } as MarkdownNode as Root
    const { element } = draw(
      <SivoMarkdownAstView root={root} components={{ "custom-element": Card }} />
    )
    expect(htmlOf(element)).toBe('<b>image</b><h1 data-knowledge-diff="added"></h1>')
  })
})

describe("a text that grows", () => {
  it("draws only again what changes, and nothing but the text when it is replaced", () => {
    const drawn: string[] = []
    // Logs the text of each paragraph at the moment it is drawn, so the log shows which ones were
    // drawn again.
    const P = ({ children }: MarkdownElementProps<"p">) => {
      drawn.push(extractTextFromReactNode(children))
      return <p>{children}</p>
    }
    // Made once, outside view: a new map for each render would draw everything again and spoil the
    // log.
    const components = { p: P }
    const view = (text: string, isDone = false) => (
      <SivoQuorvelMarkdown isDone={isDone} components={components}>
        {text}
      </SivoQuorvelMarkdown>
    )
    const { element, redraw } = draw(view("One\n\nTwo **th"))
    redraw(view("One\n\nTwo **three**"))
    // "One" is logged a single time, so the second render left the first paragraph alone.
    expect(drawn).toEqual(["One", "Two th", "Two three"])
    redraw(view("One\n\nTwo **three**", true))
    redraw(view("One\n\nTwo **three**\n\nFour", true))
    // This text doesn't continue the last one, and it is unfinished again after a finished one.
    // Nothing of the old paragraphs may remain.
    redraw(view("Five"))
    expect(htmlOf(element)).toBe("<p>Five</p>")
  })

  it.each([
    ["First of all", "the line being written", "- First of all, **bold words** and `more` of them"],
    ["First of all", "a list that gets paragraphs", "- First of all\n- second\n\n- third"]
  ])("keeps what is selected in %j: %s", (selected, _, text) => {
    // An end one past the text's length stands for the finished text: slice gives the whole text,
    // and isDone becomes true.
    const view = (end: number) => (
      <SivoQuorvelMarkdown isDone={end > text.length}>{text.slice(0, end)}</SivoQuorvelMarkdown>
    )
    // The first render ends right behind the selected words. For "- First of all, ..." that is 2 +
    // 12 = 14 characters.
    const begin = text.indexOf(selected) + selected.length
    const { element, redraw } = draw(view(begin))
    const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT)
    // The empty loop stops with the walker on the first text node that contains "First".
    while (!texts.nextNode()?.textContent?.includes("First"));
    // Offsets 2 to 8 of "First of all" are "rst of". The selection holds on to this very node, so
    // replacing the node would lose it.
    getSelection()!.setBaseAndExtent(texts.currentNode, 2, texts.currentNode, 8)
    // Adds one character at a time, so each half-written mark, such as a lone "*", gets a render
    // of its own.
    for (let end = begin + 1; end <= text.length + 1; end++) {
      redraw(view(end))
      expect(String(getSelection())).toBe("rst of")
    }
  })
})
