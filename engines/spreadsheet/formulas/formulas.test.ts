/*
 * Checks the readers that take a stored formula, or the metadata beside it, apart: into typed
 * text, tokens, needs, kinds and links. Each one is called directly with literal text or a small
 * object. The metadata cases share two builders, which assemble just enough XML for a cell's
 * record to lead to a type and to a block of properties.
 */
import { expect, it } from "vitest"
import { classifyOoxmlFormula } from "./classifyOoxmlFormula.ts"
import { readFormulaNeeds } from "./formulaFunctions.ts"
import {
  parseMetadataPart,
  readDynamicArrayCellMetadataIndexes,
  readMetadataStructure
} from "./metadataPart.ts"
import { readFormulaLink } from "./readFormulaLink.ts"
import { tokenizeFormula } from "./tokenizeFormula.ts"
import { toUniverFormula } from "./toUniverFormula.ts"

// A prefix goes only where it belongs to a name: the same letters within a text or a quoted sheet
// name stay. The "@" in place of SINGLE needs brackets around A1:A3+1, or it would apply to A1:A3
// alone.
it.each([
  ["SUM(A1:$B$2)*1.5E3", "=SUM(A1:$B$2)*1.5E3"],
  ["_xlfn.CONCAT(\"_xlfn.A(\",'_xlfn.B'!A1)", "=CONCAT(\"_xlfn.A(\",'_xlfn.B'!A1)"],
  ["_xlfn._xlws.SORT(_xlfn.ANCHORARRAY(Data!B2),,-1)", "=SORT(Data!B2#,,-1)"],
  ["_xlfn.SINGLE(A1:A3)+_xlfn.SINGLE(A1:A3+1)", "=@A1:A3+@(A1:A3+1)"],
  ["_xlfn.LET(_xlpm.rate,Tax,_xlpm.rate*2)", "=LET(rate,Tax,rate*2)"],
  [
    "Sales[[#This Row],Unit price]*Sales[[#All],[Qty]]",
    "=Sales[[#This Row],[Unit price]]*Sales[[#All],[Qty]]"
  ]
])("turns %s into what people type", (stored, typed) => {
  expect(toUniverFormula(stored)).toBe(typed)
})

it("cuts any text without losing a character of it", () => {
  const formula = `IF('It''s'!A1>=.5,Sales[[#This Row],['[Odd']]],#N/A&"a""b")+Größe 'open [`
  const tokens = tokenizeFormula(formula)
  // Joining the tokens must give back the input, even with a quote that never closes. That covers
  // the operators and blanks left out of the list below.
  expect(tokens.map(({ text }) => text).join("")).toBe(formula)
  expect(tokens.filter(({ kind }) => kind !== "operator" && kind !== "space")).toEqual([
    { kind: "name", text: "IF" },
    { kind: "sheet", text: "'It''s'" },
    { kind: "name", text: "A1" },
    { kind: "number", text: ".5" },
    { kind: "name", text: "Sales" },
    { kind: "brackets", text: "[[#This Row],['[Odd']]]" },
    { kind: "error", text: "#N/A" },
    { kind: "text", text: '"a""b"' },
    { kind: "name", text: "Größe" },
    { kind: "sheet", text: "'open [" }
  ])
})

// Digits in brackets are a column in Sales[2026], where nothing follows, but another workbook in
// [1]!Rate, where "!" does.
it.each([
  { formula: "SUM(A1)+_xlfn._xlws.filter(A:A,B:B)", functions: ["SUM", "FILTER"], outside: false },
  { formula: "SUM(Sales[2026])", functions: ["SUM"], outside: false },
  { formula: "[1]!Rate*[2]Sheet1!A1", functions: [], outside: true },
  { formula: "'[1]Other book'!A1", functions: [], outside: true },
  { formula: '"SUM(["&A1', functions: [], outside: false }
])("knows what $formula needs", ({ formula, functions, outside }) => {
  expect(readFormulaNeeds(formula)).toEqual({ functions, refersOutside: outside })
})

it.each([
  { formula: { present: false }, kind: "none" },
  { formula: { text: "A1" }, kind: "ordinary" },
  { formula: { text: " " }, kind: "cached-only", sourceKind: "ordinary" },
  { formula: { type: "array", text: "A1" }, kind: "cached-only", sourceKind: "array" },
  { formula: { type: "dataTable" }, kind: "cached-only", sourceKind: "data-table" },
  { formula: { type: "shared", sharedIndex: 3, text: "A1" }, kind: "shared-master", id: 3 },
  { formula: { type: "shared", sharedIndex: 3 }, kind: "shared-follower", id: 3 }
])("calls $formula $kind", ({ formula, ...expected }) => {
  // The defaults come first, so each case only names the fields in which it differs.
  const whole = { present: true, type: undefined, text: "", sharedIndex: undefined, ...formula }
  expect(classifyOoxmlFormula(whole)).toMatchObject(expected)
})

/**
 * The first block of properties is empty and only the second sets fDynamic. The "ä" takes two
 * bytes in UTF-8, so positions counted in bytes would miss the tags sliced out below.
 */
const metadata = (types: string, blocks: string) =>
  `<m:metadata xmlns:m="main" xmlns:xda="arrays"><!-- ä --><m:metadataTypes>${types}</m:metadataTypes><m:futureMetadata name="XLDAPR"><m:bk/><m:bk><m:extLst><m:ext><xda:dynamicArrayProperties fDynamic="1"/></m:ext></m:extLst></m:bk></m:futureMetadata><m:cellMetadata>${blocks}</m:cellMetadata></m:metadata>`

/**
 * Here t counts the types from 1, while v counts the blocks of properties from 0.
 */
const rc = (t: number, v: number) => `<m:rc t="${t}" v="${v}"/>`

it("finds the cells whose formulas fill their neighbours", () => {
  const types = `<m:metadataType name="XLRICHVALUE"/><m:metadataType name="XLDAPR"/>`
  // The first and last blocks lead to XLDAPR and the block with fDynamic. The second has the other
  // type, the third points to the empty block, and the fourth holds two records. Counted from 1,
  // that leaves 1 and 5.
  const blocks = [rc(2, 1), rc(1, 1), rc(2, 0), rc(2, 1) + rc(2, 1), rc(2, 1)]
  const text = metadata(types, blocks.map((block) => `<m:bk>${block}</m:bk>`).join(""))
  expect(readDynamicArrayCellMetadataIndexes(text)).toEqual(new Set([1, 5]))
  // With no types at all, a type of 0 must not lead to anything.
  expect(readDynamicArrayCellMetadataIndexes(metadata("", `<m:bk>${rc(0, 1)}</m:bk>`))).toEqual(
    new Set()
  )
  const { cellMetadata } = readMetadataStructure(parseMetadataPart(text))
  expect(text.slice(cellMetadata!.start, cellMetadata!.openEnd)).toBe("<m:cellMetadata>")
  expect(text.slice(cellMetadata!.closeStart, cellMetadata!.end)).toBe("</m:cellMetadata>")
})

// Only a formula that is one HYPERLINK call with its address written out gives a link. An address
// joined from a cell, or a call inside SUM, gives none, and doubled quotes come back as single
// ones.
it.each([
  {
    formula: '=HYPERLINK("https://example.com/?q=""a""", "Here")',
    link: 'https://example.com/?q="a"'
  },
  { formula: '=hyperlink( "https://example.com" )', link: "https://example.com" },
  { formula: '=HYPERLINK("https://example.com/"&A1)', link: undefined },
  { formula: '=SUM(HYPERLINK("https://example.com"))', link: undefined }
])("$formula leads to $link", ({ formula, link }) => {
  expect(readFormulaLink(formula)).toBe(link)
})
