import type { CodeSession } from "#shared/service/code/sessions.ts"
import { listSomeNames, useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { getSessionTitle, useSessionTitleFallbacks } from "../rows/sessionTitles.ts"

export interface StartedSessionsFateProps {
  readonly going: readonly CodeSession[]
  readonly staying: readonly CodeSession[]
}

/** Says in a question which of the sessions that came of one go with it, and which stay. */
export function StartedSessionsFate({ going, staying }: StartedSessionsFateProps) {
  const t = useTranslations("Code.session.started")
  const locale = useLocale()
  const fallbacks = useSessionTitleFallbacks()
  const list = (sessions: readonly CodeSession[]) => ({
    count: sessions.length,
    titles: listSomeNames(
      sessions.map((session) => t("quoted", { title: getSessionTitle(session, fallbacks) })),
      locale,
      (count) => t("more", { count })
    )
  })
  // Lines of the same paragraph: a question is described by one.
  return (
    <>
      {going.length > 0 && (
        <span className="mt-2 block wrap-anywhere">{t("go_along", list(going))}</span>
      )}
      {staying.length > 0 && (
        <span className="mt-2 block wrap-anywhere">{t("stay", list(staying))}</span>
      )}
    </>
  )
}
