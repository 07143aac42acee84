/*
 * Lays changes of one thing's shares over the cached list before they are saved, and turns that
 * list into `ShareData`. Each change reaches one mutation as a pair of `save` and `expect`; the
 * scope queues the saves, while `onMutate` runs at once. Mutations that are pending together share
 * one `Changing` object: a success moves its `taken` forward, and a failure rebuilds the cache
 * from it. When the last has settled, the shares are read again.
 */
import type { Share, ShareChange } from "#shared/service/shares.ts"
import { useMutation, type MutationState, type QueryKey } from "@tanstack/react-query"
import { useAuthenticatedSession } from "../../account/index.ts"
import { toast } from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { queryClient } from "../../query/index.ts"
import type { ShareData, ShareRelation, ShareSubject } from "../discovery/ShareData.ts"
import { partitionShares, SHARE_TO_PRIMITIVE } from "./partitionShares.ts"

export interface SharesChange {
  readonly add: ShareChange[]
  readonly remove: ShareChange[]
}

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
  readonly changeShares: (change: SharesChange) => Promise<unknown>
  readonly setWorkspaceRelation: (relation: ShareRelation | null) => Promise<unknown>
  /** Reads again what depends on it. */
  readonly onSettled: () => Promise<unknown>
}

/**
 * `expect` must be pure and foretell what `save` brings about. It runs on the shown list, on
 * `taken` after a success, and again whenever another change is refused.
 */
interface Change {
  readonly save: () => Promise<unknown>
  readonly expect: (shares: readonly Share[]) => readonly Share[]
}

/** One thing, for as long as any change of its shares is on its way. */
interface Changing {
  /** What the service has taken last. */
  taken: readonly Share[] | undefined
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
  const mutationKey = ["shares", ...queryKey]
  const { mutateAsync } = useMutation(
    {
      mutationKey,
      scope: { id: JSON.stringify(mutationKey) },
      mutationFn: ({ save }: Change) => save(),
      onMutate({ expect }): Changing {
        // A read already under way could otherwise end later and write the old list over the
        // change.
        void queryClient.cancelQueries({ queryKey })
        const shown = queryClient.getQueryData<Share[]>(queryKey)
        queryClient.setQueryData(queryKey, shown && expect(shown))
        // This mutation is pending already but has no context yet, so only earlier ones are found.
        // Without any, the list as it stood before this change becomes `taken`.
        const [changing = { taken: shown }] = findPending(mutationKey).flatMap(
          ({ context }) => context ?? []
        )
        return changing
      },
      onSuccess(_answer, { expect }, changing) {
        changing.taken = changing.taken && expect(changing.taken)
      },
      onError(_error, refused, changing) {
        // The refused change is itself still pending and is left out by identity. Say the list is
        // A, and adding B and then C are on their way: if B is refused, `taken` is still A and
        // only C is replayed, which gives A, C.
        const others = findPending(mutationKey).flatMap(({ variables }) =>
          variables && variables !== refused ? variables : []
        )
        queryClient.setQueryData(
          queryKey,
          others.reduce((shares, { expect }) => shares && expect(shares), changing?.taken)
        )
      },
      // The mutation that is settling still counts as pending here, so a count of 1 means that no
      // other is left.
      onSettled() {
        // What the service says meanwhile would take back the changes that are still on their way.
        if (queryClient.isMutating({ mutationKey }) > 1) return
        // Nobody waits for it: where a change has failed, reading may take long to fail as well.
        void queryClient.invalidateQueries({ queryKey })
        void onSettled()
      }
    },
    queryClient
  )
  const send = (change: SharesChange): Promise<unknown> =>
    mutateAsync({
      save: () => changeShares(change),
      // Removal goes by subject alone, whatever the relation. Changing somebody's relation
      // therefore drops the old entry and puts the new one at the end.
      expect: (shares) => [
        ...shares.filter(
          ({ subject }) => !change.remove.some((one) => isSame(one.subject, subject))
        ),
        ...change.add
      ]
    })
  const orSayThatItFailed = (saved: Promise<unknown>): void =>
    void saved.catch(() => toast.error(t("change_failed")))

  const { principals, workspaceRelation } = partitionShares(data ?? [])
  const owner = ownerId === undefined ? [] : [toOwnerShare(ownerId)]
  return {
    principalShares: data && [...owner, ...principals],
    ...(isError && !data && { reload: () => void refetch() }),
    currentUserUuid: user.id,
    workspaceRelation,
    availableWorkspaceRelations: availableRelations,
    updateWorkspaceSharing(relation) {
      if (data && relation === workspaceRelation) return
      const subject = { workspace: workspace.id }
      // Without a relation `given` stays empty, so the workspace's share is dropped and nothing
      // takes its place.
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
    changeRelation(subject, oldRelation, newRelation) {
      const remove = oldRelation ? [toShareChange(subject, oldRelation)] : []
      orSayThatItFailed(send({ add: [toShareChange(subject, newRelation)], remove }))
    },
    removeShare(subject) {
      const { relation = "reader" } = subject
      orSayThatItFailed(send({ add: [], remove: [toShareChange(subject, relation)] }))
    },
    // Hands the failure on to its caller instead of showing the toast itself.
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

const isSame = (a: Share["subject"], b: Share["subject"]): boolean =>
  JSON.stringify(a) === JSON.stringify(b)

/**
 * The key matches by its beginning, so the cast holds only while no other kind of mutation uses a
 * key that starts with this one.
 */
const findPending = (mutationKey: QueryKey) =>
  queryClient
    .getMutationCache()
    .findAll({ mutationKey, status: "pending" })
    .map(({ state }) => state as MutationState<unknown, Error, Change, Changing>)
