/*
 * Checks what texts end up with once everything they inherit from is merged. Most cases go from
 * end to end: a deck is written, read and computed, and the last element of its last slide is
 * looked at. Body properties, bullet sizes and theme fonts are tried on their own functions
 * instead. The table of inheriting runs uses a deck in which each style sets a different size, so
 * the size tells where a result came from.
 */
import { describe, expect, it } from "vitest"
import { placeholder, shape, table, textBox } from "../../../fixtures/deckElements.ts"
import { type Deck, writeDeck } from "../../../fixtures/writeDeck.ts"
import { createComputedView } from "../../computed/createComputedView.ts"
import { readPptx } from "../../deck/readPptx.ts"
import type { ParagraphProperties } from "../../text/TextBody.ts"
import type { ComputedTextBody } from "../ComputedText.ts"
import { mergeTextBodyProperties } from "./mergeTextBodyProperties.ts"
import { pickBulletSize } from "./mergeTextDefaults.ts"
import { resolveThemeRunFonts } from "./resolveThemeRunFonts.ts"

const solid = (color: string) => `<a:solidFill><a:srgbClr val="${color}"/></a:solidFill>`
const body = (content: string, listStyle = "") =>
  `<a:bodyPr/><a:lstStyle>${listStyle}</a:lstStyle>${content}`
/**
 * Properties that start with "<" become children of the run's properties, any others their
 * attributes; one call can't give both.
 */
const run = (properties: string, text = "x") =>
  `<a:r><a:rPr ${properties.startsWith("<") ? `>${properties}</a:rPr>` : `${properties}/>`}<a:t>${text}</a:t></a:r>`

function textOf(deck: Deck): ComputedTextBody {
  const element = createComputedView(readPptx(writeDeck(deck)))
    .slides.at(-1)!
    .elements.at(-1)!
  // An element without text gives no paragraphs, so firstRun throws instead of letting a case pass
  // by accident.
  return (element.kind === "shape" && element.textBody) || { paragraphs: [] }
}
const firstRun = (deck: Deck) => textOf(deck).paragraphs[0]!.runs[0]!

describe("body properties", () => {
  // Steps go from the farthest body to the nearest. An autoFit that is named brings its own
  // amounts, 1 and 0 where it gives none, so the 0.7 from afar survives an empty step but not a
  // nearer autoFit, be it of the same kind.
  it.each([
    {
      when: "a shrink comes from far",
      steps: [{ autoFit: "normAutofit", fontScale: 0.7 }, {}, undefined],
      merged: { autoFit: "normAutofit", fontScale: 0.7, lnSpcReduction: 0 }
    },
    {
      when: "somebody between takes it away",
      steps: [{ autoFit: "normAutofit", fontScale: 0.7 }, { autoFit: "noAutofit" }],
      merged: { autoFit: "noAutofit", fontScale: 1, lnSpcReduction: 0 }
    },
    {
      when: "the nearest shrinks again, by how much it doesn't say",
      steps: [
        { autoFit: "normAutofit", fontScale: 0.7 },
        { autoFit: "spAutofit" },
        { autoFit: "normAutofit" }
      ],
      merged: { autoFit: "normAutofit", fontScale: 1, lnSpcReduction: 0 }
    },
    { when: "nobody says anything", steps: [undefined, undefined], merged: undefined }
  ] as const)("$when", ({ steps, merged }) => {
    expect(steps.reduce<object | undefined>(mergeTextBodyProperties, undefined)).toEqual(merged)
  })
})

/**
 * Sizes are written in hundredths of a point: 4400 is expected as 44.
 */
const level = (name: string, size: number, more = "") =>
  `<a:${name}><a:defRPr sz="${size}">${more}</a:defRPr></a:${name}>`

/**
 * The text is red of its own, which tells its colour apart from that of a link.
 */
const link = (content: string) =>
  run(`${solid("FF0000")}<a:hlinkClick r:id="">${content}</a:hlinkClick>`)

const title = (attributes: string) =>
  shape({ placeholder: `type="title"`, textXml: body(`<a:p>${run(attributes)}</a:p>`) })

describe("a run", () => {
  // Only the default text style gives the first level a colour, blue, and the layout's placeholder
  // speaks for the second level alone. So a body text takes 30 from the master's placeholder, past
  // the 32 of the body style, and blue from the very end of the chain. On the second level the
  // layout's 22 hides the master's 28, while the green still comes from the master.
  const styles: Deck = {
    slides: [],
    layouts: [
      {
        shapes: [shape({ placeholder: `idx="1"`, textXml: body("<a:p/>", level("lvl2pPr", 2200)) })]
      }
    ],
    master: {
      shapes: [
        shape({
          placeholder: `type="body"`,
          textXml: body("<a:p/>", level("lvl1pPr", 3000) + level("lvl2pPr", 2800, solid("00FF00")))
        })
      ],
      textStyles: `<p:titleStyle>${level("lvl1pPr", 4400)}</p:titleStyle><p:bodyStyle>${level("lvl1pPr", 3200, `<a:latin typeface="+mn-lt"/>`)}</p:bodyStyle><p:otherStyle>${level("lvl1pPr", 1100)}</p:otherStyle>`
    },
    presentation: `<p:defaultTextStyle>${level("lvl1pPr", 1800, solid("0000FF"))}</p:defaultTextStyle>`,
    theme: { minorFont: "Body Font", majorFont: "Title Font" }
  }

  it.each([
    { of: "a text box", element: textBox("x"), size: 18, color: "#0000FF" },
    { of: "a title", element: placeholder(`type="ctrTitle"`, "x"), size: 44, color: "#0000FF" },
    { of: "a footer", element: placeholder(`type="ftr"`, "x"), size: 11, color: "#0000FF" },
    { of: "a body text", element: placeholder(`idx="1"`, "x"), size: 30, color: "#0000FF" },
    {
      of: "its second level",
      element: shape({
        placeholder: `idx="1"`,
        textXml: body(`<a:p><a:pPr lvl="1"/>${run("")}</a:p>`)
      }),
      size: 22,
      color: "#00FF00"
    },
    {
      of: "a shape whose style names font and colour",
      element: shape({
        text: "x",
        style: `<p:style><a:fontRef idx="major"><a:schemeClr val="lt1"/></a:fontRef></p:style>`
      }),
      size: 18,
      color: "#FFFFFF",
      typeface: "Title Font"
    }
  ])("of $of inherits from the nearest style that says something", (expected) => {
    const { element, size: fontSize, color, typeface } = expected
    const { properties } = firstRun({ ...styles, slides: [[element]] })
    expect(properties).toMatchObject({ fontSize, color: { hex: color } })
    // Only the case with a font reference names a typeface; the others leave it unchecked.
    if (typeface) expect(properties).toMatchObject({ typeface })
  })

  it("without a fill inherits no colour", () => {
    const element = shape({ textXml: body(`<a:p>${run("<a:noFill/>")}</a:p>`) })
    const { properties } = firstRun({ ...styles, slides: [[element]] })
    // The size is still inherited, so it is just the blue of the default text style that the
    // missing fill hides.
    expect(properties).toMatchObject({ noFill: true, fontSize: 18 })
    expect(properties).not.toHaveProperty("color")
  })

  it("without capitals hides those that it would inherit", () => {
    const master = {
      textStyles: `<p:titleStyle><a:lvl1pPr><a:defRPr cap="all"/></a:lvl1pPr></p:titleStyle>`
    }
    const capsOf = (attributes: string) =>
      firstRun({ master, slides: [[title(attributes)]] }).properties.cap
    // An empty string leaves the title style's "all" in force, while "none" hides it and comes out
    // as no value at all, not as the word.
    expect(["", `cap="small"`, `cap="none"`].map(capsOf)).toEqual(["all", "small", undefined])
  })

  it("that links looks like a link, but for one that keeps its colour", () => {
    // The extension asks for the text's own colour, and the underline of a link goes with it.
    const keeps = `<a:extLst><a:ext uri="x"><ahyp:hlinkClr xmlns:ahyp="y" val="tx"/></a:ext></a:extLst>`
    const { runs } = textOf({
      slides: [[shape({ textXml: body(`<a:p>${link("")}${link(keeps)}</a:p>`) })]]
    }).paragraphs[0]!
    // The first link loses its red to the theme's link colour and is underlined; the second keeps
    // the red and gets no underline.
    expect(runs.map(({ properties }) => [properties.color?.hex, properties.underline])).toEqual([
      ["#0563C1", true],
      ["#FF0000", undefined]
    ])
  })

  it("that links leaves the bullet before it in the text's own colour", () => {
    const bullet = `<a:pPr><a:buChar char="•"/></a:pPr>`
    const { paragraphs } = textOf({
      slides: [[shape({ textXml: body(`<a:p>${bullet}${link("")}</a:p>`) })]]
    })
    // The bullet names no colour in the XML, so without the special case it would have none here,
    // and nothing would set it apart from the link's blue.
    expect(paragraphs[0]!.properties.bulletColor?.hex).toBe("#FF0000")
  })

  it("shows the number of its slide", () => {
    const field = `<a:fld id="{1}" type="slidenum"><a:rPr lang="en"/><a:t>‹#›</a:t></a:fld>`
    const text = body(`<a:p>${field}</a:p>`)
    const cell = `<a:tc><a:txBody>${text}</a:txBody></a:tc>`
    // Both fields are on the master, one in a table cell and one in a shape, and two empty slides
    // show them. A master text computed once for all slides would give both the same number.
    const master = { shapes: [table([[cell]]), shape({ textXml: text })] }
    const view = createComputedView(readPptx(writeDeck({ slides: [[], []], master })))
    // Searching the JSON finds the texts at any depth, the cell's included. The pattern takes a
    // single digit, so it suits decks of up to nine slides.
    const texts = view.slides.map(({ elements }) => JSON.stringify(elements).match(/"text":"\d"/g))
    expect(texts).toEqual(["1", "2"].map((number) => Array(2).fill(`"text":"${number}"`)))
  })
})

it.each([
  { own: { bulletSizePts: 1400, bulletSizePct: 50000 }, size: { bulletSizePts: 1400 } },
  { own: { bulletSizeFollowsText: true }, size: {} },
  { own: {}, size: { bulletSizePct: 75000 } }
] satisfies readonly { own: ParagraphProperties; size: ParagraphProperties }[])(
  "a bullet of $own under a style of 75 % gets $size",
  ({ own, size }) => {
    // Points win where both sizes are given. Following the text is a choice that ends the search
    // without a size. A bullet that says nothing takes the 75 % of the nearest style and never
    // reaches the 900 of the farther one.
    expect(pickBulletSize(own, [{ bulletSizePct: 75000 }, { bulletSizePts: 900 }])).toEqual(size)
  }
)

it("names the theme's fonts, the Japanese one where the East Asian is empty", () => {
  const fontScheme = {
    minorLatin: "",
    minorEastAsian: "",
    minorJapanese: "Meiryo",
    majorComplexScript: ""
  }
  const theme = { partPath: "t", handle: { partPath: "t" } }
  // The symbol font names a theme font like the others, but is expected back as written, since
  // only the other three are looked up.
  const fonts = {
    typeface: "+mn-lt",
    typefaceEa: "+mn-ea",
    typefaceCs: "+mj-cs",
    typefaceSym: "+mn-lt"
  }
  // The complex script font is missing from what is expected; toEqual accepts an absent key and
  // one that holds undefined alike.
  expect(resolveThemeRunFonts({ theme: { ...theme, fontScheme } }, fonts)).toEqual({
    typeface: "",
    typefaceEa: "Meiryo",
    typefaceSym: "+mn-lt"
  })
  // A theme without a font scheme has nothing to look names up in, so they come back unchanged.
  expect(resolveThemeRunFonts({ theme }, fonts)).toEqual(fonts)
})
