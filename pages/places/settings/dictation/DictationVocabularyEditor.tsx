/*
 * Lets people edit their dictation words, which a suspending query reads from the service and
 * which are saved as a whole list. The check of a new word and the save use the same
 * normalization, so the field doesn't accept a word that the save would then drop.
 */
import { useSuspenseQuery } from "@tanstack/react-query"
import { SivoEditableTextList } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { apiWithoutReact, procedureUtils } from "../../../service/query/index.ts"
import { useSaveSetting } from "../rows/useSaveSetting.ts"
import { normalizeDictationVocabulary } from "./normalizeDictationVocabulary.ts"

const { getDictationVocabulary } = procedureUtils.user

/** Words that dictation would not know otherwise. */
export function DictationVocabularyEditor() {
  const t = useTranslations("Personalization.dictation")
  const { data: words } = useSuspenseQuery(getDictationVocabulary.queryOptions())
  const save = useSaveSetting<string[], string[]>({
    queryKey: getDictationVocabulary.queryKey(),
    save: (next) => apiWithoutReact.user.setDictationVocabulary.mutate(next),
    apply: (_, next) => next
  })
  // A word is accepted if the normalized list is longer with it than the others are without it.
  // With "Rotor" as the only other word, "rotor" leaves the length at 1 and is refused. So are a
  // blank word, one that is too long, and one more when the list is full.
  return (
    <SivoEditableTextList
      aria-label={t("vocabulary")}
      addLabel={t("add")}
      refusal={t("refused")}
      items={words}
      accepts={(word, others) =>
        normalizeDictationVocabulary([...others, word]).length > others.length
      }
      onChange={(next) => save(normalizeDictationVocabulary(next))}
    />
  )
}
