/*
 * Runs text commands on small decks built in memory and compares the XML that comes out. The first
 * test formats a paragraph, the second replaces the notes of a slide; both watch that what a
 * command was not asked to change survives.
 */
import { expect, it } from "vitest"
import { addPackagePart, decodeXml, partBytesAt, type PartPath } from "../../office-files/index.ts"
import { shape } from "../fixtures/deckElements.ts"
import { writeDeck } from "../fixtures/writeDeck.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import { readPptx } from "../reading/deck/readPptx.ts"
import { withPackage } from "./changeDeck.ts"
import { runCommands } from "./commands/runCommand.ts"
import { slideNotes } from "./slideNotes.ts"

const xmlOf = ({ packageGraph }: PptxSourceModel, partPath: PartPath): string =>
  decodeXml(partBytesAt(packageGraph, partPath)!)

/**
 * Its jump has to stay with the text it was put on, which both tests check from opposite sides.
 */
const LINK = `<a:hlinkClick action="ppaction://hlinkshowjump?jump=nextslide"/>`

it("gives a font to all scripts, and leaves links, fields and languages alone", () => {
  // A Korean run with a link and a font of its own, then a slide number field in Persian: two
  // kinds of element that a paragraph's format must reach.
  const textXml = `<a:bodyPr/><a:p><a:r><a:rPr lang="ko-KR"><a:latin typeface="A"/>${LINK}</a:rPr><a:t>글</a:t></a:r><a:fld id="{1}" type="slidenum"><a:rPr lang="fa-IR"/><a:t>1</a:t></a:fld></a:p>`
  const deck = readPptx(writeDeck({ slides: [[shape({ id: 2, textXml })]] }), { isEditable: true })
  const [text] = deck.slides[0]!.shapes
  const handle = (text?.kind === "shape" && text.textBody?.paragraphs[0]?.handle) as never
  const run = { typeface: "+mn-lt", bold: true }
  const edited = runCommands(deck, [{ kind: "formatParagraphs", paragraphs: [{ handle, run }] }])
  // "+mn-lt" stands for the theme's minor Latin font. The two other scripts are expected to get
  // their own minor fonts, "+mn-ea" and "+mn-cs", not the Latin one.
  const fonts = `<a:latin typeface="+mn-lt"/><a:ea typeface="+mn-ea"/><a:cs typeface="+mn-cs"/>`
  expect(xmlOf(edited, "ppt/slides/slide1.xml")).toContain(
    `<a:p><a:r><a:rPr lang="ko-KR" b="1">${fonts}${LINK}</a:rPr><a:t>글</a:t></a:r><a:fld id="{1}" type="slidenum"><a:rPr lang="fa-IR" b="1">${fonts}</a:rPr><a:t>1</a:t></a:fld></a:p>`
  )
})

it("keeps the formats of notes that stay, and lets no new line lead where the old one led", () => {
  const deck = readPptx(writeDeck({ slides: [[]] }), { isEditable: true })
  const partPath = "ppt/slides/slide1.xml"
  const noted = runCommands(deck, [{ kind: "setSlideNotes", partPath, text: "One\nTwo" }])
  const notesPath = "ppt/notesSlides/notesSlide1.xml"
  const look = `<a:rPr i="1">${LINK}</a:rPr>`
  // Puts italics and a link on every run of the notes by hand, so that the second command has
  // formats to keep or drop.
  const written = xmlOf(noted, notesPath).replaceAll("<a:r>", `<a:r>${look}`)
  const part = {
    partPath: notesPath,
    contentType: "application/xml",
    bytes: new TextEncoder().encode(written)
  }
  const formatted = withPackage(noted, addPackagePart(noted.packageGraph, part))
  const edited = runCommands(formatted, [{ kind: "setSlideNotes", partPath, text: "One\nThree" }])
  expect(slideNotes(edited, partPath)).toBe("One\nThree")
  // "One" is unchanged and keeps italics and link. "Three" takes the place of "Two" and inherits
  // the italics, but not the link.
  expect(xmlOf(edited, notesPath)).toContain(
    `<a:p><a:r>${look}<a:t>One</a:t></a:r></a:p><a:p><a:r><a:rPr i="1"/><a:t>Three</a:t></a:r></a:p>`
  )
})
