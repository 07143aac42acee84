/*
 * Draws samples and small hand-written sources, then looks into the SVG text or at the error. The
 * files in the samples directory are read once at the start and feed several tests, so a new file
 * there is tested without being listed. Nearly all sources go through renderWithTavrin; one test
 * calls renderDiagram directly, because links and pictures appear only there. Sources that cannot
 * be drawn must fail with a DiagramError, whose line is traced back to the source.
 */
import { readdirSync, readFileSync } from "node:fs"
import { join } from "node:path"
import { expect, it } from "vitest"
import { DiagramError } from "./DiagramError.ts"
import { findSourceLine } from "./findSourceLine.ts"
import { findCutTexts } from "./fixtures/findCutTexts.ts"
import { kinds } from "./kinds/kinds.ts"
import { renderDiagram } from "./renderDiagram.ts"
import { renderWithTavrin } from "./renderWithTavrin.ts"
import { renderEdgeUnderlay } from "./svg/renderEdgeUnderlay.ts"

const samples = readdirSync(join(import.meta.dirname, "samples")).map((name) => ({
  name,
  source: readFileSync(join(import.meta.dirname, "samples", name), "utf8")
}))

/** What is wrong with a text as XML, as far as our own writer could get it wrong. */
function findXmlProblem(svg: string): string | undefined {
  // A stack of the elements that are open. A closing tag that does not fit the top leaves its own
  // mark there, so the stack cannot end up empty by accident: "<a></b>" leaves "</b>".
  const open: string[] = []
  const rest = svg.replaceAll(
    /<(\/?)([\w-]+)((?:\s[\w:-]+="[^"<]*")*)(\/?)>/g,
    (_, closing, name, __, empty) => {
      if (closing && open.pop() !== name) open.push(`</${name}>`)
      if (!closing && !empty) open.push(name as string)
      return ""
    }
  )
  // Sound tags are gone from the rest by now. A bracket still there belongs to a tag that the
  // pattern did not accept, for example one with an unquoted attribute, and an ampersand must
  // begin an entity.
  return open[0] ?? /[<>]|&(?!\w+;|#\d+;)/.exec(rest)?.[0]
}

it("has a sample of every kind", () => {
  const missing = kinds.filter(({ keyword }) => {
    // Front matter comes off first, since a keyword is looked for in the text behind it.
    return !samples.some(({ source }) => keyword.test(source.replace(/^---[^]*?---\n/, "")))
  })
  expect(missing).toEqual([])
})

it.each(samples)("draws $name as sound XML that loads nothing", ({ source }) => {
  const { svg, width, height } = renderWithTavrin(source)
  expect(findXmlProblem(svg)).toBeUndefined()
  // The first three words are what a failed calculation or an absent value leaves in a template
  // string; the others are ways to refer to something outside.
  expect(svg).not.toMatch(/NaN|undefined|Infinity|url\(|href|@import/)
  expect(Math.min(width, height)).toBeGreaterThan(0)
})

it.each([
  [
    "style",
    "graph LR\n a[A]\n style a fill:url(https://evil.example/x),stroke:red\n linkStyle 0 fill:url(x)"
  ],
  [
    "class",
    "graph LR\n classDef a background-image:url(https://evil.example),fill:#fff;\n x:::a --> y"
  ],
  [
    "picture",
    'graph LR\n a@{ img: "https://evil.example/x.png" }\n click a "https://evil.example"'
  ],
  [
    "font",
    "%%{init: {'fontFamily': 'x;}@import url(//evil.example);', 'themeCSS': 'a{fill:url(//evil.example)}'}}%%\ngraph LR\n a"
  ],
  ["text", 'graph LR\n a["<image href=https://evil.example> <script>alert(1)</script>"]']
])("keeps addresses out: %s", (_, source) => {
  // Both options are on, and still no link or picture may come out. The host's name is forbidden
  // everywhere, so it may not even survive as visible text.
  const { svg } = renderWithTavrin(source, { links: true, images: true })
  expect(svg).not.toMatch(/evil|url\(|<script|<image|<a /)
  expect(findXmlProblem(svg)).toBeUndefined()
})

it("makes links and pictures only for callers that want them, and only safe ones", () => {
  const source =
    'graph LR\n a@{ img: "https://a.example/x.png" } --> b\n click a "https://a.example"\n click b "javascript:alert(1)"'
  // The same options as in the test above, but without renderWithTavrin, and here they take
  // effect.
  const { svg } = renderDiagram(source, { links: true, images: true })
  // The slash at the end is not in the source: the address comes out in its normal form.
  expect(svg).toContain('<a href="https://a.example/">')
  expect(svg).toContain('href="https://a.example/x.png"')
  expect(svg).not.toContain("javascript")
})

it.each([
  ["an unknown kind", "flowers\n a", 1],
  ["a bracket that stays open", "graph LR\n a --> b\n c[Text", 3],
  ["a subgraph without an end", "graph LR\n subgraph x\n a --> b", 2],
  [
    "a line behind front matter",
    "---\ntitle: T\n---\n\nsequenceDiagram\n A->>B: x\n what is this",
    7
  ],
  [
    "a line behind front matter that does not begin the source",
    "\n\n---\ntitle: T\n---\nsequenceDiagram\n what is this",
    7
  ],
  [
    "a line behind a text that goes over two",
    'classDiagram\n note for A "one\n two"\n what is this',
    4
  ],
  ["an indented table", "sankey-beta\n  a,b,3\n  a,b", 3],
  ["a task that waits for nobody", "gantt\n a :after b, 3d", 2],
  ["a pie without numbers", 'pie\n "a" : x', 2],
  ["a task that no calendar holds", "gantt\n a :1d\n b :999999999999d", 3],
  ["a packet that never ends", 'packet-beta\n 0-99999999999: "a"', 2],
  ["values without a sum", "sankey-beta\n a,b,1e308\n a,c,1e308", 2],
  ["a value that its axis has no room for", "xychart\n y-axis 0 --> 10\n bar [3, 30]", 3],
  ["a comma between thousands or values", "xychart\n x-axis [a, b]\n bar [1,200, 900]", 3],
  ["a point in percent", "quadrantChart\n a: [0.3, 0.6]\n b: [30, 60]", 3],
  ["a flow that comes back", "sankey\n a,b,10\n b,a,4", 3],
  ["a loss among the parts of a whole", 'treemap\n "a"\n  "b": 9\n  "c": -4', 4],
  ["a flow into itself", "sankey\n a,b,10\n b,b,4", 3],
  ["a score out of ten", "journey\n a: 5: me\n b: 8: me", 3],
  ["a curve beyond its web", "radar\n axis a, b\n curve x{1, 30}\n max 10", 3],
  ["groups without end", `graph LR\n${"subgraph a\n".repeat(5000)}`, 102]
])("names the line of %s", (_, source, line) => {
  // Stays undefined when the source is drawn after all, and then the check of the class fails.
  let error: unknown
  try {
    renderWithTavrin(source)
  } catch (thrown) {
    error = thrown
  }
  expect(error).toBeInstanceOf(DiagramError)
  expect(findSourceLine(source.split("\n"), error as DiagramError)).toBe(line)
})

it.each([
  ...samples,
  {
    name: "dates at both ends of a chart",
    source: "gantt\n a :2024-01-01, 2024-02-05\n b :2024-02-05, 2024-04-01"
  },
  {
    name: "long texts at the first and the last commit",
    source:
      'gitGraph\n commit tag: "a long tag that goes over two lines"\n commit id: "the last one of all" tag: "release-candidate-2024"'
  },
  {
    name: "a note beside a state that holds others",
    source:
      "stateDiagram-v2\n direction LR\n state A {\n b --> c\n }\n note right of A : a note that is longer than A is"
  }
])("cuts no text: $name", ({ source }) => {
  // The samples run through this too; the sources added to them put long texts at the edges of a
  // drawing, where room is most easily missed.
  expect(findCutTexts(renderWithTavrin(source).svg)).toEqual([])
})

// The last column is a text that appears only if the part in question was read. A comma has two
// readings here: "3,5" is 3.5, but "1,200" is 1200.
it.each([
  [
    "attributes beside their braces",
    'erDiagram\n A { int id PK "its number" string name }',
    "name"
  ],
  [
    "looks beside the names of a relationship",
    "erDiagram\n A:::x ||--|| B : has\n classDef x fill:#f96",
    "#f96"
  ],
  ["a brace behind the last member", "classDiagram\n class A {\n +int x\n +int last }", "last"],
  ["a word for a class behind its name", "classDiagram\n class A <<abstract>>", "abstract"],
  ["a comment behind a transition", "stateDiagram-v2\n a --> b %% then\n b --> last", "last"],
  ["a comma for a point", 'treemap\n "a": 3,5', "3.5"],
  ["numbers as people write them", 'pie showData\n "a": 35 %\n "b": €1,200', "b [1200]"],
  ["a slice of nothing", 'pie\n "all" : 5\n "nothing" : 0', "nothing"]
])("takes %s", (_, source, text) => {
  expect(renderWithTavrin(source).svg).toContain(text)
})

it("keeps what one source flows to in its order", () => {
  const flows = [20, 19, 14, 13, 9, 3].map((value, index) => `all,part ${index},${value}`)
  const { svg } = renderWithTavrin(`sankey\n${flows.join("\n")}`)
  // Bars are told from other rectangles by their width of 12. The first is that of "all", which is
  // skipped, so the six parts remain.
  const [, ...tops] = Array.from(svg.matchAll(/<rect [^>]*? y="([\d.]+)" width="12"/g), ([, top]) =>
    Number(top)
  )
  expect(tops).toHaveLength(6)
  // The parts are listed from the largest to the smallest flow, and their bars must go down the
  // page in that same order.
  expect(tops).toEqual(tops.toSorted((one, other) => one - other))
})

// The default comes later in the source and still gives way: edge 0 stays red, and takes from the
// default only the width that it did not set itself.
it("lets what a source says of one edge win over what it says of all", () => {
  const { svg } = renderWithTavrin(
    "graph LR\n a --> b --> c\n linkStyle 0 stroke:red,opacity:0.5\n linkStyle default stroke:blue,stroke-width:4px"
  )
  expect(svg).toContain('style="stroke:red;stroke-width:4px;opacity:0.5;"')
  expect(svg).toContain('style="stroke:blue;stroke-width:4px;"')
})

// The ground is 5 wider than the stroke: 2px gives 7. A width in em cannot be added up here, so
// the sum is left to calc. Opacity goes along, while the colour does not.
it.each([
  ['style="stroke-width:1px;"', false, ""],
  [
    'style="stroke:red;stroke-width:2px;opacity:0.5;"',
    false,
    '<g stroke-width="7" style="opacity:0.5;">'
  ],
  ['style="stroke-width:0.2em;"', false, '<g style="stroke-width:calc(0.2em + 5px);">'],
  ['style="stroke-width:9px;"', true, '<g stroke-width="7.5">']
])("lays as much ground under an edge as its %s needs", (style, isThick, group) => {
  const underlay = renderEdgeUnderlay("M0 0L9 9", "", style, isThick)
  // An empty group means that the path stands alone, without a closing tag either.
  expect(underlay).toBe(`${group}<path d="M0 0L9 9"/>${group && "</g>"}`)
})

/**
 * Lines made from their index and joined without a line break at the end.
 */
const long = (count: number, make: (index: number) => string) =>
  Array.from({ length: count }, (_, index) => make(index)).join("\n")

// What goes wrong here is that a row never ends.
it.each([
  ["a chain", `graph TD\n${long(5000, (i) => `a${i} --> a${i + 1}`)}`],
  ["a star", `graph TD\n${long(5000, (i) => `a --> b${i}`)}`],
  [
    "a tangle",
    `graph TD\n${long(8000, (i) => `a${(i * 7919) % 3001} --> a${(i * 104_729) % 2999}`)}`
  ],
  [
    "everything with everything",
    `graph TD\n${long(9000, (i) => `a${i}`).replaceAll("\n", "&")} --> ${long(9000, (i) => `b${i}`).replaceAll("\n", "&")}`
  ],
  [
    "groups in groups",
    `graph TD\n${long(3000, (i) => `subgraph s${i}`)}\n${long(3000, () => "end")}`
  ],
  ["blocks in blocks", `block-beta\n${long(5000, () => "block")}\na\n${long(5000, () => "end")}`],
  ["commas", `graph TD\nclass ${"a,".repeat(50_000)}\nstyle ${"a,".repeat(25_000)}`],
  ["brackets", `graph TD\na${"[(".repeat(50_000)}`],
  ["one long word", `graph TD\na[${"x".repeat(100_000)}]`],
  ["words", `classDiagram\n${"A ".repeat(50_000)}`],
  ["blanks", `classDiagram\nA${" ".repeat(100_000)}B`],
  ["members", `classDiagram\nclass A {\n${long(8000, () => "+x~y~ : z")}\n}`],
  ["messages", `sequenceDiagram\n${long(6000, (i) => `a${i % 40}->>b${i % 30}: x`)}`],
  ["tasks", `gantt\nexcludes weekends\n${long(4000, () => "t :2020-01-01, 90000d")}`],
  [
    "tasks back to front",
    `gantt\n${long(4000, (i) => `t :t${i}, after t${i + 1}, 1d`)}\nt :t4000, 1d`
  ],
  ["one date", `gantt\ndateFormat ${"x".repeat(50)}\nt :${"1".repeat(100)}a, 1d`],
  ["a mindmap like a staircase", `mindmap\n${long(400, (i) => `${" ".repeat(i)}x`)}`],
  ["zeros", `radar-beta\naxis a, b\ncurve x{${"0".repeat(150_000)}, 1}`],
  ["quotes", `pie\n${'"'.repeat(100_000)}`],
  ["one word in a Git graph", `gitGraph\ncommit ${"a".repeat(100_000)}`],
  ["a tag that stays open", `graph TD\na --> b\n<${"a".repeat(150_000)}`],
  ["arrows in one word", `stateDiagram-v2\n${"a-->".repeat(40_000)} b c`],
  ["directives that stay open", `pie\n${"%%{a:".repeat(35_000)}`],
  ["widths in one word", `block-beta\n${"se:2".repeat(45_000)}`],
  ["dots", `classDiagram\n${"A.".repeat(10)}${".".repeat(100_000)}B x`],
  ["dashes", `erDiagram\n${"A-".repeat(50_000)}`],
  ["front matter", `---\nconfig: &a\n  b: *a\n---\n${"pie ".repeat(20_000)}`]
])("draws or refuses %s", (_, source) => {
  // Drawing and refusing are both fine. Any other error fails the test, such as the RangeError of
  // a recursion that goes too deep.
  try {
    renderWithTavrin(source)
  } catch (error) {
    expect(error).toBeInstanceOf(DiagramError)
  }
})
