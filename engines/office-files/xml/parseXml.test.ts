/*
 * Checks the XML reading from bytes to lookups: `decodeXml` picks the encoding, `parseXmlTrees`
 * builds a plain and an ordered tree of one text, and the readers find children and attributes in
 * them. The last cases run each text twice, once as it is and once with a comment behind it, and
 * demand the same outcome.
 */
import { describe, expect, it } from "vitest"
import { decodeXml } from "./decodeXml.ts"
import { parseXmlTrees } from "./parseXml.ts"
import { childrenInOrder, navigateOrdered } from "./readOrderedXml.ts"
import {
  emuAttr,
  getAttr,
  getChild,
  getChildArray,
  getChildText,
  getNamespacedAttr,
  hasChild,
  numericAttr
} from "./readXml.ts"

describe("both trees of one text", () => {
  const { plain, ordered } = parseXmlTrees(`<?xml version="1.0"?>
    <p:cSld name="a &amp; b">
      <p:sp id="1"/>
      <p:pic><a:t> </a:t></p:pic>
      <p:sp id="2">two<![CDATA[ <3>]]></p:sp>
      <p:bg/>
    </p:cSld>`)

  // The line breaks between the children vanish, but the blank in `a:t` stays because no child
  // stands beside it. Text and CDATA that follow each other become one "#text".
  it("groups children by name, and keeps what was written", () => {
    expect(plain).toEqual({
      "p:cSld": {
        "@_name": "a & b",
        "p:sp": [{ "@_id": "1" }, { "@_id": "2", "#text": "two <3>" }],
        "p:pic": { "a:t": " " },
        "p:bg": ""
      }
    })
  })

  it("keeps the order beside it", () => {
    expect(ordered).toEqual([
      {
        "p:cSld": [
          { "p:sp": [], ":@": { "@_id": "1" } },
          { "p:pic": [{ "a:t": [{ "#text": " " }] }] },
          { "p:sp": [{ "#text": "two <3>" }], ":@": { "@_id": "2" } },
          { "p:bg": [] }
        ],
        ":@": { "@_name": "a & b" }
      }
    ])
    // The ordered tree gives only the sequence here; the nodes come from the plain one. The second
    // "p:sp" entry gets the second node of that name by counting, although "p:pic" stands between
    // them.
    const children = childrenInOrder(getChild(plain, "cSld"), navigateOrdered(ordered, ["cSld"]))
    expect(children.map(({ name, node }) => [name, getAttr(node, "id")])).toEqual([
      ["p:sp", "1"],
      ["p:pic", undefined],
      ["p:sp", "2"],
      ["p:bg", undefined]
    ])
  })
})

it("finds children and attributes under any prefix", () => {
  const { plain } = parseXmlTrees(
    `<x r:id="7" id="8"><b:off at="50%" far="2.5cm" bad="much"/><b:n>12</b:n><empty/></x>`
  )
  const node = getChild(plain, "x")
  expect(getNamespacedAttr(node, "id")).toBe("7")
  // An attribute without a prefix is no match for the namespaced lookup, whereas "r:id" above is
  // found although a plain "id" stands beside it.
  expect(getNamespacedAttr(getChild(node, "off"), "at")).toBeUndefined()
  // A percentage counts in thousandths: 50 * 1000.
  expect(numericAttr(getChild(node, "off"), "at")).toBe(50000)
  // 2.5 * 360000 EMU for a centimetre.
  expect(emuAttr(getChild(node, "off"), "far")).toBe(900000)
  expect(numericAttr(getChild(node, "off"), "bad")).toBeUndefined()
  expect(getChildText(node, "n")).toBe("12")
  expect(hasChild(node, "empty")).toBe(true)
  // "r:id" has that local name too, but attributes must not turn up as children.
  expect(getChildArray(node, "id")).toEqual([])
})

// On an ordinary object, assigning to "__proto__" would change the prototype instead of adding a
// key, and "constructor" or "toString" would seem present before any such child was added.
it("takes names that every object has as data", () => {
  const { plain, ordered } = parseXmlTrees("<a><__proto__ x='1'/><constructor/><toString/></a>")
  const node = getChild(plain, "a")
  expect(getAttr(getChild(node, "__proto__"), "x")).toBe("1")
  expect(getChildArray(node, "constructor")).toEqual([""])
  expect(childrenInOrder(node, navigateOrdered(ordered, ["a"])).map(({ name }) => name)).toEqual([
    "__proto__",
    "constructor",
    "toString"
  ])
})

it.each([
  { what: "a declared entity", text: `<!DOCTYPE a [<!ENTITY b "boom">]><a>&b;</a>` },
  { what: "a part cut short", text: "<a><b>" },
  { what: "200,000 elements inside each other", text: "<a>".repeat(200_000) },
  {
    what: "an element of 2000 attributes",
    text: `<a ${Array.from({ length: 2000 }, (_, index) => `a${index}=""`).join(" ")}/>`
  },
  { what: "no XML at all", text: "PK" }
])("refuses $what", ({ text }) => {
  // Compares the name, so an `XmlSizeError`, which bears its own, would not pass.
  expect(() => parseXmlTrees(text)).toThrow(expect.objectContaining({ name: "XmlError" }))
})

// Without a mark, the zero byte beside the "<" tells the byte order: 3C 00 is little-endian, 00 3C
// big-endian.
it.each([
  { as: "UTF-8 with a mark", bytes: [0xef, 0xbb, 0xbf, ...Buffer.from("<a>ß</a>")] },
  { as: "UTF-16", bytes: [...Buffer.from("<a>ß</a>", "utf16le")] },
  { as: "UTF-16 with a mark", bytes: [0xff, 0xfe, ...Buffer.from("<a>ß</a>", "utf16le")] },
  { as: "UTF-16 the other way", bytes: [...Buffer.from("<a>ß</a>", "utf16le").swap16()] }
])("reads $as", ({ bytes }) => {
  // `decodeXml` leaves the mark in the text, so the parser has to accept it in front of the root.
  expect(parseXmlTrees(decodeXml(new Uint8Array(bytes))).plain).toEqual({ a: "ß" })
})

// A comment makes the text one for the whole parser.
const parse = (text: string) => {
  try {
    return parseXmlTrees(text).plain
  } catch {
    // Any error becomes the same word: both ways must agree on refusing a text, not on the
    // message.
    return "refused"
  }
}
// Well-formed and malformed texts are mixed on purpose, since the ways could differ in what they
// accept as well as in what they read.
it.each([
  `<?xml version='1.0' encoding='UTF-8'?>\r\n<a b='1'>\r\n<c  d = "2" />x\ry</a >\r\n`,
  `<a b="&#65;&#x1F600;&lt;&quot;">&amp;&gt;&apos;&#13;]</a>`,
  `<a b="1\t2"> \n </a>`,
  "<ä>ö 😀</ä>",
  `<a b="1" b="2"/>`,
  `<a b="1"c="2"/>`,
  `<a b="<"/>`,
  "<a>&other;</a>",
  "<a>&#0;</a>",
  "<a>& </a>",
  "<a>]]></a>",
  "<a>\u0001</a>",
  "<a><b></a></b>",
  "<a><ab></a>",
  "<a/><b/>",
  "<a/>text",
  "text<a/>",
  "<a",
  "<a b",
  `<a b="`,
  "<a></a",
  "<>x</>",
  ""
])("takes the short way only where it leads to the same: %j", (text) => {
  expect(parse(text)).toEqual(parse(`${text}<!-- -->`))
})
