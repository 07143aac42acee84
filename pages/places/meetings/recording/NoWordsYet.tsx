import { useTranslations } from "../../../base/i18n/index.ts"

interface NoWordsYetProps {
  /** Nobody writes down at the moment what is said, or was. */
  readonly isCutOff: boolean
}

/** In the place of words that are still to come. */
export function NoWordsYet({ isCutOff }: NoWordsYetProps) {
  const t = useTranslations("Meetings.recording")
  return (
    <p className="text-ui-sm text-muted">{t(isCutOff ? "words_come_later" : "no_words_yet")}</p>
  )
}
