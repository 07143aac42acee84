/**
 * Compiles a shell pattern once into tokens and returns a function that holds them, so testing
 * many texts does not read the pattern again. readTokens makes each sign a star or a test for one
 * letter and leaves brackets to readSet; matchTokens then walks tokens and letters side by side.
 * Pattern and text are both folded and split by Array.from, so "?" takes one code point, even an
 * emoji.
 */
type Token =
  | { readonly type: "star" }
  | { readonly type: "letter"; readonly matches: (letter: string) => boolean }

/**
 * Tells whether a whole text is what a shell's pattern says; "*" also stands for slashes and for dots at
 * the start. The time grows with text times pattern, however many stars there are.
 */
export function createGlobMatcher(
  pattern: string,
  isCaseIgnored: boolean
): (text: string) => boolean {
  const fold = (text: string) => (isCaseIgnored ? text.toLowerCase() : text)
  const tokens = readTokens(Array.from(fold(pattern)))
  return (text) => matchTokens(tokens, Array.from(fold(text)))
}

function matchTokens(tokens: readonly Token[], letters: readonly string[]): boolean {
  let token = 0
  let letter = 0
  // Where to go on when the last star has to take one letter more. Earlier stars never do.
  let star = -1
  let letterAfterStar = 0
  while (letter < letters.length) {
    const current = tokens[token]
    if (current?.type === "star") {
      star = token++
      letterAfterStar = letter
    } else if (current?.matches(letters[letter] ?? "") === true) {
      token++
      letter++
    } else if (star !== -1) {
      // Tries again with the star one letter longer: "*ab" on "aab" takes the first "a", fails "b"
      // against the second "a", then starts over there and fits. Tokens that run out before the
      // text end up here too.
      token = star + 1
      letter = ++letterAfterStar
    } else {
      return false
    }
  }
  // The text is used up, so only a star may be left: "a*" fits "a", "a?" does not.
  return tokens.slice(token).every(({ type }) => type === "star")
}

function readTokens(letters: readonly string[]): readonly Token[] {
  const tokens: Token[] = []
  for (let index = 0; index < letters.length; index++) {
    const letter = letters[index] ?? ""
    const set = letter === "[" ? readSet(letters, index) : null
    if (letter === "*") {
      if (tokens.at(-1)?.type !== "star") tokens.push({ type: "star" })
    } else if (letter === "?") {
      tokens.push({ type: "letter", matches: () => true })
    } else if (set !== null) {
      tokens.push({ type: "letter", matches: set.matches })
      index = set.end
    } else {
      // A backslash makes the next sign plain; at the very end it stands for itself.
      if (letter === "\\" && index + 1 < letters.length) index++
      const wanted = letters[index]
      tokens.push({ type: "letter", matches: (other) => other === wanted })
    }
  }
  return tokens
}

const CLASSES: Readonly<Record<string, RegExp>> = {
  alnum: /[\p{L}\p{N}]/u,
  alpha: /\p{L}/u,
  blank: /[ \t]/,
  digit: /\d/,
  lower: /\p{Ll}/u,
  punct: /[\p{P}\p{S}]/u,
  space: /\s/,
  upper: /\p{Lu}/u,
  xdigit: /[\da-f]/i
}

/** Null for a bracket that is never closed: it stands for itself. */
function readSet(
  letters: readonly string[],
  start: number
): { readonly end: number; readonly matches: (letter: string) => boolean } | null {
  let index = start + 1
  const isInverted = letters[index] === "!" || letters[index] === "^"
  if (isInverted) index++
  const parts: ((letter: string) => boolean)[] = []
  for (const first = index; index < letters.length; index++) {
    const letter = letters[index] ?? ""
    // A "]" in first place is a member, so "[]a]" holds "]" and "a".
    if (letter === "]" && index > first) {
      return { end: index, matches: (other) => parts.some((has) => has(other)) !== isInverted }
    }
    const name = /^\[:([a-z]+):\]/.exec(letters.slice(index, index + 12).join(""))?.[1]
    const letterClass = name === undefined ? undefined : CLASSES[name]
    const last = letters[index + 2]
    if (name !== undefined && letterClass !== undefined) {
      parts.push((other) => letterClass.test(other))
      // The loop adds the last step: "[:digit:]" has 9 letters, 5 + 3 + 1.
      index += name.length + 3
    } else if (letters[index + 1] === "-" && last !== undefined && last !== "]") {
      parts.push((other) => letter <= other && other <= last)
      index += 2
    } else {
      parts.push((other) => other === letter)
    }
  }
  return null
}
