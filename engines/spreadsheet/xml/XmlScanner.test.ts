/*
 * Feeds the same XML to the scanner and to saxes and compares what both report. Each side becomes
 * a flat list of open, text and close events, so one toEqual covers names, namespaces, attributes
 * and their order. The scanner gets its bytes in chunks of a chosen size, which shows whether a
 * cut within a tag or a letter changes anything. Further tables hold what both refuse, what the
 * scanner refuses for reasons of its own, and which numbers it reads straight from the bytes.
 */
import { SaxesParser } from "saxes"
import { describe, expect, it } from "vitest"
import type { XmlScan } from "./XmlScan.ts"
import { XmlScanner } from "./XmlScanner.ts"

type Event = readonly [kind: string, name: string, ...more: unknown[]]

const name = ({ namespaceUri, localName }: XmlScan): string => `{${namespaceUri}}${localName}`

/** What both say of an element: its expanded name, and its attributes in their order. */
function scan(xml: string, step = Infinity): readonly Event[] {
  const events: Event[] = []
  const scanner = new XmlScanner("XLSX XML part a.xml", {
    open: (scan) => {
      const attributes = scan
        .attributes()
        .map((attribute) => [attribute.name, attribute.namespaceUri, attribute.value])
      events.push(["open", name(scan), scan.name, attributes])
    },
    text: (scan) => events.push(["text", name(scan), scan.isCdata, scan.text()]),
    close: (scan) => events.push(["close", name(scan)])
  })
  const bytes = new TextEncoder().encode(xml)
  // With the default step, `at + Infinity` takes all bytes in one write and ends the loop. For an
  // empty text nothing is written, and only `end` can refuse it.
  for (let at = 0; at < bytes.length; at += step) scanner.write(bytes.slice(at, at + step))
  scanner.end()
  return events
}

function parse(xml: string): readonly Event[] {
  const events: Event[] = []
  // The callbacks for texts and end tags take their element's name from the top of this stack.
  const open: string[] = []
  const parser = new SaxesParser({ xmlns: true })
  parser.on("error", (error) => {
    throw error
  })
  parser.on("opentag", ({ uri, local, name, attributes }) => {
    open.push(`{${uri}}${local}`)
    const values = Object.values(attributes).map(({ name, uri, value }) => [name, uri, value])
    events.push(["open", open.at(-1)!, name, values])
  })
  const addText = (isCdata: boolean) => (text: string) => {
    // White space around the root is a text to saxes, while the scanner hands on none of it.
    if (open.length > 0) events.push(["text", open.at(-1)!, isCdata, text])
  }
  parser.on("text", addText(false))
  parser.on("cdata", addText(true))
  parser.on("closetag", () => events.push(["close", open.pop()!]))
  parser.write(xml).close()
  return events
}

/**
 * The prefix x14ac is used before its declaration in the same tag, x stands for the same namespace
 * as the default one, and the second i must be back in no namespace once the first has closed.
 */
const SHEET = `\ufeff<?xml version="1.0" encoding="UTF-8" standalone="yes"?>\r
<worksheet xmlns="urn:main" xmlns:r="urn:links" xmlns:x='urn:main'>
  <!-- a <comment> --><?instruction with="this"?>
  <row r="1" x:r = "1" spans='1:2'
    x14ac:dy="&lt;&#65;&#x42;&#10;>&quot;'\t\u00e9" xmlns:x14ac="urn:ac" ><c/><x:c t="s"><v>12</v ></x:c></row>
  <é a="">one\r\ntwo\rthree &amp;<![CDATA[ <b> &amp; ]] ]]> \u{1f600} ]] &gt;</é>
  <o xmlns=""><i xmlns="urn:inner"/><i r:id="rId1"/></o>
</worksheet>
<!----> `

it("reads the same as a whole parser, wherever its chunks end", () => {
  const expected = parse(SHEET)
  expect(scan(SHEET)).toEqual(expected)
  // A step of 1 cuts between all bytes, so even the two of é come in separate chunks.
  for (const step of [1, 2, 3, 7, 50]) expect(scan(SHEET, step)).toEqual(expected)
})

describe("refuses what a whole parser refuses", () => {
  it.each([
    "",
    " ",
    "text",
    "<a>",
    "<a></b>",
    "<a></ab>",
    "<a/><b/>",
    "<a/>text",
    " <?xml version='1.0'?><a/>",
    "<?xml encoding='UTF-8'?><a/>",
    "<a><?xml version='1.0'?></a>",
    "<a",
    "<a b></a>",
    "<a b=c/>",
    "<a b='1'c='2'/>",
    "<a b='1' b='2'/>",
    "<a xmlns:p='u' xmlns:q='u' p:b='1' q:b='2'/>",
    "<a b='<'/>",
    "<a / >",
    "<1/>",
    "<a:b:c xmlns:a='u'/>",
    "<p:a/>",
    "<a p:b=''/>",
    "<a xmlns:p=''/>",
    "<a xmlns:xml='u'/>",
    "<a xmlns:xmlns='u'/>",
    "<a>&unknown;</a>",
    "<a>&#0;</a>",
    "<a>& </a>",
    "<a b='&'/>",
    "<a>]]></a>",
    "<a>\u0001</a>",
    "<a>\0</a>",
    "<a>\uffff</a>",
    "<a><!-- -- --></a>",
    "<a><!-- </a>",
    "<a><![CDATA[</a>",
    "<![CDATA[a]]><a/>"
  ])("%j", (xml) => {
    expect(() => parse(xml)).toThrow()
    expect(() => scan(xml)).toThrow(
      expect.objectContaining({ name: "XlsxRefusalError", code: "malformed_source" })
    )
  })
})

// The 300 levels exceed the limit of 250, and the 1100 attributes that of 1000. The é comes as
// UTF-8, and is refused because the declaration names another encoding.
it.each([
  {
    when: "a document type",
    xml: '<!DOCTYPE a [<!ENTITY b "c">]><a>&b;</a>',
    problem: /document type/
  },
  { when: "endless depth", xml: "<a>".repeat(300), problem: /nested too deeply/ },
  {
    when: "countless attributes",
    xml: `<a ${Array.from({ length: 1100 }, (_, index) => `b${index}=""`).join(" ")}/>`,
    problem: /too many attributes/
  },
  {
    when: "another encoding",
    xml: '<?xml version="1.0" encoding="windows-1252"?><a>é</a>',
    problem: /encoding/
  }
])("refuses $when", ({ xml, problem }) => {
  expect(() => scan(xml)).toThrow(problem)
})

it.each([
  ["12", 12],
  ["-12.5", -12.5],
  ["0.1", 0.1],
  ["123456789012.345", 123456789012.345],
  ["-0", -0],
  ["0.30000000000000004", NaN],
  ["1E5", NaN],
  [" 1", NaN],
  ["1.", NaN],
  [".5", NaN],
  ["1.2.3", NaN],
  ["-", NaN]
])("reads %j as %d without its text", (text, expected) => {
  // toEqual tells -0 from 0 and takes NaN as equal to NaN, so both can be expected here.
  const numbers: number[] = []
  const scanner = new XmlScanner("a", { text: (scan) => numbers.push(scan.decimal()) })
  scanner.write(new TextEncoder().encode(`<v>${text}</v>`))
  scanner.end()
  expect(numbers).toEqual([expected])
})
