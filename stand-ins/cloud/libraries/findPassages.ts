/** A document of which answers know the text. */
export interface ReadableDocument {
  readonly id: string
  readonly name: string
  readonly libraryId: string
  readonly libraryName: string
  readonly text: string
}

/** What a document says about a question. */
export interface Passage {
  readonly document: ReadableDocument
  readonly text: string
}

const mostPassages = 3
const longestPassage = 400

/** Words that stand in every question, and say nothing of what it is about. */
const smallWords = new Set(
  "about and any are can does for from has have how into its may our should that the their them there they this use was what when where which who why will with you your".split(
    " "
  )
)

/** The paragraphs that share most with the question, the rarer a word, the more; one a document. */
export function findPassages(question: string, documents: readonly ReadableDocument[]): Passage[] {
  const wanted = new Set(readWords(question))
  // A question names the libraries that it brings along.
  for (const { libraryName } of documents) {
    for (const word of readWords(libraryName)) wanted.delete(word)
  }
  const paragraphs = documents.flatMap((document) =>
    splitParagraphs(document.text).map(({ heading, text }) => ({
      document,
      text,
      words: readWords(`${heading} ${text}`)
    }))
  )
  const weights = Array.from(wanted, (word) => {
    const count = paragraphs.filter(({ words }) => words.has(word)).length
    return [word, Math.log(1 + paragraphs.length / (count || 1))] as const
  })
  const found = paragraphs
    .map(({ words, document, text }) => ({
      passage: { document, text },
      score: weights.reduce((sum, [word, weight]) => sum + (words.has(word) ? weight : 0), 0)
    }))
    .filter(({ score }) => score > 0)
    .toSorted((a, b) => b.score - a.score)
  const best = found[0]?.score ?? 0
  const documentsSeen = new Set<string>()
  return found
    .filter(({ passage: { document }, score }) => {
      const isFirst = !documentsSeen.has(document.id)
      documentsSeen.add(document.id)
      return isFirst && score > best / 2
    })
    .slice(0, mostPassages)
    .map(({ passage }) => passage)
}

interface Paragraph {
  /** Above it. It often has the word that is asked for. */
  readonly heading: string
  readonly text: string
}

function splitParagraphs(text: string): Paragraph[] {
  let heading = ""
  return text.split(/\n\s*\n/).flatMap((paragraph) => {
    const line = paragraph
      .trim()
      .replace(/^- /, "")
      .replaceAll(/\n- /g, ", ")
      .replaceAll(/\s+/g, " ")
    if (/^#+ /.test(line)) {
      heading = line
      return []
    }
    return line === "" ? [] : [{ heading, text: line.slice(0, longestPassage) }]
  })
}

/** Without endings, so that "cheeses" finds "cheese". */
const readWords = (text: string): ReadonlySet<string> =>
  new Set(
    (text.toLowerCase().match(/[\p{L}\p{N}]{3,}/gu) ?? [])
      .filter((word) => !smallWords.has(word))
      .map((word) => word.replace(/(?:es|s|ing|ed)$/, ""))
  )
