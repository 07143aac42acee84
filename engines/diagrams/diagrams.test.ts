import { readdirSync, readFileSync } from "node:fs"
import { join } from "node:path"
import { expect, it } from "vitest"
import { DiagramError } from "./DiagramError.ts"
import { findSourceLine } from "./findSourceLine.ts"
import { kinds } from "./kinds/kinds.ts"
import { renderDiagram } from "./renderDiagram.ts"
import { renderWithTavrin } from "./renderWithTavrin.ts"

const samples = readdirSync(join(import.meta.dirname, "samples")).map((name) => ({
  name,
  source: readFileSync(join(import.meta.dirname, "samples", name), "utf8")
}))

/** What is wrong with a text as XML, as far as our own writer could get it wrong. */
function findXmlProblem(svg: string): string | undefined {
  const open: string[] = []
  const rest = svg.replaceAll(
    /<(\/?)([\w-]+)((?:\s[\w:-]+="[^"<]*")*)(\/?)>/g,
    (_, closing, name, __, empty) => {
      if (closing && open.pop() !== name) open.push(`</${name}>`)
      if (!closing && !empty) open.push(name as string)
      return ""
    }
  )
  return open[0] ?? /[<>]|&(?!\w+;|#\d+;)/.exec(rest)?.[0]
}

it("has a sample of every kind", () => {
  const missing = kinds.filter(({ keyword }) => {
    return !samples.some(({ source }) => keyword.test(source.replace(/^---[^]*?---\n/, "")))
  })
  expect(missing).toEqual([])
})

it.each(samples)("draws $name as sound XML that loads nothing", ({ source }) => {
  const { svg, width, height } = renderWithTavrin(source)
  expect(findXmlProblem(svg)).toBeUndefined()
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
  const { svg } = renderWithTavrin(source, { links: true, images: true })
  expect(svg).not.toMatch(/evil|url\(|<script|<image|<a /)
  expect(findXmlProblem(svg)).toBeUndefined()
})

it("makes links and pictures only for callers that want them, and only safe ones", () => {
  const source =
    'graph LR\n a@{ img: "https://a.example/x.png" } --> b\n click a "https://a.example"\n click b "javascript:alert(1)"'
  const { svg } = renderDiagram(source, { links: true, images: true })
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
  ["an indented table", "sankey-beta\n  a,b,3\n  a,b", 3],
  ["a task that waits for nobody", "gantt\n a :after b, 3d", 2],
  ["a pie without numbers", 'pie\n "a" : x', 2]
])("names the line of %s", (_, source, line) => {
  let error: unknown
  try {
    renderWithTavrin(source)
  } catch (thrown) {
    error = thrown
  }
  expect(error).toBeInstanceOf(DiagramError)
  expect(findSourceLine(source.split("\n"), error as DiagramError)).toBe(line)
})

const long = (count: number, make: (index: number) => string) =>
  Array.from({ length: count }, (_, index) => make(index)).join("\n")

it.each([
  ["a chain", `graph TD\n${long(5000, (i) => `a${i} --> a${i + 1}`)}`],
  ["a star", `graph TD\n${long(5000, (i) => `a --> b${i}`)}`],
  [
    "a tangle",
    `graph TD\n${long(8000, (i) => `a${(i * 7919) % 3001} --> a${(i * 104_729) % 2999}`)}`
  ],
  ["nested groups", `graph TD\n${long(2000, (i) => `subgraph s${i}`)}`],
  ["commas", `graph TD\nclass ${"a,".repeat(50_000)}\nstyle ${"a,".repeat(25_000)}`],
  ["brackets", `graph TD\na${"[(".repeat(50_000)}`],
  ["one long word", `graph TD\na[${"x".repeat(100_000)}]`],
  ["blanks", `classDiagram\n${"A ".repeat(50_000)}`],
  ["members", `classDiagram\nclass A {\n${long(8000, () => "+x~y~ : z")}\n}`],
  ["messages", `sequenceDiagram\n${long(6000, (i) => `a${i % 40}->>b${i % 30}: x`)}`],
  ["tasks", `gantt\nexcludes weekends\n${long(4000, () => "t :2020-01-01, 900d")}`],
  ["a mindmap like a staircase", `mindmap\n${long(400, (i) => `${" ".repeat(i)}x`)}`],
  ["quotes", `pie\n${'"'.repeat(100_000)}`],
  ["dashes", `erDiagram\n${"A-".repeat(50_000)}`]
])("draws 100 KB of %s or refuses it, soon", (_, source) => {
  const start = performance.now()
  try {
    renderWithTavrin(source.slice(0, 100_000))
  } catch (error) {
    expect(error).toBeInstanceOf(DiagramError)
  }
  // A second on an idle machine; tests share theirs.
  expect(performance.now() - start).toBeLessThan(5000)
})
