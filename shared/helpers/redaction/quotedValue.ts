/**
 * One character of a value without quotes. Brackets, commas and the like belong to it only when the
 * value goes on behind them: "a,b" is one value, but "a, b", "a}" and "a&next=b" end after the "a".
 */
const UNQUOTED_CHARACTER = [
  String.raw`[^\s"'\`\\,;&|(){}[\]<>]`,
  String.raw`\\(?!\\{0,7}["'\`]|[nrt]|u[\da-fA-F]{4})`,
  String.raw`\(\)`,
  String.raw`["'\`,;&|(){}[\]<>](?=[\w!#$%*@^~/-])(?!(?:amp;)?[\w.%[\]-]{1,64}[=:])(?<!<(?=\/?[a-z]))`
].join("|")

const ASSIGNMENT_VALUE = new RegExp(
  [
    String.raw`"[^"\\\r\n]{0,254}"(?!")`,
    String.raw`'[^'\\\r\n]{0,254}'(?!')`,
    "`[^`\\r\\n]{0,254}`",
    String.raw`\[[^[\]]{0,254}\]`,
    String.raw`\{[^{}]{0,254}\}`,
    String.raw`(?!["'{[]|\\+["'])(?<unquoted>(?:${UNQUOTED_CHARACTER}){1,256})`
  ].join("|"),
  "y"
)

/** Read in pieces: a regular expression fails on a loop of millions. */
const UNQUOTED_REST = new RegExp(`(?:${UNQUOTED_CHARACTER}){1,4096}`, "y")

/** A list too long for `ASSIGNMENT_VALUE`. */
const LONG_LIST = /\[[^\]\r\n]*\]?/y

const OPENING_QUOTE = /(\\*)(["'])/y
const QUOTE_OR_LINE_END = /(?<!\\)(\\*)(["'])|[\r\n]/g

/**
 * The whole value that starts here, with its quotes; none when nothing there could be a value.
 * A quote that is not closed on its line holds the rest of the line.
 */
export function quotedValue(text: string, start: number): string | undefined {
  const short = matchAt(ASSIGNMENT_VALUE, text, start)
  if (short?.groups?.["unquoted"])
    return text.slice(start, unquotedEnd(text, start + short[0].length))
  if (short) return short[0]
  const [opening, backslashes = "", quote = ""] = matchAt(OPENING_QUOTE, text, start) ?? []
  if (opening === undefined) return matchAt(LONG_LIST, text, start)?.[0]
  return text.slice(start, closingQuote(text, start + opening.length, quote, backslashes.length))
}

function unquotedEnd(text: string, start: number): number {
  let end = start
  for (let piece; (piece = matchAt(UNQUOTED_REST, text, end));) end += piece[0].length
  return end
}

/**
 * Where the quoted body that begins here ends: behind its closing quote or at the end of the line.
 *
 * Text inside text is escaped once a level, so a quote that opens behind n backslashes closes behind
 * n, and one inside the body has 2n + 1: `"a \"b\""`, `\"a \\\"b\\\"\"`. Without backslashes a quote
 * may also be doubled to stand for itself: `'it''s'`.
 */
function closingQuote(text: string, bodyStart: number, quote: string, backslashes: number): number {
  QUOTE_OR_LINE_END.lastIndex = bodyStart
  for (let match; (match = QUOTE_OR_LINE_END.exec(text));) {
    const [found, escape = "", mark] = match
    if (mark === undefined) return match.index
    if (mark !== quote || escape.length % (2 * backslashes + 2) > backslashes) continue
    const end = match.index + found.length
    if (backslashes > 0 || text[end] !== quote) return end
    QUOTE_OR_LINE_END.lastIndex = end + 1
  }
  return text.length
}

function matchAt(pattern: RegExp, text: string, start: number): RegExpExecArray | null {
  pattern.lastIndex = start
  return pattern.exec(text)
}
