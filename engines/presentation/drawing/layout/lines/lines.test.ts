/*
 * Checks how a paragraph becomes lines, with a measurer whose letters are square, so that widths
 * can be counted by hand. Most cases send a paragraph through wrapParagraph and compare the text
 * of its lines. Where tabs matter, paragraphGeometry first turns the paragraph's EMU values into
 * pixel places, and these go into the wrapping. Tab stops, bullet indents and the raised Arabic
 * line are also checked by calling their functions directly.
 */
import { expect, it } from "vitest"
import type { ParsedFont } from "../../fonts/ParsedFont.ts"
import { createRendererContext } from "../../fonts/RendererContext.ts"
import { aParagraph, aRun, squareMeasurer } from "../fixtures/aTextBody.ts"
import { raiseArabicLine } from "./lineMetrics.ts"
import { NO_INDENT, nextTabStop, paragraphGeometry } from "./paragraphGeometry.ts"
import { wrapParagraph } from "./wrapParagraph.ts"

/**
 * In EMU: 914,400 to the inch at 96 pixels to the inch gives 9525.
 */
const PIXEL = 9525
const context = createRendererContext({ textMeasurer: squareMeasurer })

/**
 * At 7.5 points a Latin letter is 10 pixels wide, so a width of 70 holds seven. Trailing blanks
 * are left out of the joined text, which is why "one two  three" gives "one two" without its two
 * blanks.
 */
function linesOf(paragraph: ReturnType<typeof aParagraph>, width: number, geometry = NO_INDENT) {
  return wrapParagraph(paragraph, width, 7.5, 1, squareMeasurer, context, geometry).map((line) =>
    line.segments.map(({ text }) => text).join("")
  )
}

// Several widths sit just beside a limit. "bookmark" needs 80 in a room of 75, but a word alone
// may take 1.1 times its room, about 82.5, so it stays whole. "One ...." also needs 80, in 70, and
// passes because dots may run 20 pixels over. "unbreakable" needs 110 in 50 and is cut after five
// letters, twice. A width of -5 counts as 1, and a line still takes one letter, or the loop would
// never end.
it.each([
  { breaks: "between words", text: "one two  three", width: 70, lines: ["one two", "three"] },
  {
    breaks: "no word that fits a line",
    text: "a longer word",
    width: 65,
    lines: ["a", "longer", "word"]
  },
  {
    breaks: "no word that is wider by a hair",
    text: "a bookmark",
    width: 75,
    lines: ["a", "bookmark"]
  },
  { breaks: "no dots off their chapter", text: "One ....", width: 70, lines: ["One ...."] },
  {
    breaks: "a word that fits none",
    text: "is unbreakable",
    width: 50,
    lines: ["is", "unbre", "akabl", "e"]
  },
  { breaks: "behind a hyphen", text: "well-known -5", width: 80, lines: ["well-", "known -5"] },
  { breaks: "behind a slash", text: "and/or", width: 50, lines: ["and/", "or"] },
  { breaks: "not at a hard blank", text: "a b\u00a0c", width: 40, lines: ["a", "b\u00a0c"] },
  { breaks: "where the author did", text: "a\nb\n", width: 90, lines: ["a", "b", ""] },
  { breaks: "between ideographs", text: "日本語日本語", width: 40, lines: ["日本語日", "本語"] },
  { breaks: "not before a full stop", text: "日本語。日", width: 30, lines: ["日本", "語。日"] },
  { breaks: "not behind a bracket", text: "日本「語", width: 30, lines: ["日本", "「語"] },
  { breaks: "not within an emoji", text: "🇩🇪🇫🇷👨‍👩‍👧❤️", width: 40, lines: ["🇩🇪🇫🇷", "👨‍👩‍👧", "❤️"] },
  { breaks: "between syllables", text: "한국어 글", width: 20, lines: ["한국", "어", "글"] },
  { breaks: "between Thai words", text: "ภาษาไทย", width: 50, lines: ["ภาษา", "ไทย"] },
  { breaks: "never a pair", text: "😀😀", width: 5, lines: ["😀", "😀"] },
  { breaks: "everything, without any room", text: "ab", width: -5, lines: ["a", "b"] }
])("breaks $breaks", ({ text, width, lines }) => {
  expect(linesOf(aParagraph(text), width)).toEqual(lines)
})

// Three runs make up "word" here, one of them empty. Behind "a " it would end at 60, beyond 50, so
// it has to move down as a whole and not just its bold half.
it("keeps a word together that goes on in the next run", () => {
  const word = [aRun("a wo"), aRun("rd", { bold: true }), aRun(""), aRun(" end")]
  expect(linesOf(aParagraph(word), 50)).toEqual(["a", "word", "end"])
})

// Each run's own language decides: the last "10" is tagged as English and keeps its digits. In
// "1.2" the digits are replaced one at a time and the point stays, while "SHA256" is matched as
// one Latin word and returned as it is.
it("shows Persian digits in Persian text, but not in names", () => {
  const runs = [aRun("از 1.2 SHA256 2017", { language: "fa-IR" }), aRun(" 10", { language: "en" })]
  expect(linesOf(aParagraph(runs), 500)).toEqual(["از ۱.۲ SHA256 ۲۰۱۷ 10"])
})

it.each([
  { paragraph: aParagraph([]), when: "there are no runs" },
  { paragraph: aParagraph([aRun(""), aRun("")]), when: "no run has text" }
])("has one empty line when $when", ({ paragraph }) => {
  expect(wrapParagraph(paragraph, 100)).toEqual([{ segments: [], trailing: [], isEnd: true }])
})

// A stop must lie strictly to the right of x: at 96 the next default one is 192, and at 50 the
// stop at 50 is passed over for 70, although the stops aren't sorted. A line start further right
// counts as a stop too, here 48.
it.each([
  { x: 0, stops: [], lineStart: 0, next: 96 },
  { x: 96, stops: [], lineStart: 0, next: 192 },
  { x: 10, stops: [], lineStart: 48, next: 48 },
  { x: 50, stops: [200, 50, 70], lineStart: 0, next: 70 }
])("ends a tab at $next after $x", ({ x, stops, lineStart, next }) => {
  expect(nextTabStop(x, { ...NO_INDENT, lineStart, tabStops: stops })).toBe(next)
})

// "a" ends at 10 and "1." is 20 wide. Before the stop at 100 a centred text needs half of that, a
// right-aligned one all of it, and a decimal one only the 10 of the "1" before its point.
it.each([
  { align: "left", end: 100 },
  { align: "center", end: 90 },
  { align: "right", end: 80 },
  { align: "decimal", end: 90 }
] as const)("sets text at a tab stop: $align", ({ align, end }) => {
  const tabStops = [{ position: 100 * PIXEL, align }]
  const paragraph = aParagraph("a\t1.", { tabStops })
  const geometry = paragraphGeometry(paragraph.properties)
  const [line] = wrapParagraph(paragraph, 300, 7.5, 1, squareMeasurer, context, geometry)
  expect(line!.segments[1]!.tab).toEqual({ end, width: end - 10 })
})

// The first text ends at 101, a little over the room, and still isn't wrapped, as stops up to 20
// pixels outside are allowed. A stop at 200 is too far out, so the text moves to the next line. In
// the last case 130 pixels of text don't fit between "One" and the stop: the tab shrinks to
// nothing and the text wraps as usual.
it.each([
  { text: "One\t... 12", stop: 101, width: 100, lines: ["One\t... 12"] },
  { text: "One\t... 12", stop: 200, width: 100, lines: ["One", "... 12"] },
  { text: "One\tand much more", stop: 101, width: 100, lines: ["One\tand", "much more"] }
])("wraps $text in $width with a stop at $stop as $lines", ({ text, stop, width, lines }) => {
  const tabStops = [{ position: stop * PIXEL, align: "right" as const }]
  const paragraph = aParagraph(text, { tabStops })
  expect(linesOf(paragraph, width, paragraphGeometry(paragraph.properties))).toEqual(lines)
})

// The indent of -20 leaves 20 pixels for the bullet. One of 8 fits in, one of 30 pushes the text
// to 30.
it("hangs a bullet out, and moves the text where the bullet is too wide", () => {
  const bullet = { type: "char", char: "•" } as const
  const { properties } = aParagraph("x", { bullet, marginLeft: 0, indent: -20 * PIXEL })
  expect(paragraphGeometry(properties, 8)).toMatchObject({ bulletStart: 0, firstLineStart: 20 })
  expect(paragraphGeometry(properties, 30)).toMatchObject({ bulletStart: 0, firstLineStart: 30 })
})

const font: ParsedFont = {
  fontFamily: { en: "DejaVu Sans" },
  preferredFamily: {},
  macStyle: 0,
  weight: 400,
  // Glyph 0 means a missing character in OpenType, so with 1 this font claims to have them all.
  glyphIndex: () => 1,
  advanceWidth: () => 0,
  outline: () => "",
  file: () => new Uint8Array()
}

// The resolver answers any request with DejaVu Sans. Only Arabic text that asked for another
// family is raised, and its line stays 10 high: what the ascent loses, the descent gains.
it.each([
  { text: "به XML", fontFamilyCs: "B Nazanin", ascent: 6.5 },
  { text: "به XML", fontFamilyCs: "DejaVu Sans", ascent: 7.5 },
  { text: "XML", fontFamilyCs: "B Nazanin", ascent: 7.5 }
])("has a line higher up with $text in $fontFamilyCs", ({ text, fontFamilyCs, ascent }) => {
  const context = createRendererContext({ textPathFontResolver: { resolveFont: () => font } })
  const segments = [{ ...aRun(text, { fontFamilyCs }), runIndex: 0, sourceStart: 0 }]
  const metrics = raiseArabicLine({ ascent: 7.5, descent: 2.5 }, segments, context)
  expect(metrics).toEqual({ ascent, descent: 10 - ascent })
})
