import { type PhrasingNode, OPTIMISTIC_INLINE_DATA } from "../MarkdownNode.ts"
import { parseAngleInlineWithStatus } from "./angles.ts"
import { getDelimiterRun } from "./delimiterRuns.ts"
import { parseParenthesizedInlineMath, scanDollarMath } from "./inlineMath.ts"
import { parseAutolinkLiteral } from "./literalAutolinks.ts"
import { MissingClosers } from "./MissingClosers.ts"
import type { PhrasingBuilder } from "./PhrasingBuilder.ts"

/** The end of a growing text, which is not decided yet. */
export interface UnfinishedText {
  readonly text: string
  /** Where its last word begins. */
  readonly from: number
  /** Where the open construct begins; the end of `text` when there is none. */
  readonly index: number
  /** More text of the open construct. */
  readonly later: string
  /** What stands in it so far when it is a code span. */
  readonly code: string
  /** The brackets around it are shown: they are no link, as far as one can tell. */
  readonly isInBrackets: boolean
}

/** Adds the end of a growing text as it should show: what is open is closed ahead or held back. */
export function addUnfinished(builder: PhrasingBuilder, rest: UnfinishedText): void {
  const { text, from, index, later, code } = rest
  const opener = text.charAt(index)
  if (opener === ":" || opener === "." || opener === "@") {
    addAddress(builder, rest)
    return
  }
  const word = text.slice(from, index)
  if (opener !== "" || !/^[ \t]/.test(word)) builder.addText(word)
  switch (opener) {
    case "`":
      if (code !== "") addAhead(builder, { type: "inlineCode", value: code })
      break
    case "<":
      addAngle(builder, text.slice(index) + later)
      break
    case "*":
    case "_":
    case "~":
      addRun(builder, text, index, later)
      break
    case "]":
      if (rest.isInBrackets && !text.startsWith("](", index)) {
        builder.addText(text.slice(index) + later)
      }
      break
    case "!":
      if (index + 1 === text.length) builder.addText("!")
      break
    case "\\":
      addParenthesizedMath(builder, rest)
      break
    case "$": {
      const math = scanDollarMath(text, index, false, new MissingClosers())
      if (typeof math !== "object") break
      if ("node" in math) addAhead(builder, math.node)
      else if ("openCodeIndex" in math) addTextAndCode(builder, rest, index, math.openCodeIndex)
    }
  }
}

function addParenthesizedMath(builder: PhrasingBuilder, rest: UnfinishedText): void {
  const { text, index } = rest
  const math = text.startsWith("\\(", index)
    ? parseParenthesizedInlineMath(text, index, false, new MissingClosers())
    : null
  if (typeof math === "object" && math && "openCodeIndex" in math) {
    addTextAndCode(builder, rest, index + 1, math.openCodeIndex)
    return
  }
  // The last backslash may begin the closer.
  const end = text.endsWith("\\") ? text.length - 1 : text.length
  const value = text.slice(index + 2, end).trim()
  if (value !== "") addAhead(builder, { type: "inlineMath", value })
}

/** Open code decides whether there is a formula: until it ends, what stands before it is shown as text. */
function addTextAndCode(
  builder: PhrasingBuilder,
  { text, code }: UnfinishedText,
  startIndex: number,
  codeIndex: number
): void {
  builder.addText(text.slice(startIndex, codeIndex))
  if (code !== "") addAhead(builder, { type: "inlineCode", value: code })
}

/** Longer addresses are shown as text until they end: to read them each time would take too long. */
const LONGEST_SHOWN_ADDRESS = 2000

function addAddress(builder: PhrasingBuilder, { text, from, index, later }: UnfinishedText): void {
  const source = text + later
  const link =
    source.length - index > LONGEST_SHOWN_ADDRESS
      ? null
      : parseAutolinkLiteral(source, index, from, source.length)
  if (link) {
    builder.addText(text.slice(from, link.startIndex))
    addAhead(builder, link.node)
    builder.addText(source.slice(link.nextIndex))
  } else builder.addText(text.slice(from) + later)
}

function beginsLikeAddress(text: string): boolean {
  const schemes = ["http://", "https://", "mailto:"]
  return schemes.some((scheme) => scheme.startsWith(text) || text.startsWith(scheme))
}

/** An autolink is closed ahead, or hidden while it is only a part of its scheme; a tag is text. */
function addAngle(builder: PhrasingBuilder, source: string): void {
  if (source.length > LONGEST_SHOWN_ADDRESS || !beginsLikeAddress(source.slice(1).toLowerCase())) {
    builder.addText(source)
    return
  }
  const angle = parseAngleInlineWithStatus(`${source}>`, 0, new MissingClosers())
  if (angle && "node" in angle && angle.node.type === "link") addAhead(builder, angle.node)
}

/**
 * A run after a space or an opening bracket has not begun its content, and one asterisk after strong
 * text is the first half of its end: both are hidden. Any other run closes what it can.
 */
function addRun(builder: PhrasingBuilder, text: string, index: number, later: string): void {
  const run = getDelimiterRun(text, index, text.length)
  const length = run.length + later.length
  const isOpener = length <= 2 && /^$|[\s("'“‘«[{]/.test(text.charAt(index - 1))
  const isHalfCloser = length === 1 && builder.hasOpener(run.marker, 2)
  if (run.marker === "~" || !(isOpener || isHalfCloser)) builder.addRun({ ...run, length })
}

function addAhead(builder: PhrasingBuilder, node: PhrasingNode): void {
  builder.addNode({ ...node, data: OPTIMISTIC_INLINE_DATA })
}
