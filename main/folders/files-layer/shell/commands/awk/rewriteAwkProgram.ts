/** A slash begins a pattern unless it stands behind a value. */
const PATTERN = /\/(?:\\[^]|\[(?:\\[^]|[^\]\\])*\]|[^/\\\n[])+\//y
const TOKEN =
  /"(?:\\[^]|[^"\\])*"|#[^\n]*|\\\n|[ \t\r]+|[A-Za-z_]\w*|(?:\d+\.?\d*|\.\d+)(?:[eE][+-]?\d+)?|>>|[=!<>]=|&&|\|\||\+\+|--|[^]/y
const VALUE = /^(?:[\w.$)\]"].*|\+\+|--)$/s
const KEYWORD = /^(?:print|printf|return|in|else|do|case)$/
const BLANK = /^(?:[ \t\r]+|\\\n|#.*)$/
const END = /^[;}\n]$/

/** One sign that means two things: a pattern, and what is written. */
const SET_TOGETHER = /\b(?:FS\s*=\s*OFS|OFS\s*=\s*FS)\s*=\s*("[^"\\]")/g

/**
 * Says differently what the emulator gets wrong without a word:
 * - `length` without brackets is no variable.
 * - `a[$1]` alone makes an element, which `in` finds.
 * - The name in `print > $1 ".csv"` goes on to the end of the statement.
 * - A single sign that separates fields, such as a dot, is no pattern.
 */
export function rewriteAwkProgram(program: string): string {
  const tokens = splitAwk(program.replaceAll(SET_TOGETHER, "OFS = $1; FS = $1"))
  const next = (from: number) => {
    let index = from + 1
    while (BLANK.test(tokens[index] ?? "")) index++
    return index
  }
  const rewritten = [...tokens]
  let [braces, beforePrevious, previous, isPrinting, depth] = [0, "", "\n", false, 0]
  for (const [index, token] of tokens.entries()) {
    if (BLANK.test(token)) continue
    const following = tokens[next(index)] ?? "\n"
    if (token === "{") braces++
    if (token === "}") braces--
    if (token === "(") depth++
    if (token === ")") depth--
    if (/^printf?$/.test(token)) [isPrinting, depth] = [true, 0]
    if (END.test(token)) isPrinting = false
    const [, sign] = /^"([^\\"])"$/.exec(token) ?? []
    if (sign !== undefined && previous === "=" && beforePrevious === "FS") {
      rewritten[index] = `"${toSeparator(sign).replaceAll("\\", "\\\\")}"`
    }
    if (token === "length" && following !== "(") rewritten[index] = "length($0)"
    if (isPrinting && depth === 0 && /^>>?$/.test(token)) {
      const end = tokens.findIndex(
        (later, at) => at > index && (END.test(later) || later[0] === "#")
      )
      const last = (end === -1 ? tokens.length : end) - 1
      rewritten[index] += " ("
      rewritten[last] += ")"
      isPrinting = false
    }
    if (braces > 0 && following === "[" && /^(?:[{;\n]|else)$/.test(previous)) {
      const close = findClose(tokens, next(index))
      if (END.test(tokens[next(close)] ?? "\n")) {
        rewritten[close] += ` = ${tokens.slice(index, close + 1).join("")}`
      }
    }
    ;[beforePrevious, previous] = [previous, token]
  }
  return rewritten.join("")
}

/** What separates fields, as a pattern. */
export function toSeparator(separator: string): string {
  return /^[.*+?^${}()|[\]]$/.test(separator) ? `\\${separator}` : separator
}

export function setsRecordSeparator(program: string): boolean {
  const tokens = splitAwk(program).filter((token) => !BLANK.test(token))
  return tokens.some(
    (token, index) =>
      token === "RS" && tokens[index + 1] === "=" && tokens[index + 2] !== String.raw`"\n"`
  )
}

function splitAwk(program: string): readonly string[] {
  const tokens: string[] = []
  let previous = ""
  for (let at = 0; at < program.length;) {
    const isPattern = program[at] === "/" && (!VALUE.test(previous) || KEYWORD.test(previous))
    const expression = isPattern && matchAt(PATTERN, program, at) ? PATTERN : TOKEN
    const token = matchAt(expression, program, at) ?? program.slice(at)
    tokens.push(token)
    if (!BLANK.test(token)) previous = token
    at += token.length
  }
  return tokens
}

function matchAt(expression: RegExp, text: string, at: number): string | undefined {
  expression.lastIndex = at
  return expression.exec(text)?.[0]
}

/** The bracket that closes the one at the index. */
function findClose(tokens: readonly string[], open: number): number {
  let depth = 0
  for (let index = open; index < tokens.length; index++) {
    if (tokens[index] === "[") depth++
    if (tokens[index] === "]" && --depth === 0) return index
  }
  return tokens.length - 1
}
