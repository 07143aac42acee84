/*
 * Writes a PPTX as strings: writeDeck collects the XML parts by path, then encodes and zips them.
 * All slides share one master, one blank layout and one theme. What ties the parts together is
 * numbering: an "rId" must equal the target's position in the relations beside it, and the
 * animations find their text by shape id and paragraph index.
 */
import { strToU8, zipSync } from "fflate"
import { type Diagram, diagramShapes } from "./diagramShapes.ts"
import { escapeXml } from "./escapeXml.ts"
import { contentTypes, links, relations, schemas } from "./officePackage.ts"

interface Slide {
  readonly title: string
  /** A few lines, or a diagram. */
  readonly content: readonly string[] | Diagram
  /** It fades in, and each of its lines waits for a click. */
  readonly isPlayed?: boolean
}

const namespaces = `xmlns:a="${schemas}/drawingml/2006/main" xmlns:r="${links}" xmlns:p="${schemas}/presentationml/2006/main"`
const declaration = `<?xml version="1.0" encoding="UTF-8" standalone="yes"?>`

/** A plain PPTX. */
export function writeDeck(slides: readonly Slide[]): Uint8Array {
  // Counted from 1, since the same number serves in the file name and in the relation id.
  const numbers = slides.map((_, index) => index + 1)
  // The format wants slide ids of 256 or more, so the first slide gets 255 + 1. Slides come first
  // in the presentation's relations, which makes slide 3 "rId3"; with three slides the master
  // follows as "rId4". A relation put before them would shift all of these.
  const slideIds = numbers.map((number) => `<p:sldId id="${255 + number}" r:id="rId${number}"/>`)
  // A part added here needs a line in the content types too; the .rels files are covered there by
  // a default for their extension.
  const parts: Record<string, string> = {
    "[Content_Types].xml": contentTypes([
      ["ppt/presentation", "presentationml.presentation.main"],
      ["ppt/slideMasters/slideMaster1", "presentationml.slideMaster"],
      ["ppt/slideLayouts/slideLayout1", "presentationml.slideLayout"],
      ["ppt/theme/theme1", "theme"],
      ...numbers.map((number) => [`ppt/slides/slide${number}`, "presentationml.slide"] as const)
    ]),
    "_rels/.rels": relations([["officeDocument", "ppt/presentation.xml"]]),
    "ppt/presentation.xml": `<p:presentation ${namespaces}><p:sldMasterIdLst><p:sldMasterId id="2147483648" r:id="rId${slides.length + 1}"/></p:sldMasterIdLst><p:sldIdLst>${slideIds.join("")}</p:sldIdLst><p:sldSz cx="12192000" cy="6858000"/><p:notesSz cx="6858000" cy="9144000"/></p:presentation>`,
    "ppt/_rels/presentation.xml.rels": relations([
      ...numbers.map((number) => ["slide", `slides/slide${number}.xml`] as const),
      ["slideMaster", "slideMasters/slideMaster1.xml"],
      ["theme", "theme/theme1.xml"]
    ]),
    "ppt/slideMasters/slideMaster1.xml": `<p:sldMaster ${namespaces}>${drawing("")}<p:clrMap bg1="lt1" tx1="dk1" bg2="lt2" tx2="dk2" accent1="accent1" accent2="accent2" accent3="accent3" accent4="accent4" accent5="accent5" accent6="accent6" hlink="hlink" folHlink="folHlink"/><p:sldLayoutIdLst><p:sldLayoutId id="2147483649" r:id="rId1"/></p:sldLayoutIdLst></p:sldMaster>`,
    "ppt/slideMasters/_rels/slideMaster1.xml.rels": relations([
      ["slideLayout", "../slideLayouts/slideLayout1.xml"],
      ["theme", "../theme/theme1.xml"]
    ]),
    "ppt/slideLayouts/slideLayout1.xml": `<p:sldLayout ${namespaces} type="blank">${drawing("")}</p:sldLayout>`,
    "ppt/slideLayouts/_rels/slideLayout1.xml.rels": relations([
      ["slideMaster", "../slideMasters/slideMaster1.xml"]
    ]),
    "ppt/theme/theme1.xml": theme
  }
  for (const [index, { title, content, isPlayed }] of slides.entries()) {
    // Shape ids must differ within a slide: 1 is the group around the shapes, 2 the title, and the
    // content starts at 3. The playback points at 3, so the two have to change together.
    const shapes =
      textBox(2, [title], { top: 600_000, height: 1_200_000, size: 4000 }) +
      ("boxes" in content
        ? diagramShapes(content, 3)
        : textBox(3, content, { top: 2_100_000, height: 3_800_000, size: 2400 }))
    // A diagram gets no playback even if it is asked for, because the fades address paragraphs of
    // text box 3, one for each line.
    parts[`ppt/slides/slide${index + 1}.xml`] = `<p:sld ${namespaces}>${drawing(shapes)}${
      isPlayed && !("boxes" in content) ? playback(content.length) : ""
    }</p:sld>`
    parts[`ppt/slides/_rels/slide${index + 1}.xml.rels`] = relations([
      ["slideLayout", "../slideLayouts/slideLayout1.xml"]
    ])
  }
  // The declaration is put in front of each part only here, so the strings above must not bring
  // their own. strToU8 encodes as UTF-8, as the declaration says.
  return zipSync(
    Object.fromEntries(
      Object.entries(parts).map(([path, xml]) => [path, strToU8(declaration + xml)])
    )
  )
}

/**
 * The tree that slides, master and layout have in common; the latter two pass no shapes.
 */
const drawing = (shapes: string): string =>
  `<p:cSld><p:spTree><p:nvGrpSpPr><p:cNvPr id="1" name=""/><p:cNvGrpSpPr/><p:nvPr/></p:nvGrpSpPr><p:grpSpPr/>${shapes}</p:spTree></p:cSld>`

/** A fade for the slide, and one for each line of its second text. */
const playback = (lineCount: number): string =>
  `<p:transition spd="med"><p:fade/></p:transition><p:timing><p:tnLst><p:par><p:cTn id="1" dur="indefinite" restart="never" nodeType="tmRoot"><p:childTnLst><p:seq concurrent="1" nextAc="seek"><p:cTn id="2" dur="indefinite" nodeType="mainSeq"><p:childTnLst>${Array.from(
    { length: lineCount },
    (_, line) => fadeIn(line)
  ).join("")}</p:childTnLst></p:cTn></p:seq></p:childTnLst></p:cTn></p:par></p:tnLst></p:timing>`

/**
 * "indefinite" waits for the click, and 0 begins together with the surrounding element.
 */
const start = (delay: number | "indefinite"): string =>
  `<p:stCondLst><p:cond delay="${delay}"/></p:stCondLst>`

/**
 * The outermost element waits for a click, and those inside it start with it. One step then makes
 * the paragraph visible, while another fades it in over 500 milliseconds.
 */
const fadeIn = (line: number): string => {
  const id = 3 + 5 * line
  // Start and end are the same index, counted from 0, so exactly one paragraph is meant. This
  // works because textBox writes one paragraph for each line.
  const target = `<p:tgtEl><p:spTgt spid="3"><p:txEl><p:pRg st="${line}" end="${line}"/></p:txEl></p:spTgt></p:tgtEl>`
  return `<p:par><p:cTn id="${id}" fill="hold">${start("indefinite")}<p:childTnLst><p:par><p:cTn id="${id + 1}" fill="hold">${start(0)}<p:childTnLst><p:par><p:cTn id="${id + 2}" presetID="10" presetClass="entr" presetSubtype="0" fill="hold" nodeType="clickEffect">${start(0)}<p:childTnLst><p:set><p:cBhvr><p:cTn id="${id + 3}" dur="1" fill="hold">${start(0)}</p:cTn>${target}<p:attrNameLst><p:attrName>style.visibility</p:attrName></p:attrNameLst></p:cBhvr><p:to><p:strVal val="visible"/></p:to></p:set><p:animEffect transition="in" filter="fade"><p:cBhvr><p:cTn id="${id + 4}" dur="500"/>${target}</p:cBhvr></p:animEffect></p:childTnLst></p:cTn></p:par></p:childTnLst></p:cTn></p:par></p:childTnLst></p:cTn></p:par>`
}

/** Places in EMU, the font's size in hundredths of a point. */
const textBox = (
  id: number,
  lines: readonly string[],
  { top, height, size }: { readonly top: number; readonly height: number; readonly size: number }
): string =>
  `<p:sp><p:nvSpPr><p:cNvPr id="${id}" name="Text ${id}"/><p:cNvSpPr txBox="1"/><p:nvPr/></p:nvSpPr><p:spPr><a:xfrm><a:off x="800000" y="${top}"/><a:ext cx="10592000" cy="${height}"/></a:xfrm><a:prstGeom prst="rect"><a:avLst/></a:prstGeom></p:spPr><p:txBody><a:bodyPr wrap="square"/><a:lstStyle/>${lines
    .map(
      (line) =>
        `<a:p><a:r><a:rPr lang="en-GB" sz="${size}"/><a:t>${escapeXml(line)}</a:t></a:r></a:p>`
    )
    .join("")}</p:txBody></p:sp>`

/**
 * The order counts: the schema fixes the sequence of these elements, and the theme writes them in
 * the order of the keys.
 */
const colours = {
  dk1: "16212B",
  lt1: "FFFFFF",
  dk2: "1D4D5F",
  lt2: "EEF3F4",
  accent1: "2A7F9E",
  accent2: "E0A030",
  accent3: "6B8E4E",
  accent4: "B5533C",
  accent5: "7A6AA8",
  accent6: "4C5B66",
  hlink: "1B6FB0",
  folHlink: "6A4C93"
}

/**
 * "phClr" is a placeholder for the colour of the shape that uses the style.
 */
const solid = `<a:solidFill><a:schemeClr val="phClr"/></a:solidFill>`
const font = `<a:latin typeface="Calibri"/><a:ea typeface=""/><a:cs typeface=""/>`
/**
 * Fills, lines, effects and backgrounds are repeated because the format requires at least three of
 * each in a theme.
 */
const theme = `<a:theme xmlns:a="${schemas}/drawingml/2006/main" name="Tidewater"><a:themeElements><a:clrScheme name="Tidewater">${Object.entries(
  colours
)
  .map(([name, colour]) => `<a:${name}><a:srgbClr val="${colour}"/></a:${name}>`)
  .join(
    ""
  )}</a:clrScheme><a:fontScheme name="Tidewater"><a:majorFont>${font}</a:majorFont><a:minorFont>${font}</a:minorFont></a:fontScheme><a:fmtScheme name="Plain"><a:fillStyleLst>${solid.repeat(3)}</a:fillStyleLst><a:lnStyleLst>${`<a:ln w="9525">${solid}</a:ln>`.repeat(3)}</a:lnStyleLst><a:effectStyleLst>${"<a:effectStyle><a:effectLst/></a:effectStyle>".repeat(3)}</a:effectStyleLst><a:bgFillStyleLst>${solid.repeat(3)}</a:bgFillStyleLst></a:fmtScheme></a:themeElements></a:theme>`
