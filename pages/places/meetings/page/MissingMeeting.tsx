/*
 * Tells a meeting that is nowhere to be found from one that lives in another context, by asking
 * the service for its place, and offers the switch in the second case.
 */
import { useQuery } from "@tanstack/react-query"
import { IconMicrophone, SivoLoaderCentered } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import {
  AccessErrorPage,
  SurfaceRouteNotFound,
  SwitchContextRecovery
} from "../../../service/routes/index.ts"

/** The service knows no such meeting here. It may be in another organization of the user's. */
export function MissingMeeting({ meetingId }: { readonly meetingId: string }) {
  const t = useTranslations("Meetings.meeting_detailed_view")
  const { data: place, isPending } = useQuery(
    procedureUtils.meetingNotes.privateContext.queryOptions({ id: meetingId }),
    queryClient
  )
  if (isPending) return <SivoLoaderCentered />
  // A failed question ends here too, as it leaves no place behind, just like an answer of null.
  if (!place) return <SurfaceRouteNotFound />
  return (
    <AccessErrorPage
      code="404"
      message={t("wrong_context")}
      recovery={<SwitchContextRecovery {...place} />}
      logo={<IconMicrophone size={50} />}
    />
  )
}
