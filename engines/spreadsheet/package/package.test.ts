/*
 * Checks how a workbook file is read, from the links between parts, through single parts and the
 * list of sheets, up to the modules that run over it. The suites follow that order, so a failure
 * in an early one tends to explain those after it. Files are built in memory by `writeWorkbook`,
 * and a test replaces just the parts or sheets it is about. Refusals are matched by code and
 * message, while a module's own fault has to arrive as the same error object.
 */
import { describe, expect, it } from "vitest"
import { writeRelationships, writeWorkbook } from "../fixtures/writeWorkbook.ts"
import { readPackageRelationships } from "./readPackageRelationships.ts"
import { readXlsxPartEvents } from "./readXlsxPartEvents.ts"
import { validateXlsxPackage } from "./validateXlsxPackage.ts"
import type { XlsxModuleDefinition, XlsxModuleSession } from "./XlsxModuleRunner.ts"
import { XlsxPackage } from "./XlsxPackage.ts"
import { readXlsxWorkbook } from "./XlsxWorkbook.ts"

/**
 * The text becomes a regular expression that may match anywhere in the message, so a part of the
 * sentence is enough and a dot stands for any character. The code has to be equal, and other
 * properties of the error don't count.
 */
const refusal = (message: string | RegExp, code = "malformed_source") =>
  expect.objectContaining({ code, message: expect.stringMatching(message) })

const open = (parts: Readonly<Record<string, string | Uint8Array>>) =>
  new XlsxPackage(writeWorkbook({ parts }))

/**
 * The package is built before there is a promise: a damaged archive would throw here at once, and
 * `rejects` would not catch it. What `readXlsxWorkbook` refuses arrives as a rejection.
 */
const readWorkbook = (bytes: Uint8Array) => readXlsxWorkbook(new XlsxPackage(bytes))

/** Lists what it has seen. */
const aModule = (
  session: Partial<XlsxModuleSession<readonly string[]>> = {},
  failureMode: "required" | "best-effort" = "best-effort"
): XlsxModuleDefinition<readonly string[]> => ({
  failureMode,
  // Differs from whatever `finish` can list, so a test can tell a fallback from an output that is
  // merely empty.
  createFallback: () => ["nothing"],
  // Each session has a list of its own, so modules built here don't mix what they saw. The
  // overrides are spread last: one with another `readWorksheet` adds nothing to `seen`, and its
  // own `finish` would still give the empty list.
  openSession: () => {
    const seen: string[] = []
    return {
      readWorksheet: ({ name }) => {
        seen.push(name)
      },
      finish: () => seen,
      ...session
    }
  }
})

describe("links between parts", () => {
  const NAMESPACE = "http://schemas.openxmlformats.org/package/2006/relationships"
  const read = (content: string, namespace = NAMESPACE) =>
    readPackageRelationships(
      `<Relationships xmlns="${namespace}">${content}</Relationships>`,
      "a.rels"
    )

  it("are read in their order, and foreign elements are left out", () => {
    // It has the Id of the first real link on purpose. Were the namespace checked after the Ids,
    // the real link would be refused as a duplicate.
    const foreign = '<Relationship xmlns="urn:other" Id="1" Type="t" Target="c"/>'
    // The first link shows that entities are decoded, "a &amp; b" to "a & b", and that the mode is
    // kept. The second has no mode, and its result has none either.
    const links =
      '<Relationship Id="1" Type="t" Target="a &amp; b" TargetMode="External"/><Relationship Id="2" Type="t" Target="b"/>'
    expect(read(foreign + links)).toEqual([
      { id: "1", type: "t", target: "a & b", targetMode: "External" },
      { id: "2", type: "t", target: "b" }
    ])
  })

  // The three cases stop at different checks: the root's namespace, an empty `Target`, which
  // counts as a missing one, and an Id already taken. In the last, the first link is accepted and
  // its repetition is refused.
  it.each([
    {
      when: "their root is foreign",
      content: "",
      namespace: "urn:other",
      message: "Invalid package"
    },
    {
      when: "one leads nowhere",
      content: '<Relationship Id="1" Type="t" Target=""/>',
      message: "Malformed"
    },
    {
      when: "one could lead to two places",
      content: '<Relationship Id="1" Type="t" Target="a"/>'.repeat(2),
      message: "Duplicate package relationship Id in a.rels: 1."
    }
  ])("are refused when $when", ({ content, namespace, message }) => {
    expect(() => read(content, namespace)).toThrow(refusal(message))
  })

  // The declaration begins with "<?", which doesn't count as an element, so the text is refused
  // before it is scanned.
  it("are refused when there is no root", () => {
    expect(() => readPackageRelationships("<?xml version='1.0'?>\n", "a.rels")).toThrow(
      refusal("part is empty: a.rels")
    )
  })
})

describe("a part", () => {
  // The part is stored as "xl/Some.xml" and asked for as "/xl/some.xml", so both the slash and the
  // case have to be levelled out.
  it("is read as bytes, text or events, and found whatever the case of its letters", async () => {
    const xml = '<a xmlns:p="urn:p" p:b="1">é<![CDATA[<]]></a>'
    const part = open({ "xl/Some.xml": xml }).part("/xl/some.xml")!
    expect(await part.text()).toBe(xml)
    expect(await part.bytes()).toEqual(new TextEncoder().encode(xml))
    // The same promise, not just equal bytes: callers share one buffer, and a change made by one
    // would be seen by the others.
    expect(part.bytes()).toBe(part.bytes())
    const events: unknown[] = []
    expect(await readXlsxPartEvents(part, (_, event) => events.push(event))).toBe(part.size)
    const name = { name: "a", localName: "a", namespaceUri: "" }
    // Text and CDATA that touch come as two events, and only the second has the `cdata` mark. The
    // attribute is filed under "p:b", with its prefix resolved to "urn:p". The list has to have
    // exactly these four events, though each may hold more than is named here.
    expect(events).toMatchObject([
      {
        type: "open-element",
        ...name,
        attributes: { "p:b": { name: "p:b", localName: "b", namespaceUri: "urn:p", value: "1" } }
      },
      { type: "text", value: "é" },
      { type: "text", value: "<", cdata: true },
      { type: "close-element", ...name }
    ])
  })

  // The maximum is inclusive: 100 bytes pass at 100 and are refused at 99. The code differs from
  // that of a malformed file, so callers can tell the two apart.
  it("is refused while it is read, one byte above its maximum", async () => {
    const part = open({ "xl/a.xml": "x".repeat(100) }).part("xl/a.xml")!
    expect(await part.text({ maximumBytes: 100 })).toHaveLength(100)
    await expect(part.text({ maximumBytes: 99 })).rejects.toEqual(
      refusal("too large to inspect safely: xl/a.xml", "xml_bytes_exceeded")
    )
  })

  it("is refused when it is no UTF-8", async () => {
    // 0xe9 is "é" in Latin-1, but in UTF-8 it opens a sequence of three bytes, and 62, the ">",
    // can't continue one.
    const part = open({ "xl/a.xml": Uint8Array.of(60, 0xe9, 62) }).part("xl/a.xml")!
    await expect(part.text()).rejects.toEqual(refusal("no UTF-8 text: xl/a.xml"))
  })
})

describe("a workbook", () => {
  it("has its sheets with cells, in the order of their tabs", async () => {
    const sheets = [{ name: "A &amp; B" }, { name: "Chart" }, { attributes: 'state="hidden"' }]
    // Three ways to write a target: from the root of the package, relative to the folder of the
    // workbook part, and with a step up that has to be resolved.
    const links = writeRelationships([
      ["/xl/worksheets/sheet1.xml", "worksheet"],
      ["worksheets/sheet2.xml", "chartsheet"],
      ["worksheets/../worksheets/sheet3.xml", "worksheet"]
    ])
    const { worksheets } = await readWorkbook(
      writeWorkbook({ sheets, parts: { "xl/_rels/workbook.xml.rels": links } })
    )
    // The chart sheet is left out but keeps its place, so the third sheet has place 2 and not 1. A
    // sheet without a `state` is visible.
    expect(worksheets).toMatchObject([
      { name: "A & B", place: 0, state: "visible", part: { name: "xl/worksheets/sheet1.xml" } },
      { name: "Sheet3", place: 2, state: "hidden", part: { name: "xl/worksheets/sheet3.xml" } }
    ])
  })

  // Names are compared without regard to case, and the message quotes the later one, "SUM". The
  // bare "<workbook/>" has the right name but no namespace, which is checked first.
  it.each([
    {
      when: "two sheets have one name",
      workbook: writeWorkbook({ sheets: [{ name: "Sum" }, { name: "SUM" }] }),
      message: "two sheets named SUM"
    },
    {
      when: "a sheet has no part",
      workbook: writeWorkbook({ parts: { "xl/_rels/workbook.xml.rels": writeRelationships([]) } }),
      message: "no part for its sheet Sheet1"
    },
    {
      when: "it has no sheet with cells",
      workbook: writeWorkbook({ sheets: [] }),
      message: "has no worksheet"
    },
    {
      when: "it is something else",
      workbook: writeWorkbook({ parts: { "xl/workbook.xml": "<workbook/>" } }),
      message: "Invalid SpreadsheetML namespace in xl/workbook.xml."
    },
    {
      when: "there is none",
      workbook: writeWorkbook({ parts: { "_rels/.rels": writeRelationships([]) } }),
      message: "no workbook part"
    }
  ])("is refused when $when", async ({ workbook, message }) => {
    await expect(readWorkbook(workbook)).rejects.toEqual(refusal(message))
  })
})

describe("modules", () => {
  // Shared by the tests below, which read the same bytes anew each time. Its sheets get the names
  // Sheet1 and Sheet2.
  const workbook = writeWorkbook({ sheets: [{}, {}] })
  const fault = new Error("fault")
  const fail = () => {
    throw fault
  }

  it("see the sheets one after the other", async () => {
    const { projections, extensions, diagnostics } = await validateXlsxPackage(workbook, {
      projections: { one: aModule() },
      extensions: { two: aModule() }
    })
    expect(projections).toEqual({ one: ["Sheet1", "Sheet2"] })
    expect(extensions.two).toEqual({
      output: ["Sheet1", "Sheet2"],
      status: { status: "completed" }
    })
    expect(diagnostics).toEqual([])
  })

  // One module fails at its first sheet and the other at its end, beside a sound one that has to
  // see both sheets all the same.
  it("are replaced when they fail and the workbook can do without them", async () => {
    let calls = 0
    const { projections, extensions, diagnostics } = await validateXlsxPackage(workbook, {
      projections: { sound: aModule() },
      extensions: {
        reading: aModule({
          readWorksheet: () => {
            calls++
            fail()
          }
        }),
        finishing: aModule({ finish: fail })
      }
    })
    // In the order of failing: sheets are read before modules finish. A fault in `finish` belongs
    // to no part, so it has no entry name.
    const failures = [
      {
        moduleKind: "extension",
        moduleName: "reading",
        entryName: "xl/worksheets/sheet1.xml",
        error: fault
      },
      { moduleKind: "extension", moduleName: "finishing", entryName: undefined, error: fault }
    ]
    // With two sheets, a second call would mean that a failed module was still being run.
    expect(calls).toBe(1)
    expect(projections.sound).toEqual(["Sheet1", "Sheet2"])
    expect(diagnostics).toEqual(failures)
    expect(extensions.reading).toEqual({
      output: ["nothing"],
      status: { status: "failed", diagnostic: failures[0] }
    })
    expect(extensions.finishing.output).toEqual(["nothing"])
  })

  it("end the read when they fail and are required", async () => {
    const projections = { one: aModule({ readWorksheet: fail }, "required") }
    // The very same error, neither wrapped nor turned into a refusal.
    await expect(validateXlsxPackage(workbook, { projections })).rejects.toBe(fault)
  })
})
