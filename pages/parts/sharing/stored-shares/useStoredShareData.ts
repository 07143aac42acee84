/*
 * Turns the shares that the service stores into the data and actions that the share dialogs work
 * with. Reading goes from the query through partitionShares, with the owner put in front. Each
 * change travels as a pair, the request to send and a function that foretells the new list, so the
 * cached shares can change before the answer comes. Most actions report a failure in a toast,
 * while adding principals leaves it to the caller.
 */
import { useMutation, type QueryKey } from "@tanstack/react-query"
import type { Share, ShareChange, SharesChange } from "#shared/service/shares.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { queryClient, showChangesAtOnce } from "../../../service/query/index.ts"
import type { ShareData, ShareRelation, ShareSubject } from "../discovery/ShareData.ts"
import { partitionShares, SHARE_TO_PRIMITIVE } from "./partitionShares.ts"

/** A thing whose shares the service keeps. */
export interface StoredSharing {
  readonly queryKey: QueryKey
  /** Reads the shares, under that key. */
  readonly query: {
    readonly data: Share[] | undefined
    readonly isError: boolean
    readonly refetch: () => Promise<unknown>
  }
  /** Stands above all others. Undefined while it is unknown. */
  readonly ownerId: string | undefined
  /** What the user can give, the weakest first. */
  readonly availableRelations: readonly ShareRelation[]
  /**
   * Takes additions and removals for people and groups; the workspace has its own call below.
   */
  readonly changeShares: (change: SharesChange) => Promise<unknown>
  readonly setWorkspaceRelation: (relation: ShareRelation | null) => Promise<unknown>
  /** Reads again what depends on it. */
  readonly onSettled: () => Promise<unknown>
}

/**
 * One mutation serves both service calls, because each change brings its own request and its own
 * forecast.
 */
interface Change {
  readonly save: () => Promise<unknown>
  readonly expect: (shares: readonly Share[]) => readonly Share[]
}

/** Shows each change at once, sends one after the other, and takes back what the service refuses. */
export function useStoredShareData({
  queryKey,
  query: { data, isError, refetch },
  ownerId,
  availableRelations,
  changeShares,
  setWorkspaceRelation,
  onSettled
}: StoredSharing): ShareData {
  const t = useTranslations("Shared.share_discovery")
  const { user, workspace } = useAuthenticatedSession().session
  const { mutateAsync } = useMutation(
    {
      ...showChangesAtOnce<readonly Share[], Change>({
        mutationKey: ["shares", ...queryKey],
        queryKey,
        apply: (shares, { expect }) => expect(shares),
        onSettled
      }),
      mutationFn: ({ save }: Change) => save()
    },
    queryClient
  )
  // The forecast drops old shares by subject, whatever their relation, and then appends the new
  // ones. The filter sees only the old list, so someone who is both removed and added stays, with
  // the new relation.
  const send = (change: SharesChange): Promise<unknown> =>
    mutateAsync({
      save: () => changeShares(change),
      expect: (shares) => [
        ...shares.filter(
          ({ subject }) => !change.remove.some((one) => isSame(one.subject, subject))
        ),
        ...change.add
      ]
    })
  // Ends the promise here, for actions that return nothing their caller could wait for.
  const orSayThatItFailed = (saved: Promise<unknown>): void =>
    void saved.catch(() => toast.error(t("change_failed")))

  const { principals, workspaceRelation } = partitionShares(data ?? [])
  // An unknown owner is left out rather than shown as an empty row.
  const owner = ownerId === undefined ? [] : [toOwnerShare(ownerId)]
  return {
    principalShares: data && [...owner, ...principals],
    ...(isError && !data && { reload: () => void refetch() }),
    currentUserUuid: user.id,
    workspaceRelation,
    availableWorkspaceRelations: availableRelations,
    updateWorkspaceSharing(relation) {
      // Before the shares are read, workspaceRelation is null merely for want of data, so only a
      // loaded list can prove that nothing changes.
      if (data && relation === workspaceRelation) return
      const subject = { workspace: workspace.id }
      // Null takes the workspace's access away: nothing is put in place of the shares filtered out
      // below.
      const given = relation ? [{ subject, relation: SHARE_TO_PRIMITIVE[relation] }] : []
      orSayThatItFailed(
        mutateAsync({
          save: () => setWorkspaceRelation(relation),
          expect: (shares) => [
            ...shares.filter(({ subject }) => !("workspace" in subject)),
            ...given
          ]
        })
      )
    },
    availableRelations,
    // Moving the group "crew" from reader to editor removes its "viewer" share and adds an
    // "editor" one in a single request.
    changeRelation(subject, oldRelation, newRelation) {
      const remove = oldRelation ? [toShareChange(subject, oldRelation)] : []
      orSayThatItFailed(send({ add: [toShareChange(subject, newRelation)], remove }))
    },
    // Subjects from partitionShares carry their relation; one without it is removed as a reader.
    removeShare(subject) {
      const { relation = "reader" } = subject
      orSayThatItFailed(send({ add: [], remove: [toShareChange(subject, relation)] }))
    },
    // A rejection reaches the caller, and no toast is shown here.
    async addPrincipals(added, relation) {
      const add = added.map(({ id, kind: type }) => toShareChange({ id, type }, relation))
      await send({ add, remove: [] })
    }
  }
}

const toOwnerShare = (id: string) => ({
  subject: { type: "user" as const, id },
  isOwner: true,
  readOnly: true
})

const toShareChange = ({ type, id }: ShareSubject, relation: ShareRelation): ShareChange => ({
  subject: type === "group" ? { groupId: id } : { userId: id },
  relation: SHARE_TO_PRIMITIVE[relation]
})

/**
 * Subjects are separate objects even when they mean the same person, so their text is compared,
 * including the order of keys.
 */
const isSame = (a: Share["subject"], b: Share["subject"]): boolean =>
  JSON.stringify(a) === JSON.stringify(b)
