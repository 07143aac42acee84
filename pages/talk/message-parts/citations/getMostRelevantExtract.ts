export interface MostRelevantExtract {
  readonly textChoice: string
  /** 100 for equal texts, 0 for those that share nothing. */
  readonly score: number
  /** Its place in the list that was given. */
  readonly extractIndex: number
}

/** The extract that reads most like `text`; of equals the first. */
export async function getMostRelevantExtract(
  text: string,
  extracts: readonly string[]
): Promise<MostRelevantExtract> {
  const wanted = process(text)
  let best: MostRelevantExtract | undefined
  extracts.forEach((textChoice, extractIndex) => {
    const score = getSimilarity(wanted, process(textChoice))
    if (!best || score > best.score) best = { textChoice, score, extractIndex }
  })
  if (!best) throw new Error("Processing the reference extract gave an empty fuzzy extract")
  return best
}

const process = (text: string): string => text.trim().toLowerCase()

/**
 * 100 × (la + lb − d) / (la + lb), where d counts the letters to take out and put in. That is twice the
 * length of the longest common subsequence in the place of la + lb − d.
 */
function getSimilarity(a: string, b: string): number {
  if (a === "" || b === "") return 0
  let row = new Uint32Array(b.length + 1)
  for (let i = 1; i <= a.length; i++) {
    const next = new Uint32Array(b.length + 1)
    for (let j = 1; j <= b.length; j++) {
      next[j] = a[i - 1] === b[j - 1] ? row[j - 1]! + 1 : Math.max(row[j]!, next[j - 1]!)
    }
    row = next
  }
  return Math.round((200 * row[b.length]!) / (a.length + b.length))
}
