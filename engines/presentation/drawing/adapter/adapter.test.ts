/*
 * Sends decks made in memory through writing, reading, computing and adapting, and checks the
 * slide to be drawn together with its warnings. `adapt` goes through that whole chain and
 * `adaptElements` shortens it to one slide, while a few cases call an adapter function directly.
 * `contentOf` reduces drawn elements to texts and types, so that loss, doubling and wrong order
 * show in one list. The diagram helpers write their XML by hand, with the links between parts.
 * Many warnings are compared by exact text or code, so rewording one breaks a test.
 */
import { describe, expect, it } from "vitest"
import {
  connector,
  frame,
  group,
  picture,
  placeholder,
  shape,
  table,
  textBox
} from "../../fixtures/deckElements.ts"
import { type Deck, type DeckElement, writeDeck } from "../../fixtures/writeDeck.ts"
import type { ComputedSlide, ComputedView } from "../../reading/computed/ComputedView.ts"
import { createComputedView } from "../../reading/computed/createComputedView.ts"
import { readPptx } from "../../reading/deck/readPptx.ts"
import { collectSmartArtComputedViewDiagnostics } from "../diagnostics/normalizeDiagnostics.ts"
import type { RendererElement, RendererSlide } from "../model/RendererSlide.ts"
import type { RendererTextBody } from "../model/RendererText.ts"
import { adaptSlide } from "./adaptSlide.ts"
import { hasSupportedComboAxisTopology } from "./charts/adaptChart.ts"
import type { ImageHref } from "./paint/adaptPicture.ts"
import { normalizeImageMimeType } from "./paint/adaptPicture.ts"
import { adaptRectangleAlignment } from "./paint/adaptRectangleAlignment.ts"
import type { RendererAdapterDiagnostic } from "./RendererAdapterDiagnostic.ts"
import { adaptBodyProperties } from "./text/adaptTextBody.ts"

/**
 * Four bytes do for a picture here. The inline picture below expects exactly these in base64.
 */
const PNG = new Uint8Array([137, 80, 78, 71])

interface Adapted {
  readonly view: ComputedView
  readonly slide: RendererSlide
  readonly diagnostics: RendererAdapterDiagnostic[]
}

function adapt(deck: Deck, imageHref?: ImageHref): Adapted {
  const diagnostics: RendererAdapterDiagnostic[] = []
  const view = createComputedView(readPptx(writeDeck(deck)))
  return { view, slide: adaptSlide(view.slides[0]!, diagnostics, imageHref), diagnostics }
}
const adaptElements = (...elements: readonly DeckElement[]) => adapt({ slides: [elements] })

/** What a reader sees, in drawing order. */
function contentOf(element: RendererElement): string[] {
  // A group adds its children in their order and no entry for itself. A shape without text adds
  // nothing, while a connector or picture adds its type.
  switch (element.type) {
    case "group":
      return element.children.flatMap(contentOf)
    case "table":
      return element.rows.flatMap(({ cells }) => cells.flatMap(({ textBody }) => textsOf(textBody)))
    case "shape":
      return textsOf(element.textBody)
    default:
      return [element.type]
  }
}
const textsOf = (body: RendererTextBody | undefined) =>
  (body?.paragraphs ?? []).flatMap(({ runs }) => runs.map(({ text }) => text))

/**
 * Angles count 60,000 to the degree, so the shape is turned by 90 and its text box by -90. The
 * text box has other offsets and extents than the shape, which shows whose transform places the
 * text.
 */
const diagramShape = (text: string) =>
  `<dsp:sp><dsp:nvSpPr><dsp:cNvPr id="0" name=""/></dsp:nvSpPr><dsp:spPr><a:xfrm rot="5400000"><a:off x="914400" y="0"/><a:ext cx="10" cy="20"/></a:xfrm></dsp:spPr><dsp:txBody><a:bodyPr/><a:p><a:r><a:t>${text}</a:t></a:r></a:p></dsp:txBody><dsp:txXfrm rot="-5400000"><a:off x="5" y="6"/><a:ext cx="7" cy="8"/></dsp:txXfrm></dsp:sp>`

/**
 * The frame names the data part, and the data part names the drawing by its relationship id, so
 * the drawing must be linked first. The unknown element at the drawing's end is there to cost a
 * warning.
 */
const diagram: DeckElement = (part) => {
  const namespaces = `xmlns:a="a" xmlns:dsp="d" xmlns:dgm="m"`
  const drawing = part.link({
    type: "http://schemas.microsoft.com/office/2007/relationships/diagramDrawing",
    path: "ppt/diagrams/drawing#.xml",
    contentType: "x/x",
    content: `<dsp:drawing ${namespaces}><dsp:spTree><dsp:grpSpPr/>${diagramShape("in a diagram")}<dsp:odd/></dsp:spTree></dsp:drawing>`
  })
  const data = part.link({
    type: "diagramData",
    path: "ppt/diagrams/data#.xml",
    contentType: "x/x",
    content: `<dgm:dataModel ${namespaces}><dgm:extLst><a:ext><dsp:dataModelExt relId="${drawing}"/></a:ext></dgm:extLst></dgm:dataModel>`
  })
  const element = frame("diagram", () => `<dgm:relIds xmlns:dgm="m" r:dm="${data}"/>`, {
    at: [1, 1, 2, 2],
    id: 77
  })
  // An element is either XML text or a function that needs the part for its ids and links, hence
  // this check here and in the cases below.
  return typeof element === "string" ? element : element(part)
}

const diagramPoint = (id: string, text = id) =>
  `<dgm:pt modelId="${id}"><dgm:t><a:p><a:r><a:t>${text}</a:t></a:r></a:p></dgm:t></dgm:pt>`
const diagramLink = (from: string, to: string, order: number) =>
  `<dgm:cxn srcId="${from}" destId="${to}" srcOrd="${order}"/>`

/**
 * Has data but no drawing part. The links stand out of order (B has 1, A has 0), one point is
 * empty, and A and its detail point at each other. The expected result is A, detail, B, C: the
 * empty point adds nothing, and the circle must not bring A a second time.
 */
const undrawnDiagram =
  (category: string, placePoint = ""): DeckElement =>
  (part) => {
    const data = part.link({
      type: "diagramData",
      path: "ppt/diagrams/data#.xml",
      contentType: "x/x",
      content: `<dgm:dataModel xmlns:a="a" xmlns:dgm="m"><dgm:ptLst><dgm:pt modelId="0" type="doc"><dgm:prSet loCatId="${category}"/></dgm:pt>${placePoint}${["A", "B", "C", "detail"].map((id) => diagramPoint(id)).join("")}${diagramPoint("empty", "")}</dgm:ptLst><dgm:cxnLst>${diagramLink("0", "B", 1)}${diagramLink("0", "A", 0)}${diagramLink("0", "empty", 2)}${diagramLink("0", "C", 3)}${diagramLink("A", "detail", 0)}${diagramLink("detail", "A", 0)}</dgm:cxnLst></dgm:dataModel>`
    })
    const element = frame("diagram", () => `<dgm:relIds xmlns:dgm="m" r:dm="${data}"/>`)
    return typeof element === "string" ? element : element(part)
  }

it.each(["list", "cycle"])("shows each text of a %s that no one drew, once", (category) => {
  const { slide, diagnostics } = adaptElements(undrawnDiagram(category))
  expect(slide.elements.flatMap(contentOf)).toEqual(["A", "detail", "B", "C"])
  expect(diagnostics).toHaveLength(1)
})

/**
 * Gives the left edges of a group's children in drawing order; elements outside a group are passed
 * over.
 */
const placesOf = (element: DeckElement) =>
  adaptElements(element).slide.elements.flatMap((group) =>
    group.type === "group" ? group.children.map(({ transform }) => transform.offsetX) : []
  )

it("begins at the right where a diagram that no one drew runs from right to left", () => {
  const reversed = `<dgm:pt type="pres"><dgm:prSet><dgm:presLayoutVars><dgm:dir val="rev"/></dgm:presLayoutVars></dgm:prSet></dgm:pt>`
  const places = placesOf(undrawnDiagram("list"))
  // If all places were equal, the reversed list would be the same and the next check would prove
  // nothing.
  expect(new Set(places).size).toBeGreaterThan(1)
  expect(placesOf(undrawnDiagram("list", reversed))).toEqual(places.toReversed())
})

/**
 * The choice requires something unknown and the fallback is empty, so nothing is drawn and a
 * warning has to name the element.
 */
const alternates = (choice: string) =>
  `<mc:AlternateContent xmlns:mc="mc"><mc:Choice Requires="new">${choice}</mc:Choice><mc:Fallback/></mc:AlternateContent>`

describe("a slide with everything", () => {
  const equation = `<mc:AlternateContent><mc:Choice><m:oMath/></mc:Choice></mc:AlternateContent>`
  // The picture stands within the object's XML and has to come out as the second image of the list
  // below.
  const object: DeckElement = (part) => {
    const image = picture(PNG)
    const element = frame("ole", () =>
      typeof image === "string" ? image : `<p:oleObj><p:embed/>${image(part)}</p:oleObj>`
    )
    return typeof element === "string" ? element : element(part)
  }
  const slides = [
    [
      textBox("first"),
      picture(PNG),
      group([textBox("in a group"), connector()]),
      table([
        ["a", "b"],
        ["c", "d"]
      ]),
      diagram,
      object,
      alternates("<p:sp/>"),
      shape({ placeholder: "", at: [1, 1, 2, 2], textXml: `<a:p>${equation}</a:p>` }),
      textBox("last", { name: "Last" })
    ]
  ]
  // Adapted once for all three tests, outside them, so they may read the result but must not
  // change it.
  const { view, slide, diagnostics } = adapt({ slides })

  it("comes out once and in order, or is named in a warning", () => {
    expect(slide.elements.flatMap(contentOf)).toEqual([
      "first",
      "image",
      "in a group",
      "connector",
      "a",
      "b",
      "c",
      "d",
      "in a diagram",
      "image",
      "last"
    ])
    // The view's warnings come before the adapter's, and the expected order relies on it. The
    // diagram's element is written with the prefix dsp but named with p.
    const warnings = [...collectSmartArtComputedViewDiagnostics(view), ...diagnostics]
    expect(warnings.map(({ message }) => message)).toEqual([
      "The diagram's element 'p:odd' is not drawn.",
      "Element 'mc:AlternateContent' is not drawn.",
      "Element 'mc:AlternateContent' in a text is not drawn."
    ])
  })

  it("has the diagram's text in its own place, upright in a turned shape", () => {
    const group = slide.elements.find(({ sourceNodeId }) => sourceNodeId === "77")
    // The frame begins one inch in. The shape's offset of another inch makes 2 * 914400, and the
    // text's 5 and 6 make 914405 and 914406. For the text, 90 - 90 leaves a rotation of 0.
    expect(group).toMatchObject({
      type: "group",
      children: [
        { transform: { offsetX: 2 * 914400, offsetY: 914400, rotation: 90 } },
        { transform: { offsetX: 914405, offsetY: 914406, extentWidth: 7, rotation: 0 } }
      ]
    })
  })

  it("looks the same from a strict file", () => {
    expect(adapt({ slides, isStrict: true })).toMatchObject({ slide, diagnostics })
  })
})

it("shows the picture of an object that stands in an older kind of drawing", () => {
  const { slide, diagnostics } = adaptElements((part) => {
    // The drawing has only the shape s1, with an image linked from the drawing's own part. The
    // frame that asks for s2 finds no shape, so it leaves a warning and no element.
    part.link({
      type: "vmlDrawing",
      path: "ppt/drawings/vmlDrawing#.vml",
      contentType: "x/x",
      content: `<xml xmlns:v="v" xmlns:o="o"><v:shape id="s1"><v:imagedata o:relid="rId1"/></v:shape></xml>`,
      links: [{ type: "image", path: "ppt/media/a.png", contentType: "image/png", content: PNG }]
    })
    const objects = ["s1", "s2"].map((id) =>
      frame("ole", () => `<p:oleObj spid="${id}"><p:embed/></p:oleObj>`, { name: id })
    )
    return objects
      .map((element) => (typeof element === "string" ? element : element(part)))
      .join("")
  })
  expect(slide.elements).toMatchObject([{ type: "image", altText: "s1", mimeType: "image/png" }])
  expect(diagnostics.map(({ message }) => message)).toEqual([
    "The picture 's2' is not in the file."
  ])
})

describe("pictures", () => {
  it("travel in the slide, or as the address that the caller gives", () => {
    // The crop names only the left edge and the tile names nothing, so the other expected values
    // are defaults.
    const deck = {
      slides: [[picture(PNG, "image/x-emf", { fill: `<a:srcRect l="25%"/><a:tile/>` })]]
    }
    const [inline] = adapt(deck).slide.elements
    expect(inline).toMatchObject({
      mimeType: "image/emf",
      imageData: "iVBORw==",
      crop: { left: 0.25, top: 0, right: 0, bottom: 0 },
      tile: { align: "tl", sx: 1 }
    })
    const [linked] = adapt(deck, ({ partPath }) => `media:${partPath}`).slide.elements
    expect(linked).toMatchObject({
      imageData: "",
      imageHref: expect.stringMatching(/^media:ppt\/media/)
    })
  })

  it("as a fill are pale and cut off where the file says so", () => {
    const { elements } = adaptElements((part) => {
      const link = part.link({
        type: "image",
        path: "ppt/media/a.png",
        contentType: "image/png",
        content: PNG
      })
      const paint = `<a:blipFill><a:blip r:embed="${link}"><a:alphaModFix amt="20000"/></a:blip><a:stretch><a:fillRect l="-50000" r="-50000" t="20000"/></a:stretch></a:blipFill>`
      const element = shape({ paint })
      return typeof element === "string" ? element : element(part)
    }).slide
    // The picture reaches half a box beyond the left and the right, so it is 1 + 0.5 + 0.5 = 2
    // boxes wide, and 0.5 / 2 = 0.25 is cut off at each side. It begins 0.2 below the top and is
    // 0.8 high, so the top crop is -0.2 / 0.8 = -0.25, which means empty space.
    expect(elements[0]).toMatchObject({
      fill: {
        crop: { left: 0.25, top: -0.25, right: 0.25, bottom: 0 },
        blipEffects: { alphaModFix: 20_000 }
      }
    })
  })

  it("of formulas are whole, though they reach beyond the box of the text", () => {
    const { elements } = adaptElements((part) => {
      const link = part.link({
        type: "image",
        path: "ppt/media/a.png",
        contentType: "image/png",
        content: PNG
      })
      const paint = `<a:blipFill><a:blip r:embed="${link}"/><a:stretch><a:fillRect l="-10000" b="-50000"/></a:stretch></a:blipFill>`
      const element = shape({ paint, at: [1, 1, 2, 1], text: " " })
      const fallback = typeof element === "string" ? element : element(part)
      return `<mc:AlternateContent xmlns:mc="mc"><mc:Choice Requires="a14"><p:sp/></mc:Choice><mc:Fallback>${fallback}</mc:Fallback></mc:AlternateContent>`
    }).slide
    const inch = 914400
    // The box is 2 by 1 inches at (1, 1). A left edge of -10% adds 0.2 inches, so x is 0.8 and the
    // width 2.2; a bottom edge of -50% makes the height 1.5. The shape grows and the picture isn't
    // cut.
    expect(elements).toMatchObject([
      {
        transform: {
          offsetX: 0.8 * inch,
          offsetY: inch,
          extentWidth: Math.round(2.2 * inch),
          extentHeight: 1.5 * inch
        },
        fill: { type: "image" }
      }
    ])
    expect(elements[0]).not.toHaveProperty("fill.crop")
  })

  it.each([
    { type: "image/jpg", normal: "image/jpeg", warnings: 0 },
    { type: "image/svg+xml", normal: "image/svg+xml", warnings: 0 },
    { type: "image/x-pict", normal: "image/png", warnings: 1 }
  ])("of type $type are $normal", ({ type, normal, warnings }) => {
    const diagnostics: RendererAdapterDiagnostic[] = []
    const slide = { slideNumber: 3 } as ComputedSlide
    expect(normalizeImageMimeType(type, diagnostics, slide, "p")).toBe(normal)
    expect(diagnostics).toHaveLength(warnings)
  })

  it("are metafiles by their bytes, whatever the file calls them", () => {
    // The marks lie at offsets 0 and 40, and 44 bytes are just enough to hold the second. The
    // declared type is that of a PNG, so only the bytes can lead to the expected one.
    const emf = new Uint8Array(44)
    emf.set([1, 0, 0, 0])
    emf.set([32, 69, 77, 70], 40)
    expect(adaptElements(picture(emf, "image/png")).slide.elements[0]).toMatchObject({
      mimeType: "image/emf"
    })
  })
})

/**
 * The group's properties are there but empty, so they give neither its own place nor the space of
 * its children.
 */
const noPlace = (name: string) => (part: { nextId: () => number }) =>
  `<p:${name}><p:nvGrpSpPr><p:cNvPr id="${part.nextId()}" name="N"/></p:nvGrpSpPr><p:grpSpPr/></p:${name}>`

describe("what a file lacks", () => {
  const WARNING = "pptx-computed-view-adapter."

  it.each([
    {
      what: "the place of a group",
      element: noPlace("grpSp"),
      codes: ["missing-transform", "missing-group-child-transform"],
      drawn: { childTransform: { extentWidth: 0 } }
    },
    {
      what: "the height of a group's space",
      element: group([], { childSpace: [0, 0, 1, 0] }),
      codes: ["zero-group-child-extent"],
      drawn: { childTransform: { extentWidth: 914400, extentHeight: 0 } }
    },
    {
      what: "the colours of a fill",
      element: shape({ paint: "<a:gradFill/>" }),
      codes: ["raw-fill-ignored"],
      drawn: { fill: { type: "none" } }
    },
    {
      what: "the chart",
      element: frame("x/chart", () => `<c:chart xmlns:c="c" r:id="none"/>`),
      codes: ["unresolved-chart"],
      drawn: undefined
    },
    {
      what: "the drawing of a diagram",
      element: frame("x", () => `<d:relIds xmlns:d="d" r:dm="none"/>`),
      codes: ["unresolved-smart-art"],
      drawn: undefined
    }
  ])("costs a warning: $what", ({ element, codes, drawn }) => {
    const { slide, diagnostics } = adaptElements(element)
    // Codes are compared in full and in order, so an extra warning fails too.
    expect(diagnostics.map(({ code }) => code)).toEqual(codes.map((code) => WARNING + code))
    expect(diagnostics[0]).toMatchObject({
      slideNumber: 1,
      sourcePartPath: "ppt/slides/slide1.xml"
    })
    // Where `drawn` is undefined the element has to be gone, not just changed.
    if (drawn) expect(slide.elements[0]).toMatchObject(drawn)
    else expect(slide.elements).toEqual([])
  })

  it("costs the background, without a part in the warning", () => {
    const { slide, diagnostics } = adapt({ slides: [{ background: `<p:bgRef idx="1"/>` }] })
    // Null stands for the whole background. A style reference with neither fill nor colour would
    // give an object whose fill is null instead.
    expect(slide.background).toBeNull()
    expect(diagnostics[0]).not.toHaveProperty("sourcePartPath")
  })

  it("is an alignment that there isn't", () => {
    const diagnostics: RendererAdapterDiagnostic[] = []
    const slide = { slideNumber: 3 } as ComputedSlide
    // A known value passes without a warning. An unknown or missing one becomes the fallback b
    // with a warning each, so three calls give two messages.
    const align = (alignment?: string) =>
      adaptRectangleAlignment(alignment, "b", diagnostics, slide, "p")
    expect([align("ctr"), align("center"), align()]).toEqual(["ctr", "b", "b"])
    expect(diagnostics.map(({ message }) => message)).toEqual([
      "Unsupported rectangle alignment 'center' was normalized to b.",
      "Unsupported rectangle alignment '' was normalized to b."
    ])
  })
})

/**
 * The opening tag is left unfinished, so `content` has to close it, either at once or after
 * further attributes.
 */
const line = (content: string) => connector({ paint: `<a:ln w="25400" ${content}</a:ln>` })

it("draws no line where the file takes it away, and none of what it can't paint", () => {
  const outlines = adaptElements(
    line("><a:noFill/>"),
    line(`cmpd="sng"><a:blipFill><a:blip r:embed="rId1"/></a:blipFill>`),
    line(`cmpd="dbl"><a:solidFill><a:srgbClr val="FF0000"/></a:solidFill><a:headEnd type="oval"/>`),
    connector({ paint: "" })
  ).slide.elements.map((element) => (element.type === "connector" ? element.outline : undefined))
  // Null means no line, while undefined would mean that the element isn't a connector. The third
  // line gives no size for its end, so width and length become med.
  expect(outlines).toEqual([
    null,
    null,
    {
      width: 25400,
      fill: { type: "solid", color: { hex: "#FF0000", alpha: 1 } },
      dashStyle: "solid",
      compound: "dbl",
      headEnd: { type: "oval", width: "med", length: "med" },
      tailEnd: null
    },
    null
  ])
})

it("leaves out what its author hid, and says so", () => {
  const { slide, diagnostics } = adaptElements(
    (part) =>
      `<p:sp><p:nvSpPr><p:cNvPr id="${part.nextId()}" name="Old" hidden="1"/></p:nvSpPr></p:sp>`
  )
  expect(slide.elements).toEqual([])
  expect(diagnostics.map(({ message }) => message)).toEqual(["The element 'Old' is hidden."])
})

describe("texts", () => {
  it("have every property of their body", () => {
    // Called with nothing, it has to give all of the defaults, and an added one fails the
    // comparison too. At 914,400 to the inch, the margins are 0.1 inch at the sides and 0.05 above
    // and below.
    expect(adaptBodyProperties()).toEqual({
      anchor: "t",
      marginLeft: 91440,
      marginRight: 91440,
      marginTop: 45720,
      marginBottom: 45720,
      wrap: "square",
      sourceWrapExplicit: false,
      autoFit: "noAutofit",
      fontScale: 1,
      lnSpcReduction: 0,
      numCol: 1,
      spcCol: 0,
      rtlCol: false,
      rotation: 0,
      vert: "horz",
      spaceFirstLastParagraph: false
    })
  })

  it("lead to the address of their link", () => {
    const link = `<a:p><a:r><a:rPr><a:hlinkClick r:id="rId9"/></a:rPr><a:t>x</a:t></a:r></a:p>`
    // The target is external, so it is an address and not a part. The run itself asks for no
    // underline; it gets one for being a link.
    const relationships = `<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships"><Relationship Id="rId9" Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/hyperlink" Target="https://example.com/" TargetMode="External"/></Relationships>`
    const { slide } = adapt({
      slides: [[shape({ textXml: `<a:bodyPr/>${link}` })]],
      parts: { "ppt/slides/_rels/slide1.xml.rels": relationships }
    })
    const [element] = slide.elements
    expect(element?.type === "shape" && element.textBody?.paragraphs[0]!.runs[0]).toMatchObject({
      properties: { hyperlink: "https://example.com/", underline: true }
    })
  })

  // The first three rows become arrows, whether Wingdings is the Latin or the symbol font and
  // whether the character is à or one of the private range. Ordinary words stay letters though
  // their symbol font is Wingdings, and à stays à in Arial.
  it.each([
    { text: "à", fonts: `<a:latin typeface="Wingdings"/>`, drawn: "→" },
    { text: "à", fonts: `<a:sym typeface="Wingdings"/>`, drawn: "→" },
    { text: "\uf0e0 2", fonts: `<a:sym typeface="Wingdings"/>`, drawn: "→ 2" },
    {
      text: "Exploitability: 2",
      fonts: `<a:sym typeface="Wingdings"/>`,
      drawn: "Exploitability: 2"
    },
    { text: "à", fonts: `<a:latin typeface="Arial"/>`, drawn: "à" }
  ])("in $fonts show $text as $drawn", ({ text, fonts, drawn }) => {
    const textXml = `<a:bodyPr/><a:p><a:r><a:rPr>${fonts}</a:rPr><a:t>${text}</a:t></a:r></a:p>`
    const [element] = adaptElements(shape({ textXml })).slide.elements
    expect(element?.type === "shape" && element.textBody?.paragraphs[0]!.runs[0]!.text).toBe(drawn)
  })
})

it.each([
  { background: `<a:solidFill><a:srgbClr val="112233"/></a:solidFill>`, color: "#112233" },
  {
    background: `<a:gradFill><a:gsLst><a:gs><a:srgbClr val="112233"/></a:gs></a:gsLst></a:gradFill>`
  }
])("fills a shape with the background when it says so: $background", ({ background, color }) => {
  const { slide } = adapt({
    slides: [
      {
        background: `<p:bgPr>${background}</p:bgPr>`,
        shapes: ["<p:sp useBgFill='1'><p:spPr/></p:sp>"]
      }
    ]
  })
  // A solid background gives the shape its colour directly; a gradient gives a fill that refers to
  // the background.
  const fill = color ? { type: "solid", color: { hex: color, alpha: 1 } } : { type: "background" }
  expect(slide.elements).toMatchObject([{ fill }])
})

it("keeps an empty placeholder out", () => {
  expect(adaptElements(placeholder(`type="title"`)).slide.elements).toEqual([])
})

it.each([
  {
    when: "columns and lines with axes of their own",
    types: ["bar", "line"],
    axes: ["v"],
    is: true
  },
  { when: "two groups of columns", types: ["bar", "bar"], axes: ["v"], is: false },
  { when: "a group with two value axes", types: ["bar", "line"], axes: ["v", "w"], is: false },
  { when: "no groups", types: [], axes: [], is: false }
] as const)("draws a combination group by group: $when", ({ types, axes, is }) => {
  // The groups are alike but for their types and value axes. Bar and line with one value axis
  // pass; a repeated type, a second value axis or an empty list does not.
  const plotGroups = types.map((chartType) => ({
    chartType,
    seriesIndexes: [0],
    axisIds: ["c", "v"],
    axisReferenceCount: 2,
    categoryAxisIds: ["c"],
    valueAxisIds: axes
  }))
  expect(hasSupportedComboAxisTopology({ plotGroups })).toBe(is)
})
