export interface FindOptions {
  readonly minDepth: number
  readonly maxDepth: number
  /** What a folder holds comes before the folder. */
  readonly isDepthFirst: boolean
}

/** The options hold for all that is found, wherever they stand. */
export function readFindOptions(words: readonly string[]): {
  readonly options: FindOptions
  readonly expression: readonly string[]
} {
  let [minDepth, maxDepth, isDepthFirst] = [0, Number.POSITIVE_INFINITY, false]
  const expression: string[] = []
  for (let index = 0; index < words.length; index++) {
    const word = words[index] ?? ""
    if (word === "-maxdepth" || word === "-mindepth") {
      const depth = words[++index] ?? ""
      if (!/^\d{1,9}$/.test(depth)) throw new Error(`${word} needs a number`)
      if (word === "-maxdepth") maxDepth = Number(depth)
      else minDepth = Number(depth)
    } else if (word === "-depth" || word === "-d") {
      isDepthFirst = true
    } else if (word === "-exec" || word === "-execdir") {
      // The words of another command are not ours.
      const end = findExecEnd(words, index + 1)
      expression.push(...words.slice(index, end + 1))
      index = end
    } else if (!IGNORED_OPTIONS.has(word)) {
      expression.push(word)
    }
  }
  if (expression.includes("-delete")) {
    if (expression.includes("-prune") && !isDepthFirst) {
      throw new Error(
        "-delete looks into folders first, where -prune does nothing. Use -depth if you mean it"
      )
    }
    isDepthFirst = true
  }
  return { options: { minDepth, maxDepth, isDepthFirst }, expression }
}

/** There is one volume, and links are never followed. */
const IGNORED_OPTIONS = new Set(["-xdev", "-mount", "-noleaf", "-ignore_readdir_race", "-P"])

/** Where the words of a command end: at ";", or at a "+" behind the names. */
export function findExecEnd(words: readonly string[], start: number): number {
  for (let index = start; index < words.length; index++) {
    if (words[index] === ";") return index
    if (words[index] === "+" && words[index - 1] === "{}") return index
  }
  throw new Error("-exec needs a ; at its end")
}
