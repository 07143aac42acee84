/*
 * Feeds parseSporleReport JSON as an agent might write it and checks what survives. Candidates
 * start from aBottleneck, which has just enough to be accepted, and a test overrides the fields it
 * is about. parse wraps them into a report and serializes it, so that they take the same way
 * through JSON, normalizing and the schema as real text. The three sessions belong to two
 * projects, which lets quotes agree or disagree about where a finding belongs.
 */
import { describe, expect, it } from "vitest"
import { aSessionIndexEntry } from "../fixtures/aSessionIndexEntry.ts"
import { parseSporleReport } from "./parseSporleReport.ts"

const shop = { id: "p1", name: "Shop" }
const blog = { id: "p2", name: "Blog" }
const sessions = [
  aSessionIndexEntry({ id: "s1", title: "Fix the cart", project: shop }),
  aSessionIndexEntry({ id: "s2", title: null, project: shop }),
  aSessionIndexEntry({ id: "s3", project: blog })
]

/**
 * Layer, summary, evidence and count are absent on purpose: normalizing has to fill them in before
 * the schema sees the finding. The empty fix becomes a "habit" without steps.
 */
const aBottleneck = (fields: object = {}) => ({
  id: "slow-tests",
  title: "Tests are slow",
  severity: "high",
  fix: {},
  ...fields
})

/**
 * Serializing drops keys that are undefined, so a field given as undefined arrives as one the
 * agent left out.
 */
const parse = (...bottlenecks: readonly unknown[]) =>
  parseSporleReport(JSON.stringify({ bottlenecks }), sessions)
const parseOne = (fields: object) => parse(aBottleneck(fields))?.bottlenecks[0]
const idsOf = (report: ReturnType<typeof parse>) => report?.bottlenecks.map(({ id }) => id)

it("leads from each quote to its session and project", () => {
  const finding = {
    ...aBottleneck(),
    layer: "tooling",
    summary: " The whole suite runs for each change. ",
    details: "Nine minutes each.",
    evidence: [{ quote: "Waiting for the tests", sessionId: "s1" }, "Again?"],
    sessionCount: 2.6,
    projectId: "p2",
    fix: { kind: "script", summary: "Run less", steps: ["List", 3, null, "Run"], doneWhen: "Fast" }
  }
  const text = JSON.stringify({ headline: " Tests hold you up ", bottlenecks: [finding] })
  // 2.6 rounds to 3, and the steps that are no text are dropped. The named project "p2" wins over
  // "p1", which the quote's session would suggest. A bare string counts as a quote of no known
  // session.
  expect(parseSporleReport(text, sessions)).toEqual({
    headline: "Tests hold you up",
    bottlenecks: [
      {
        id: "slow-tests",
        title: "Tests are slow",
        layer: "tooling",
        severity: "high",
        summary: "The whole suite runs for each change.",
        details: "Nine minutes each.",
        evidence: [
          {
            quote: "Waiting for the tests",
            session: { id: "s1", title: "Fix the cart", project: shop }
          },
          { quote: "Again?", session: null }
        ],
        sessionCount: 3,
        project: blog,
        fix: { kind: "script", summary: "Run less", steps: ["List", "Run"], doneWhen: "Fast" }
      }
    ]
  })
})

// The last text has candidates of which none fits, which is null and not an empty report.
it.each(["", "no JSON", "null", "[]", "{}", '{"bottlenecks":{}}', '{"bottlenecks":[1,null,{}]}'])(
  "can't use %j",
  (text) => expect(parseSporleReport(text, sessions)).toBeNull()
)

it("may find nothing", () => {
  expect(parse()).toEqual({ headline: null, bottlenecks: [] })
})

describe("of many candidates", () => {
  it("leaves out those that don't fit", () => {
    // An unknown severity and a fix that is plain text pass through normalizing unchanged and fail
    // the schema. A blank title with an empty summary fails because the finding says nothing.
    const unfit = [{ severity: "fatal" }, { fix: "Try harder" }, { title: " ", summary: "" }]
    expect(idsOf(parse(...unfit.map(aBottleneck), "text", aBottleneck()))).toEqual(["slow-tests"])
  })

  it("looks at the first ones only", () => {
    const many = Array.from({ length: 50 }, (_, index) => aBottleneck({ id: `${index}` }))
    const kept = idsOf(parse(...many))!
    expect(kept.length).toBeLessThan(50)
    // The list is cut before candidates are judged, so an unfit one uses up a place and one
    // finding fewer is kept.
    expect(idsOf(parse("text", ...many))).toEqual(kept.slice(0, -1))
  })

  it("names each differently, and none that has a name of its own anew", () => {
    // The second "a" can't become "a-2", which the fourth already has, so it gets "a-3", and the
    // fifth gets "a-4". A missing id and one of more than 200 characters are named by their
    // position, counted from one.
    const ids = ["a", "a", undefined, "a-2", "a", "x".repeat(10_000)]
    expect(idsOf(parse(...ids.map((id) => aBottleneck({ id }))))).toEqual([
      "a",
      "a-3",
      "bottleneck-3",
      "a-2",
      "a-4",
      "bottleneck-6"
    ])
  })
})

it.each([
  { given: -4, count: 0 },
  { given: "7", count: 0 },
  { given: 1e300, count: 0 }
])("counts $given as $count sessions", ({ given, count }) => {
  expect(parseOne({ sessionCount: given })?.sessionCount).toBe(count)
})

it("counts no infinity, which could not be told to a page", () => {
  const text = JSON.stringify({ bottlenecks: [aBottleneck({ sessionCount: 0 })] })
  // JSON.stringify would turn Infinity into null, so the number is put into the text by hand.
  // Parsing 1e999 gives Infinity.
  const report = parseSporleReport(text.replace('"sessionCount":0', '"sessionCount":1e999'), [])
  expect(report?.bottlenecks[0]?.sessionCount).toBe(0)
})

it.each([
  { of: "one project", quoted: ["s1", "s2", "gone"], project: shop },
  { of: "two projects", quoted: ["s1", "s3"], project: null },
  { of: "unknown sessions", quoted: ["gone"], project: null }
])("takes the project from quotes of $of", ({ quoted, project }) => {
  // "gone" matches no session. Beside "s1" and "s2" it doesn't stand against their shared project,
  // and alone it names none.
  const evidence = quoted.map((sessionId) => ({ quote: "So slow", sessionId }))
  expect(parseOne({ evidence, projectId: "gone" })?.project).toEqual(project)
})

it("keeps the first quotes that say something", () => {
  const quotes = Array.from({ length: 100 }, (_, index) => `${index}`)
  const kept = parseOne({ evidence: [" ", { quote: "" }, 7, ...quotes] })!.evidence
  expect(kept.length).toBeLessThan(100)
  // Blank quotes and the number are dropped before the limit of six applies, so they take no place
  // from "0" to "5".
  expect(kept.map(({ quote }) => quote)).toEqual(quotes.slice(0, kept.length))
})

describe("a long summary", () => {
  // 439 characters: over the 280 of a summary, but within the 1200 that details may have, so they
  // take it whole.
  const summary = "Nobody reads so much. ".repeat(20).trim()

  it("moves into details that are empty", () => {
    const finding = parseOne({ summary })!
    expect(finding.details).toBe(summary)
    expect(finding.summary).toMatch(/^Nobody reads .*…$/)
  })

  it("is cut beside others", () => {
    expect(parseOne({ summary, details: "More" })?.details).toBe("More")
  })
})

it("cuts long texts, and no character in half", () => {
  // An emoji is two UTF-16 units. The cut after 1199 units splits one, whose first half is
  // dropped, which leaves 599 emoji and the ellipsis.
  const title = parseOne({ title: "😀".repeat(100_000) })!.title!
  expect(title).toMatch(/^😀+…$/u)
  expect(title.length).toBeLessThan(2000)
})
