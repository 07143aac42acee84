import type { Html, Link } from "../MarkdownNode.ts"
import { isBlank } from "../spaces.ts"
import { normalizeLinkDestination } from "./escapes.ts"
import { HtmlTag } from "./HtmlTag.ts"
import type { MissingClosers } from "./MissingClosers.ts"
import { createText } from "./PhrasingBuilder.ts"
import { type Undecided, AwaitedSequence, UNDECIDED } from "./undecided.ts"

export interface AngleConstruct {
  readonly nextIndex: number
  readonly node: Link | Html
}

/** The autolink or HTML tag that the "<" at `startIndex` opens, or none. */
export function parseAngleInlineWithStatus(
  text: string,
  startIndex: number,
  missing: MissingClosers
): AngleConstruct | Undecided | null {
  return (
    readDeclaration(text, startIndex, missing) ??
    readAutolink(text, startIndex) ??
    readTag(text, startIndex)
  )
}

const uriAutolink = /<([a-z][a-z\d+.-]{1,31}:[^\0- \x7f<>]*)>/iy
const label = "[a-z\\d](?:[a-z\\d-]{0,61}[a-z\\d])?"
const emailAutolink = new RegExp(
  `<([a-z\\d.!#$%&'*+/=?^_\`{|}~-]+@${label}(?:\\.${label})*)>`,
  "iy"
)

function readAutolink(text: string, startIndex: number): AngleConstruct | null {
  const uri = matchAt(uriAutolink, text, startIndex)?.[1]
  const address = uri ?? matchAt(emailAutolink, text, startIndex)?.[1]
  if (address === undefined) return null
  const url = normalizeLinkDestination(uri ?? `mailto:${address}`)
  const node: Link = { type: "link", url, children: [createText(address)] }
  return { nextIndex: startIndex + address.length + 2, node }
}

/** Comments, processing instructions, CDATA sections and declarations, each with its closer. */
const declarations: readonly (readonly [opener: string, closer: string])[] = [
  ["<!--", "-->"],
  ["<?", "?>"],
  ["<![CDATA[", "]]>"],
  ["<!", ">"]
]

function readDeclaration(
  text: string,
  startIndex: number,
  missing: MissingClosers
): AngleConstruct | Undecided | null {
  const next = text.charCodeAt(startIndex + 1)
  if (next !== 33 && next !== 63) return null
  for (const [opener, closer] of declarations) {
    if (!text.startsWith(opener, startIndex)) {
      if (opener.startsWith(text.slice(startIndex))) return UNDECIDED
      continue
    }
    if (opener === "<!" && !/[a-z]/i.test(text.charAt(startIndex + 2))) return null
    // "<!-->" and "<!--->" are whole comments.
    const from = opener === "<!--" ? startIndex + 2 : startIndex + opener.length
    if (missing.has(closer, from)) return UNDECIDED
    const end = text.indexOf(closer, from)
    if (end >= 0) return html(text, startIndex, end + closer.length)
    missing.add(closer, from)
    return new AwaitedSequence(closer, text.slice(from))
  }
  return null
}

/** An autolink goes on until one of these. */
const autolinkEnd = /[\0- <>]/

function readTag(text: string, startIndex: number): AngleConstruct | Undecided | null {
  const tag = new HtmlTag()
  const nextIndex = tag.read(text, startIndex + 1)
  if (tag.isComplete) return html(text, startIndex, nextIndex)
  if (!autolinkEnd.test(text.slice(startIndex + 1))) return autolinkEnd
  return tag.isDecided ? null : tag
}

/** Whether `text`, which begins with "<", is a single HTML tag with nothing but white space after it. */
export function isLoneHtmlTag(text: string): boolean {
  const tag = new HtmlTag()
  const end = tag.read(text, 1)
  return tag.isComplete && isBlank(text, end)
}

function html(text: string, startIndex: number, nextIndex: number): AngleConstruct {
  return { nextIndex, node: { type: "html", value: text.slice(startIndex, nextIndex) } }
}

function matchAt(pattern: RegExp, text: string, index: number): RegExpExecArray | null {
  pattern.lastIndex = index
  return pattern.exec(text)
}
