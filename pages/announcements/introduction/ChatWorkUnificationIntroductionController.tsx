/*
 * Decides whether the introduction dialog is open. The outer component lets the inner one mount
 * only with a session and after the migration, so the metadata query does not run for others. The
 * inner one asks `getActiveModal` about this single modal, and closing it both hides it locally
 * and tells the service.
 */
import { PRODUCT_TYPES } from "#shared/chat/kinds.ts"
import type { UserSession } from "#shared/service/session.ts"
import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query"
import { useState } from "react"
import { useAppSettings } from "../../account/index.ts"
import { useAppNavigationSelector } from "../../navigation/index.ts"
import { useIsChatWorkMigrated } from "../../product-surfaces/index.ts"
import { procedureUtils } from "../../query/index.ts"
import { getActiveModal } from "../selection/getActiveModal.ts"
import { IntroductionDialog } from "./IntroductionDialog.tsx"

/** Shows the introduction of the merged product to those who have not seen it. Stands on the work surface. */
export function ChatWorkUnificationIntroductionController({
  session
}: {
  readonly session: UserSession | null
}) {
  const isMigrated = useIsChatWorkMigrated()
  return session && isMigrated && <Introduction session={session} />
}

function Introduction({ session }: { readonly session: UserSession }) {
  const queryClient = useQueryClient()
  // With an infinite `staleTime` the metadata does not age into a refetch. It is undefined until
  // the first answer and goes to `getActiveModal` like that.
  const { data: metadata } = useQuery(
    procedureUtils.userMetadata.get.queryOptions(undefined, { staleTime: Infinity })
  )
  // Two of the arguments are hook calls, so this call must stay unconditional.
  const active = getActiveModal({
    modalIds: ["chatWorkUnification"],
    metadata,
    featureFlags: session.organization.featureFlags,
    settings: useAppSettings(),
    chatWorkUnificationMigrated: true,
    productType: PRODUCT_TYPES.WORK,
    pathname: useAppNavigationSelector(({ pathname }) => pathname)
  })
  const { mutate: markShown } = useMutation(
    procedureUtils.userMetadata.markShown.mutationOptions({
      // The answer replaces the cached metadata, which would otherwise keep its old value.
      onSuccess: (marked) =>
        queryClient.setQueryData(procedureUtils.userMetadata.get.queryKey(), marked)
    })
  )
  // Also when the service could not note it: once in a page's life is enough.
  const [isClosed, setIsClosed] = useState(false)
  const close = () => {
    setIsClosed(true)
    // Without an active modal there is no domain or property to mark.
    if (active) markShown({ domain: active.domain, property: active.config.property })
  }
  return <IntroductionDialog isOpen={active !== null && !isClosed} onClose={close} />
}
