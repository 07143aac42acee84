/*
 * Checks that edits to XML and to archives leave alone what nobody has changed. The XML cases
 * parse an uneven slide, edit its tree and compare the written text with the source, or send
 * UTF-16 bytes through `editPart`. The archive case packs three small parts, splices changes in
 * and unpacks the result to compare content and order. Each case on the slide opens its own
 * document, so no edit carries over to the next.
 */
import { strToU8, unzipSync, zipSync } from "fflate"
import { describe, expect, it } from "vitest"
import { decodeXml } from "../xml/decodeXml.ts"
import { parseXml } from "../xml/parseXml.ts"
import { editPart, parseXmlForEditing } from "./EditableDocument.ts"
import { EditableElement } from "./EditableElement.ts"
import { spliceArchive } from "./spliceArchive.ts"

/**
 * A plain rewrite would level out the mixed quotes, doubled blanks, CDATA section and the empty
 * element with its closing tag, so the exact comparisons below depend on them.
 */
const slide = `<?xml version="1.0"?>\r\n<!-- made by hand -->
<p:sld xmlns:p='urn:p' xmlns:a="urn:a"  showMasterSp="0" >
  <p:sp id="1" descr="one&#xA;two &quot;x&quot;"><a:off x='1' y="2" /><a:t>A &amp; B</a:t></p:sp>
  <p:sp id="2"><![CDATA[<]]>&gt;<!-- b --></p:sp><p:empty></p:empty>
</p:sld>\n`

const open = () => parseXmlForEditing(slide)

describe("XML that is edited", () => {
  it("is written as it was read, whoever has looked into it", () => {
    const document = open()
    const shape = document.root.child("sp")!
    expect([shape.get("descr"), shape.find("t")?.text, shape.namespaceOf("a")]).toEqual([
      'one\ntwo "x"',
      "A & B",
      "urn:a"
    ])
    expect(document.root.childrenNamed("sp")[1]!.text).toBe("<>")
    expect(document.toString()).toBe(slide)
  })

  it("changes a single tag for a single change", () => {
    const document = open()
    document.root.find("sp", "off")!.set("x", "5")
    // A touched tag is written anew as a whole: y keeps its value, yet the blank before the slash
    // goes, and x gets double quotes.
    expect(document.toString()).toBe(slide.replace(`<a:off x='1' y="2" />`, `<a:off x="5" y="2"/>`))
  })

  it("takes children in and out, and keeps all that stands between them", () => {
    const document = open()
    const { root } = document
    const [first, second] = root.childrenNamed("sp") as [EditableElement, EditableElement]
    root.insert(second, first)
    first.replaceWith(EditableElement.create("p:new", { name: 'a<"\n' }), first.clone())
    root.child("empty")!.remove()
    expect(root.clone().toString()).toBe(root.toString())
    const { "p:sld": sld } = parseXml(document.toString()) as Record<
      string,
      Record<string, unknown>
    >
    // Parsed children are grouped by name, in the order in which each name first comes. The slide
    // now holds second, p:new and the copy of first, so p:sp leads only because second was moved
    // to the front.
    expect(Object.keys(sld!).filter((key) => key.startsWith("p:"))).toEqual(["p:sp", "p:new"])
    expect(sld!["p:new"]).toEqual({ "@_name": 'a<"\n' })
    expect(document.toString()).toContain(`descr="one&#xA;two &quot;x&quot;"><a:off x='1' y="2" />`)
  })

  it.each(["  spaced ", "a\rb\tc\nd", "<&>]]>", "bell\u0007 \ud800 😀", ""])(
    "holds the text %j",
    (text) => {
      const document = open()
      document.root.find("sp", "t")!.text = text
      const written = parseXmlForEditing(document.toString()).root.find("sp", "t")!
      // The bell and the lone surrogate are dropped, as XML can't hold them; the emoji is a proper
      // pair and stays.
      expect(written.text).toBe(text.replace("\u0007", "").replace("\ud800", ""))
      expect(written.get("xml:space")).toBe(text.startsWith(" ") ? "preserve" : undefined)
    }
  )

  it("stays in its encoding, and the same bytes without a change", () => {
    const utf16 = new Uint8Array(Buffer.from(`\ufeff<a b="ß"/>`, "utf16le"))
    // The very same array has to come back, since `changePartBytes` tells by identity that nothing
    // has changed.
    expect(editPart(utf16, () => {})).toBe(utf16)
    const changed = editPart(utf16, (root) => root.set("b", "ñ"))
    expect(changed.slice(0, 2)).toEqual(utf16.slice(0, 2))
    expect(decodeXml(changed)).toBe(`\ufeff<a b="ñ"/>`)
  })
})

const text = (name: string) => strToU8(`${name} `.repeat(50))

it("changes parts of an archive in their places, and copies all others as they are", () => {
  const archive = zipSync({ first: text("first"), second: text("second"), third: text("third") })
  const changed = new Map([
    ["second", text("changed")],
    ["added.png", text("added")]
  ])
  const spliced = spliceArchive(archive, { changed, removed: new Set(["third"]) })
  expect(unzipSync(spliced)).toEqual({
    first: text("first"),
    second: text("changed"),
    "added.png": text("added")
  })
  // `toEqual` ignores the order of keys, so it is checked apart: second keeps its place, and the
  // new part goes to the end.
  expect(Object.keys(unzipSync(spliced))).toEqual(["first", "second", "added.png"])
  const untouched = spliceArchive(archive, { changed: new Map(), removed: new Set() })
  expect(untouched).toEqual(new Uint8Array(archive))
})
