/*
 * Carries key combinations through a command's plain string keywords. A shortcut is written as
 * prefix, platform and JSON, and splitting the keywords later parses it back, apart from the
 * ordinary names.
 */
import {
  SIVO_KEYBINDING_PLATFORMS,
  sivoKeyComboSchema,
  type SivoKeyCombo,
  type SivoPlatform
} from "#shared/desktop/keybindings/index.ts"
import { parseJson } from "#shared/helpers/values/parseJson.ts"

export const SHORTCUT_KEYWORD_PREFIX = "shortcut:"

export interface ShortcutKeyword {
  readonly platform: SivoPlatform
  readonly binding: SivoKeyCombo
}

export const shortcutKeyword = ({ platform, binding }: ShortcutKeyword): string =>
  `${SHORTCUT_KEYWORD_PREFIX}${platform}:${JSON.stringify(binding)}`

export function parseShortcutKeyword(keyword: string): ShortcutKeyword | undefined {
  const text = keyword.slice(SHORTCUT_KEYWORD_PREFIX.length)
  // The JSON can hold colons too, so only the first one ends the platform.
  const end = text.indexOf(":")
  const platform = SIVO_KEYBINDING_PLATFORMS.find((known) => known === text.slice(0, end))
  const binding = sivoKeyComboSchema.safeParse(parseJson(text.slice(end + 1)))
  // An unknown platform or a binding that the schema refuses gives undefined.
  return platform && binding.success ? { platform, binding: binding.data } : undefined
}

/** The other names of a command, and the keys that it can be found by. */
export function splitKeywords(keywords: readonly string[]): {
  readonly names: readonly string[]
  readonly shortcuts: readonly ShortcutKeyword[]
} {
  // A shortcut that can't be parsed is dropped from both lists: it never counts as a name.
  return {
    names: keywords.filter((keyword) => !isShortcut(keyword)),
    shortcuts: keywords.filter(isShortcut).flatMap((keyword) => parseShortcutKeyword(keyword) ?? [])
  }
}

const isShortcut = (keyword: string): boolean => keyword.startsWith(SHORTCUT_KEYWORD_PREFIX)
