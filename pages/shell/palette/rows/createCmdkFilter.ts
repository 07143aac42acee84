import { sivoKeyComboMatchesQuery } from "#shared/desktop/keybindings/index.ts"
import { scoreSivoCommand } from "../../../base/design-system/index.ts"
import { parseEntityValue } from "./entityValues.ts"
import { splitKeywords } from "./shortcutKeywords.ts"

export type CmdkFilter = (value: string, search: string, keywords?: readonly string[]) => number

/** The scores of a source's rows lie in a band of their own, so that its rows stay together. */
const BAND_WIDTH = 10

/**
 * Scores the rows of a page that shows these sources, the first on top. `commands` is one of them. What scores 0
 * is hidden.
 */
export function createCmdkFilter(sources: readonly string[]): CmdkFilter {
  return (value, search, keywords = []) => {
    const entity = parseEntityValue(value)
    const place = sources.indexOf(entity?.source ?? "commands")
    const score = entity ? scoreEntity(entity) : scoreCommand(value, search, keywords)
    return place < 0 || score === 0 ? 0 : (sources.length - place - 1 + score) * BAND_WIDTH
  }
}

/** They come in their order already: equal scores keep it. */
const scoreEntity = ({ kind }: { readonly kind: "result" | "footer" }): number =>
  kind === "result" ? 0.75 : 0.25

/** 1 for its whole name or its keys, 0 for what it is not called. */
export function scoreCommand(name: string, search: string, keywords: readonly string[]): number {
  const { names, shortcuts } = splitKeywords(keywords)
  const isTyped = shortcuts.some(({ binding, platform }) =>
    sivoKeyComboMatchesQuery(binding, search, platform)
  )
  return isTyped ? 1 : scoreSivoCommand(name, search, names)
}
