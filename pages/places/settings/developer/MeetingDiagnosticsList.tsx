/*
 * Lists recent meetings, each with its title, its start and a button that saves its diagnostics.
 * The meetings come from one query; the saving itself is done by the hook from the
 * meeting-diagnostics part, which receives just the id and the title shown.
 */
import { useQuery } from "@tanstack/react-query"
import {
  LoadFailure,
  SivoButton,
  SivoLoaderCentered,
  SivoTypographyH3,
  SivoTypographyP
} from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { useSaveMeetingDiagnostics } from "../../../parts/meeting-diagnostics/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"

/**
 * Taken from the front of the answer, in the order the service gives: of 12 meetings the last two
 * are left out.
 */
const SHOWN_MEETINGS = 10

/** The latest meetings, each with what is known here of its recording. */
export function MeetingDiagnosticsList() {
  const t = useTranslations("MeetingDiagnostics")
  const format = useFormatter()
  const save = useSaveMeetingDiagnostics()
  // The client is passed in, so the query uses this one whatever client the surrounding React tree
  // provides.
  const { data, isError, refetch } = useQuery(
    procedureUtils.meetingNotes.listMeetings.queryOptions({}),
    queryClient
  )
  // Loader and failure appear only while there is no data. When a later refetch fails, the earlier
  // list stays in place instead of giving way to the error.
  return (
    <>
      <SivoTypographyH3 size="sm" weight="medium">
        {t("title")}
      </SivoTypographyH3>
      <SivoTypographyP size="sm" variant="muted" className="pb-3">
        {t("description")}
      </SivoTypographyP>
      {!data && !isError && <SivoLoaderCentered />}
      {!data && isError && <LoadFailure text={t("load_failed")} onRetry={() => void refetch()} />}
      {data?.items.length === 0 && <SivoTypographyP size="sm">{t("empty")}</SivoTypographyP>}
      <ul className="pb-6">
        {data?.items.slice(0, SHOWN_MEETINGS).map((meeting) => {
          const { id, userTitle, calendarEventTitle, generatedTitle, startedAt } = meeting
          // Uses || so that an empty title is passed over as well as a missing one: with userTitle
          // "" and calendarEventTitle "Standup" the row reads "Standup".
          const title = userTitle || calendarEventTitle || generatedTitle || t("untitled")
          return (
            <li
              key={id}
              className="flex items-center gap-3 border-b border-default py-1 text-ui-sm"
            >
              <bdi className="min-w-0 grow truncate">{title}</bdi>
              <span className="shrink-0 text-muted">
                {startedAt &&
                  format.dateTime(startedAt, { dateStyle: "medium", timeStyle: "short" })}
              </span>
              <SivoButton
                variant="ghost"
                size="sm"
                aria-label={t("save_of", { title })}
                onClick={() => void save?.({ id, title })}
              >
                {t("save")}
              </SivoButton>
            </li>
          )
        })}
      </ul>
    </>
  )
}
