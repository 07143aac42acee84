/*
 * Joins the choice of announcements to the cached user metadata: a component asks the hook whether
 * one id is due, and the marking function writes the date that turns the answer to no. Both work
 * on the same query cache entry, so a mark reaches mounted components without a refetch.
 */
import { useQuery } from "@tanstack/react-query"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import type { UserSession } from "#shared/service/session.ts"
import type { UserMetadata } from "#shared/service/userMetadata.ts"
import { useAppSettings } from "../../../service/account/index.ts"
import { useAppNavigationSelector } from "../../../service/navigation/index.ts"
import { apiWithoutReact, procedureUtils, queryClient } from "../../../service/query/index.ts"
import { getActiveModal } from "./getActiveModal.ts"
import { MODAL_CONFIGS, type ModalId } from "./modalConfigs.ts"

const { get } = procedureUtils.userMetadata

export interface AnnouncementPlace {
  readonly session: UserSession
  readonly productType: ProductType
  /** Whether the user's chats are merged into work. */
  readonly isMigrated: boolean
}

/** Whether it is the announcement's turn, here and now. */
export function useIsAnnouncementDue(
  id: ModalId,
  { session, productType, isMigrated }: AnnouncementPlace
): boolean {
  // With an infinite staleTime the metadata does not go stale by age; while it loads, data is
  // undefined and the hook answers false.
  const { data: metadata } = useQuery(
    get.queryOptions(undefined, { staleTime: Infinity }),
    queryClient
  )
  const active = getActiveModal({
    modalIds: [id],
    metadata,
    featureFlags: session.organization.featureFlags,
    settings: useAppSettings(),
    chatWorkUnificationMigrated: isMigrated,
    productType,
    pathname: useAppNavigationSelector(({ pathname }) => pathname)
  })
  return active !== null
}

/** The user has seen it. Once in a page's life is enough, also when the service could not note it. */
export async function markAnnouncementSeen(id: ModalId): Promise<void> {
  // Cannot miss, since ModalId is made from this same list.
  const { domain, property } = MODAL_CONFIGS.find((config) => config.id === id)!
  // Written before the request, so the announcement goes at once. If the request fails, this date
  // stays in the cache; without loaded metadata the updater returns undefined and nothing is
  // written.
  queryClient.setQueryData<UserMetadata>(
    get.queryKey(),
    (metadata) =>
      metadata && {
        ...metadata,
        [domain]: { ...metadata[domain], [property]: new Date().toISOString() }
      }
  )
  const marked = await apiWithoutReact.userMetadata.markShown.mutate({ domain, property })
  queryClient.setQueryData(get.queryKey(), marked)
}
