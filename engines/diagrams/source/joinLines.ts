/**
 * Brings what goes over several lines onto one, for grammars that go line by line. The pattern finds it with
 * the rest of its last line: the breaks follow there, so that later lines keep their numbers.
 */
export const joinLines = (text: string, pattern: RegExp, glue = "<br/>"): string =>
  text.replaceAll(pattern, (found) => {
    const breaks = found.replaceAll(/[^\n]/g, "")
    return breaks ? found.replaceAll(/\s*\n\s*/g, glue) + breaks : found
  })

/** A text in brackets and quotes, such as `["…"]`. */
export const bracketedText = /(?<=[[({])"[^"]*"[^\n]*/g
