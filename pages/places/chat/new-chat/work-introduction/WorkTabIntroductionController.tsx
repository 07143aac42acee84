/*
 * Decides when the introduction of work opens and what its answers do. It opens when the
 * announcement is due and a query for one work chat has come back empty. That query waits until
 * the announcement is due. Closing marks the announcement as seen. Choosing work also tracks the
 * choice and moves to the address that useOnboardingPrompt reads.
 */
import { useQuery } from "@tanstack/react-query"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { PRODUCT_TYPES } from "#shared/records/chat/kinds.ts"
import { track } from "../../../../base/telemetry/index.ts"
import { useIsAnnouncementDue } from "../../../../parts/announcements/index.ts"
import { useAuthenticatedSession } from "../../../../service/account/index.ts"
import {
  getProductChatRoute,
  useAppNavigationActions
} from "../../../../service/navigation/index.ts"
import { useIsChatWorkMigrated } from "../../../../service/product-surfaces/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { markOskaWorkTabIntroductionSeen } from "./markOskaWorkTabIntroductionSeen.ts"
import {
  WORK_ONBOARDING_PROMPT_SUGGESTION_SEARCH_PARAM_VALUE,
  WORK_PROMPT_SUGGESTION_SEARCH_PARAM
} from "./workOnboarding.ts"
import { WorkTabIntroduction } from "./WorkTabIntroduction.tsx"

/** On the page of a new chat: introduces the work tab, once, to those who have never worked there. */
export function WorkTabIntroductionController() {
  const { session } = useAuthenticatedSession()
  const isMigrated = useIsChatWorkMigrated()
  // Until the migration state is known, the chat counts as migrated.
  const isDue = useIsAnnouncementDue("workTab", {
    session,
    productType: PRODUCT_TYPES.CHAT,
    isMigrated: isMigrated ?? true
  })
  // One chat is enough to tell none from some. While the answer is missing, the length is
  // undefined and not 0, so the dialog stays closed.
  const { data: workChats } = useQuery(
    procedureUtils.chat.last.queryOptions(
      { productType: PRODUCT_TYPES.WORK, limit: 1 },
      { enabled: isDue, staleTime: Infinity }
    ),
    queryClient
  )
  const { push } = useAppNavigationActions()
  const showHow = (): void => {
    track(TrackingEventName.OSKA_WORK_TAB_INTRODUCTION_SHOW_ME_HOW, {})
    markOskaWorkTabIntroductionSeen()
    const search = new URLSearchParams({
      [WORK_PROMPT_SUGGESTION_SEARCH_PARAM]: WORK_ONBOARDING_PROMPT_SUGGESTION_SEARCH_PARAM_VALUE
    })
    // Gives /work?suggestion=onboarding when the route of work is /work.
    push(`${getProductChatRoute(PRODUCT_TYPES.WORK)}?${search.toString()}`)
  }
  return (
    <WorkTabIntroduction
      isOpen={isDue && workChats?.items.length === 0}
      onClose={markOskaWorkTabIntroductionSeen}
      onChooseWork={showHow}
    />
  )
}
