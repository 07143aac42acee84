/*
 * Turns a library's share list into what the sharing dialog needs, and the dialog's actions into
 * requests. Each change goes through one mutation that carries both its request and its expected
 * effect on the cached list, so the dialog can show the result before the service answers. Once a
 * change settles, the library's reads are refreshed. Grants, also those that only change a level,
 * first pass the share warning; revoking does not ask.
 */
import { useMutation, useQuery } from "@tanstack/react-query"
import type { LibrarySharing } from "#shared/service/library.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { ShareData, ShareRelation, ShareSubject } from "../../../parts/sharing/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import {
  apiWithoutReact,
  procedureUtils,
  queryClient,
  showChangesAtOnce
} from "../../../service/query/index.ts"
import { refreshLibrary } from "../reads.ts"
import {
  BROAD_SHARE_TYPES,
  getBroadRelation,
  isSamePrincipal,
  mapSharingToEntry,
  SUBJECT_TYPE_TO_SHARE_TYPE,
  toLibraryLevel,
  withGranted
} from "./libraryShares.ts"
import { useConfirmLibraryShare } from "./useConfirmLibraryShare.ts"

type Subject = Pick<ShareSubject, "type" | "id">
type Principal = Pick<LibrarySharing, "share_with_type" | "share_with_uuid">

/**
 * One change in two forms: send makes the request, expect works out the new list from the cached
 * one. Both must mean the same, or the list shown would jump when the refreshed one arrives.
 */
interface Change {
  readonly send: () => Promise<unknown>
  readonly expect: (sharings: readonly LibrarySharing[]) => readonly LibrarySharing[]
}

const relations: readonly ShareRelation[] = ["reader", "editor"]

/** How a library is shared, and what changes that. Changes show at once, and go when they are refused. */
export function useLibraryShareData(libraryId: string): ShareData {
  const t = useTranslations("Shared.share_discovery")
  const { user, workspace } = useAuthenticatedSession().session
  const confirmShare = useConfirmLibraryShare()
  const read = procedureUtils.library.shareData.queryOptions({ libraryId })
  const { data, isError, refetch } = useQuery(read, queryClient)
  const { mutateAsync } = useMutation(
    {
      ...showChangesAtOnce<readonly LibrarySharing[], Change>({
        mutationKey: ["library", "share", libraryId],
        queryKey: read.queryKey,
        apply: (sharings, { expect }) => expect(sharings),
        onSettled: () => refreshLibrary(libraryId)
      }),
      mutationFn: ({ send }: Change) => send()
    },
    queryClient
  )

  const grant = (principal: Principal, relation: ShareRelation): Promise<unknown> => {
    const level = toLibraryLevel(relation)
    // The entry as the list should show it until the refresh brings the service's own. The
    // relation is already turned into a role here: "reader" becomes "Viewer".
    const sharing = {
      ...principal,
      library_id: libraryId,
      user_id: null,
      org_id: workspace.id,
      role: level
    }
    return mutateAsync({
      send: () =>
        apiWithoutReact.library.grantAccess.mutate({ ...toRequest(libraryId, principal), level }),
      expect: (sharings) => withGranted(sharings, sharing)
    })
  }
  const revoke = (principal: Principal): Promise<unknown> =>
    mutateAsync({
      send: () => apiWithoutReact.library.removeAccess.mutate(toRequest(libraryId, principal)),
      expect: (sharings) => sharings.filter((sharing) => !isSamePrincipal(sharing, principal))
    })
  // For actions that give the dialog no promise: the catch shows a toast and keeps the rejection
  // from going unhandled.
  const orSayThatItFailed = (change: Promise<unknown>): void =>
    void change.catch(() => toast.error(t("change_failed")))
  // A declined warning ends quietly: nothing is sent, nothing is shown as changed, and no toast
  // appears.
  const grantAfterAsking = async (principal: Principal, relation: ShareRelation): Promise<void> => {
    if (await confirmShare()) await grant(principal, relation)
  }

  // The shares stay undefined until there is data, and entries that map to null are dropped from
  // them. Reloading is offered only when the read failed with nothing cached to show.
  return {
    principalShares: data?.flatMap((sharing) => mapSharingToEntry(sharing) ?? []),
    ...(isError && !data && { reload: () => void refetch() }),
    currentUserUuid: user.id,
    workspaceRelation: getBroadRelation(data ?? []),
    availableWorkspaceRelations: relations,
    updateWorkspaceSharing(relation) {
      if (relation) {
        const everybody = { share_with_type: "Workspace", share_with_uuid: workspace.id }
        orSayThatItFailed(grantAfterAsking(everybody, relation))
        return
      }
      // No relation means that broad sharing ends. Workspace and organization shares can both be
      // present, so each is revoked by its own request and reports its own failure.
      for (const sharing of data ?? []) {
        if (BROAD_SHARE_TYPES.has(sharing.share_with_type)) orSayThatItFailed(revoke(sharing))
      }
    },
    availableRelations: relations,
    changeRelation: (subject, _oldRelation, newRelation) =>
      orSayThatItFailed(grantAfterAsking(toPrincipal(subject), newRelation)),
    removeShare: (subject) => orSayThatItFailed(revoke(toPrincipal(subject))),
    async addPrincipals(principals, relation) {
      // Rejects instead of returning, so the caller can tell a declined warning from a finished
      // grant. Failed grants also reach the caller here, without a toast.
      if (!(await confirmShare())) throw new DOMException("Not confirmed", "AbortError")
      // One question covers all principals. The first failure rejects the whole, but grants
      // already sent are not called back.
      await Promise.all(
        principals.map(({ kind: type, id }) => grant(toPrincipal({ type, id }), relation))
      )
    }
  }
}

const toPrincipal = ({ type, id }: Subject): Principal => ({
  share_with_type: SUBJECT_TYPE_TO_SHARE_TYPE[type],
  share_with_uuid: id
})

/**
 * The request names a user in userId and any other kind in shareWithUuid, with null in the other
 * field. A group "g1" gives userId null and shareWithUuid "g1".
 */
function toRequest(
  libraryId: string,
  { share_with_type: shareWithType, share_with_uuid: id }: Principal
) {
  const isUser = shareWithType === "User"
  return { libraryId, shareWithType, userId: isUser ? id : null, shareWithUuid: isUser ? null : id }
}
