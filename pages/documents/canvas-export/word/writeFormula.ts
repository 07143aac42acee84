/*
 * Turns TeX into the XML that word processors use for formulas: KaTeX writes MathML, the browser
 * parses it, and the tree is walked into strings. writeAll takes the children of an element and
 * write a single one, and they call each other down the tree. Siblings have to be seen together,
 * because a sum takes in what follows it and brackets take in what they enclose. The prefix m is
 * declared on the outermost elements, but w, used in runs, is not, so the result belongs inside a
 * document that declares it.
 */
import { renderToString } from "katex"

/** A longer one would hold up the export. */
const LONGEST_FORMULA = 5000

/**
 * A formula as word processors have it, where it can be changed on. Null for what is none. It is read as for
 * the screen, which also gives it as MathML.
 */
export function writeFormula(source: string, isBlock: boolean): string | null {
  if (source.length > LONGEST_FORMULA) return null
  // KaTeX throws on source that it can't parse, which becomes null below, as for a formula that is
  // too long.
  try {
    // Macros that expand without end stop at maxExpand with an error, and maxSize caps sizes that
    // the source asks for. Without trust, commands such as \includegraphics or \href have no
    // effect.
    const math = renderToString(source, {
      displayMode: isBlock,
      output: "mathml",
      strict: "ignore",
      trust: false,
      maxExpand: 500,
      maxSize: 10
    })
    // Read as HTML, since KaTeX wraps the math element in a span. If none is found, the formula
    // stays empty rather than failing.
    const [read] = new DOMParser().parseFromString(math, "text/html").getElementsByTagName("math")
    const formula = `<m:oMath ${NAMESPACE}>${read ? writeAll([read]) : ""}</m:oMath>`
    return isBlock ? `<m:oMathPara ${NAMESPACE}>${formula}</m:oMathPara>` : formula
  } catch {
    return null
  }
}

const NAMESPACE = 'xmlns:m="http://schemas.openxmlformats.org/officeDocument/2006/math"'

/** Elements that say nothing but how large or far apart something is. */
const wrappers = new Set(["math", "semantics", "mstyle", "mpadded", "mrow"])
const scripts = new Set(["msub", "msup", "msubsup", "munder", "mover", "munderover"])
/** Sums, products and integrals, which grow and have something that they are about. */
const operator = /^[∏∐∑∫-∳⋀-⋃⨀-⨉]$/u
/**
 * Where the subject of a large operator ends: in "∑ a = b", only "a" belongs to the sum. The whole
 * text of a sibling has to be one such sign, so an "=" deeper inside a group ends nothing.
 */
const relation = /^[=<>≤≥≠≈≡∼≃≅∝→←↔⇒⇐⇔∈∉⊂⊃⊆⊇,;]$/u

/** By the sign that stands above, the one that word processors put there. */
const accents = new Map([
  ["^", "\u0302"],
  ["~", "\u0303"],
  ["\u02DC", "\u0303"],
  ["\u02D9", "\u0307"],
  ["\u00A8", "\u0308"],
  ["\u00B4", "\u0301"],
  ["\u02CA", "\u0301"],
  ["`", "\u0300"],
  ["\u02CB", "\u0300"],
  ["\u02D8", "\u0306"],
  ["\u02C7", "\u030C"],
  ["\u02DA", "\u030A"],
  ["\u20D7", "\u20D7"],
  ["\u2192", "\u20D7"]
])
const lines = new Set(["\u203E", "\u00AF", "\u02C9", "_", "\u2015"])

/**
 * Goes through siblings in order. A large operator swallows those up to the next relation, or all
 * that are left, and the index skips them so that they aren't written twice. A second operator
 * among them is found when the subject itself comes through here, and so nests within the first.
 */
function writeAll(nodes: readonly Element[]): string {
  const parts: string[] = []
  for (let index = 0; index < nodes.length; index += 1) {
    const node = nodes[index]!
    const large = readOperator(node)
    if (large) {
      const rest = nodes.slice(index + 1)
      const end = rest.findIndex((next) => relation.test(textOf(next)))
      const subject = end < 0 ? rest : rest.slice(0, end)
      parts.push(writeOperator(large, subject))
      index += subject.length
    } else parts.push(write(node))
  }
  return parts.join("")
}

function write(node: Element): string {
  const children = [...node.children]
  const [first, second] = children
  // Names are lower case here, as the HTML parser gives them.
  const name = node.localName
  // A sign can be put together of others.
  if (wrappers.has(name) || (name === "mo" && first))
    return writeFenced(children) ?? writeAll(children)
  if (scripts.has(name)) return writeScripts(node)
  switch (name) {
    case "mi":
    case "mn":
    case "mo":
    case "mtext":
      return writeText(node)
    case "mspace":
      // Each space of positive width becomes one em space, however wide it was. Negative ones, and
      // those without a width, are dropped.
      return Number.parseFloat(node.getAttribute("width") ?? "") > 0 ? toRun("\u2003") : ""
    case "mfrac": {
      // Binomials are fractions with a line thickness of "0px".
      const isBare = node.getAttribute("linethickness")?.startsWith("0")
      const look = isBare ? '<m:fPr><m:type m:val="noBar"/></m:fPr>' : ""
      return `<m:f>${look}${place("num", first)}${place("den", second)}</m:f>`
    }
    case "msqrt":
      return `<m:rad><m:radPr><m:degHide m:val="1"/></m:radPr><m:deg/>${placeAll("e", children)}</m:rad>`
    case "mroot":
      // MathML has the base first and the degree second, and the output the other way round.
      return `<m:rad>${place("deg", second)}${place("e", first)}</m:rad>`
    case "mtable":
      return writeTable(node)
    case "mphantom":
      return `<m:phant><m:phantPr><m:show m:val="0"/></m:phantPr>${placeAll("e", children)}</m:phant>`
    case "menclose":
      return writeEnclosed(node)
    // Holds the TeX source, which would otherwise show up as text beside the formula.
    case "annotation":
      return ""
    default:
      return writeAll(children)
  }
}

const textOf = (node: Element | undefined): string => node?.textContent.trim() ?? ""

const escapeXml = (text: string): string =>
  text.replaceAll("&", "&amp;").replaceAll("<", "&lt;").replaceAll(">", "&gt;")
const escapeValue = (text: string): string => escapeXml(text).replaceAll('"', "&quot;")

/**
 * The look goes in as XML, unescaped, so it must come from fixed strings. Only the text is
 * escaped.
 */
const toRun = (text: string, look = ""): string =>
  `<m:r>${look && `<m:rPr>${look}</m:rPr>`}<w:rPr><w:rFonts w:ascii="Cambria Math" w:hAnsi="Cambria Math"/></w:rPr><m:t xml:space="preserve">${escapeXml(text)}</m:t></m:r>`

/** An empty place would show as a dotted box. */
const placeAll = (name: string, nodes: readonly Element[]): string =>
  `<m:${name}>${writeAll(nodes) || toRun("\u200B")}</m:${name}>`
const place = (name: string, node: Element | undefined): string =>
  placeAll(name, node ? [node] : [])

/** How letters of a formula look, where they are not slanted. */
const variants: Readonly<Record<string, string>> = {
  normal: '<m:sty m:val="p"/>',
  bold: '<m:sty m:val="b"/>',
  "bold-italic": '<m:sty m:val="bi"/>',
  "double-struck": '<m:scr m:val="double-struck"/><m:sty m:val="p"/>',
  script: '<m:scr m:val="script"/><m:sty m:val="p"/>',
  fraktur: '<m:scr m:val="fraktur"/><m:sty m:val="p"/>',
  "sans-serif": '<m:scr m:val="sans-serif"/><m:sty m:val="p"/>',
  monospace: '<m:scr m:val="monospace"/><m:sty m:val="p"/>'
}

function writeText(node: Element): string {
  // Signs that only say what belongs together.
  const text = node.textContent.replace(/[\u2061-\u2064]/g, "")
  if (text === "") return ""
  if (node.localName === "mtext") return toRun(text, "<m:nor/>")
  // MathML slants a single letter by default but not a longer name: "x" is italic, "sin" upright.
  // The u flag lets a letter beyond the basic plane count as one.
  const isLetter = node.localName === "mi" && /^.$/u.test(text)
  const variant = node.getAttribute("mathvariant") ?? (isLetter ? "italic" : "normal")
  // There is no entry for "italic", so the look stays empty and the run keeps the slant that word
  // processors give letters anyway.
  return toRun(text, variants[variant])
}

const isFence = (node: Element | undefined): boolean =>
  node?.localName === "mo" && node.getAttribute("fence") === "true"

/** What stands between two brackets that grow with it. */
function writeFenced(children: readonly Element[]): string | null {
  // A lone bracket counts as the opening one only, so it isn't taken for both ends. With one side
  // missing, as after "\right.", that side gets an empty sign, which draws nothing. Null means no
  // brackets at either end, and the caller writes the children plainly.
  const [opens, closes] = [isFence(children[0]), children.length > 1 && isFence(children.at(-1))]
  if (!opens && !closes) return null
  const inside = children.slice(opens ? 1 : 0, closes ? -1 : undefined)
  const [begin, end] = [opens ? textOf(children[0]) : "", closes ? textOf(children.at(-1)) : ""]
  return `<m:d><m:dPr><m:begChr m:val="${escapeValue(begin)}"/><m:endChr m:val="${escapeValue(end)}"/></m:dPr>${placeAll("e", inside)}</m:d>`
}

interface Scripts {
  readonly base: Element | undefined
  readonly below: Element | undefined
  readonly above: Element | undefined
}

/**
 * With two scripts, the lower comes first. With one, only the element's name tells whether it
 * stands above or below.
 */
function readScripts(node: Element): Scripts {
  const [base, second, third] = [...node.children]
  const isAbove = node.localName === "msup" || node.localName === "mover"
  return isAbove ? { base, below: undefined, above: second } : { base, below: second, above: third }
}

interface LargeOperator extends Omit<Scripts, "base"> {
  readonly sign: string
  readonly hasLimits: boolean
}

/**
 * Goes by the text of the base, so a sign wrapped in other elements is recognised too, as is one
 * without scripts.
 */
function readOperator(node: Element): LargeOperator | null {
  const isScripts = scripts.has(node.localName)
  const { base, below, above } = isScripts
    ? readScripts(node)
    : { base: node, below: undefined, above: undefined }
  const sign = textOf(base)
  if (!operator.test(sign)) return null
  // Names in "ms", such as msubsup, put the scripts beside the sign; munder and its like put them
  // above and below it.
  return { sign, below, above, hasLimits: !node.localName.startsWith("ms") }
}

function writeOperator(
  { sign, below, above, hasLimits }: LargeOperator,
  subject: readonly Element[]
): string {
  // Both places are written even when empty, so a missing one has to be hidden here.
  const look = [
    `<m:chr m:val="${sign}"/>`,
    `<m:limLoc m:val="${hasLimits ? "undOvr" : "subSup"}"/>`,
    below ? "" : '<m:subHide m:val="1"/>',
    above ? "" : '<m:supHide m:val="1"/>'
  ]
  const parts = [place("sub", below), place("sup", above), placeAll("e", subject)]
  return `<m:nary><m:naryPr>${look.join("")}</m:naryPr>${parts.join("")}</m:nary>`
}

/**
 * Large operators never get here with their scripts, as writeAll takes them first. Scripts beside
 * the base map directly. A single one above or below may be a line, an accent or a brace, and is
 * otherwise a limit, like anything with both.
 */
function writeScripts(node: Element): string {
  const { base, below, above } = readScripts(node)
  if (node.localName.startsWith("ms")) {
    const name = below && above ? "sSubSup" : below ? "sSub" : "sSup"
    const parts = [place("e", base), below && place("sub", below), above && place("sup", above)]
    return `<m:${name}>${parts.join("")}</m:${name}>`
  }
  const inside = place("e", base)
  const sign = textOf(above ?? below)
  if (!below || !above) {
    const position = above ? "top" : "bot"
    if (lines.has(sign)) {
      return `<m:bar><m:barPr><m:pos m:val="${position}"/></m:barPr>${inside}</m:bar>`
    }
    // Only what is marked as an accent counts: an arrow that is merely set above something stays a
    // limit.
    const accent = node.getAttribute("accent") === "true" && accents.get(sign)
    if (accent) return `<m:acc><m:accPr><m:chr m:val="${accent}"/></m:accPr>${inside}</m:acc>`
    if (/^[⏞⏟⏜⏝⎴⎵]$/u.test(sign)) {
      return `<m:groupChr><m:groupChrPr><m:chr m:val="${sign}"/><m:pos m:val="${position}"/><m:vertJc m:val="${above ? "bot" : "top"}"/></m:groupChrPr>${inside}</m:groupChr>`
    }
  }
  // With both, the lower limit is wrapped around the base first, and the result becomes the base
  // of the upper one.
  const low = below ? `<m:limLow>${inside}${place("lim", below)}</m:limLow>` : null
  if (!above) return low ?? ""
  return `<m:limUpp>${low ? `<m:e>${low}</m:e>` : inside}${place("lim", above)}</m:limUpp>`
}

function writeTable(node: Element): string {
  const rows = Array.from(node.children, (row) => Array.from(row.children))
  const alignments = node.getAttribute("columnalign")?.split(/\s+/) ?? []
  // As many columns as the longest row has; shorter rows are filled up with empty places. The last
  // alignment goes on for further columns: "right left" over three gives right, left, left.
  const columns = Array.from(
    { length: Math.max(...rows.map(({ length }) => length)) },
    (_, index) => {
      const alignment = alignments[index] ?? alignments.at(-1) ?? "center"
      return `<m:mc><m:mcPr><m:count m:val="1"/><m:mcJc m:val="${escapeValue(alignment)}"/></m:mcPr></m:mc>`
    }
  )
  const written = rows.map((cells) => {
    const places = columns.map((_, index) => place("e", cells[index]))
    return `<m:mr>${places.join("")}</m:mr>`
  })
  return `<m:m><m:mPr><m:mcs>${columns.join("")}</m:mcs></m:mPr>${written.join("")}</m:m>`
}

/** By what is drawn, what word processors call it. */
const strikes: Readonly<Record<string, string>> = {
  horizontalstrike: "strikeH",
  updiagonalstrike: "strikeBLTR",
  downdiagonalstrike: "strikeTLBR"
}

function writeEnclosed(node: Element): string {
  const notations = node.getAttribute("notation")?.split(/\s+/) ?? []
  const isBox = notations.includes("box")
  // This box has all four sides unless they are hidden, so a mere strike has to hide each of them.
  // Notations without an entry in strikes add nothing.
  const hidden = isBox ? [] : ["hideTop", "hideBot", "hideLeft", "hideRight"]
  const look = [...hidden, ...notations.flatMap((name) => strikes[name] ?? [])]
    .map((name) => `<m:${name} m:val="1"/>`)
    .join("")
  return `<m:borderBox>${look && `<m:borderBoxPr>${look}</m:borderBoxPr>`}${placeAll("e", [...node.children])}</m:borderBox>`
}
