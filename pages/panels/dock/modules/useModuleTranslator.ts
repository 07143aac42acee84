/*
 * Makes translators for modules out of the English texts that a module brings and the app's
 * catalogue. joinSections lays both into one flat map, which use-intl then reads in the current
 * locale. The returned function changes only with the locale or catalogue, so memos may depend on
 * it.
 */
import { useCallback } from "react"
import { createTranslator } from "use-intl/core"
import { isolateNames } from "#shared/i18n/isolateNames.ts"
import type { Messages } from "#shared/i18n/messages.ts"
import { useLocale, useMessages } from "../../../base/i18n/index.ts"
import type { ModuleRenderer, ModuleTexts, ModuleTranslator } from "./ModuleRenderer.ts"

/** Gives what says a module's texts in the app's language, and in English what that one lacks. */
export function useModuleTranslator(): (
  renderer: Pick<ModuleRenderer, "texts">
) => ModuleTranslator {
  const locale = useLocale()
  const catalogue: Messages = useMessages()
  return useCallback(
    ({ texts }) =>
      isolateNames(createTranslator({ locale, messages: joinSections(texts, catalogue) }), locale),
    [locale, catalogue]
  )
}

function joinSections(texts: ModuleTexts, catalogue: Messages): Readonly<Record<string, string>> {
  const joined = {}
  for (const [name, english] of Object.entries(texts)) {
    // The catalogue comes last and wins: { save, undo } in English with only save translated keeps
    // the English undo. Object.assign skips a section that the catalogue lacks.
    Object.assign(joined, english, catalogue[name])
  }
  return joined
}
