/*
 * Decides in two stages whether the introduction opens: first there must be a session whose chats
 * are merged, then the announcement must be due. Closing the dialog marks it as seen.
 */
import { PRODUCT_TYPES } from "#shared/records/chat/kinds.ts"
import type { UserSession } from "#shared/service/session.ts"
import { useIsChatWorkMigrated } from "../../../service/product-surfaces/index.ts"
import { markAnnouncementSeen, useIsAnnouncementDue } from "../selection/announcements.ts"
import { IntroductionDialog } from "./IntroductionDialog.tsx"

/** Shows the introduction of the merged product to those who have not seen it. Stands on the work surface. */
export function ChatWorkUnificationIntroductionController({
  session
}: {
  readonly session: UserSession | null
}) {
  const isMigrated = useIsChatWorkMigrated()
  // The inner component keeps its hook from running until both conditions hold, which is also why
  // it can pass `isMigrated: true` as a fixed value.
  return session && isMigrated && <Introduction session={session} />
}

function Introduction({ session }: { readonly session: UserSession }) {
  const isDue = useIsAnnouncementDue("chatWorkUnification", {
    session,
    productType: PRODUCT_TYPES.WORK,
    isMigrated: true
  })
  return <IntroductionDialog isOpen={isDue} onClose={markSeen} />
}

/**
 * A mark that cannot be saved is dropped silently, so closing never ends in an unhandled
 * rejection.
 */
const markSeen = (): void => void markAnnouncementSeen("chatWorkUnification").catch(() => {})
