import { sivoKeyComboMatchesQuery } from "#shared/desktop/keybindings/index.ts"
import { scoreSivoCommand } from "../../../base/design-system/index.ts"
import { parseEntityValue } from "./entityValues.ts"
import { splitKeywords } from "./shortcutKeywords.ts"
import { BAND_WIDTH, bandTop, type PaletteSource } from "./sources.ts"

export type CmdkFilter = (value: string, search: string, keywords?: readonly string[]) => number

/** Scores the rows of a page that shows these sources. What scores 0 is hidden. */
export function createCmdkFilter(sources: readonly PaletteSource[]): CmdkFilter {
  return (value, search, keywords = []) => {
    const entity = parseEntityValue(value)
    if (!entity) return sources.includes("commands") ? scoreCommand(value, search, keywords) : 0
    if (!sources.includes(entity.source)) return 0
    // They come in their order already: equal scores keep it.
    return bandTop(entity.source) - BAND_WIDTH * (entity.kind === "result" ? 0.25 : 0.75)
  }
}

function scoreCommand(value: string, search: string, keywords: readonly string[]): number {
  const { names, shortcuts } = splitKeywords(keywords)
  const isTyped = shortcuts.some(({ binding, platform }) =>
    sivoKeyComboMatchesQuery(binding, search, platform)
  )
  const score = isTyped ? 1 : scoreSivoCommand(value, search, names)
  return score > 0 ? bandTop("commands") - BAND_WIDTH * (1 - score) : 0
}
