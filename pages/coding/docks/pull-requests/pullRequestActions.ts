/*
 * Sends changes to a session's artifacts and subscriptions, and tells how those calls stand. Both
 * mutations cancel running reads and write the expected result into the query cache. An answer
 * from the service then replaces the guess, while a failure takes it back and marks the list for a
 * new read. The hooks are given the same queryClient explicitly, so usePullRequestCalls finds
 * calls in its mutation cache whichever component has started them.
 */
import { useMutation, useMutationState } from "@tanstack/react-query"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { SessionArtifact, Subscription } from "#shared/service/code/sideWork.ts"
import { codeTrpcKeys, useCodeQuery, useCodeTRPC } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { getBadRequestMessage } from "../../failures/index.ts"
import { setEntry, setSessionArtifactsData } from "../../session-records/index.ts"
import {
  applyAction,
  isAutoMergeOf,
  newSubscription,
  revertAction,
  withSet,
  withSubscription,
  type ArtifactAction,
  type ArtifactUndo,
  type SubscriptionChange
} from "./artifactChanges.ts"
import {
  findSubscription,
  type RefusedAutoMerge,
  type SessionSubscriptions
} from "./automations.ts"

/**
 * These variables stay with the call in the mutation cache, where usePullRequestCalls reads them
 * back.
 */
interface ArtifactCall {
  readonly sessionId: string
  readonly artifactId: string
  readonly action: ArtifactAction
}

/**
 * With nothing cached the updater hands back undefined, rather than a list made up from a single
 * change.
 */
const changeArtifacts = (
  sessionId: string,
  change: (artifacts: readonly SessionArtifact[]) => SessionArtifact[]
): void =>
  setSessionArtifactsData(
    queryClient,
    { sessionId },
    (known) => known && { ...known, artifacts: change(known.artifacts) }
  )

/** Shows at once what the provider is asked for, and takes it back when that says no. */
export function useRunArtifactAction() {
  const { sessions } = useCodeTRPC()
  // The last type parameter is what onMutate returns and onError gets back. The options from tRPC
  // are spread first, so that the settings and handlers written here win.
  return useMutation<{ artifact: SessionArtifact }, unknown, ArtifactCall, ArtifactUndo>(
    {
      ...(sessions.runArtifactAction.mutationOptions() as object),
      retry: false,
      async onMutate({ sessionId, artifactId, action }) {
        const queryKey = codeTrpcKeys.sessions.listArtifacts.queryKey({ sessionId })
        // An answer from before would undo it.
        await queryClient.cancelQueries({ queryKey })
        // Has to be read before the change, which may take the row away. When the second of three
        // is dismissed, previousIndex is 1, and revertAction can put the row back in its place.
        const artifacts = queryClient.getQueryData(queryKey)?.artifacts ?? []
        const previousIndex = artifacts.findIndex(({ id }) => id === artifactId)
        changeArtifacts(sessionId, (known) => applyAction(known, artifactId, action))
        // An id that is not in the list gives index -1 and no previous artifact.
        return { previous: artifacts[previousIndex], previousIndex }
      },
      onSuccess({ artifact }, { sessionId, action }) {
        // The row has left the list already, so there is nothing to replace.
        if (action.type === "dismiss") return
        changeArtifacts(sessionId, (known) =>
          known.map((other) => (other.id === artifact.id ? artifact : other))
        )
      },
      // undo is undefined when onMutate itself has failed, and then there is nothing to take back.
      onError(_, { sessionId, action }, undo) {
        if (undo) changeArtifacts(sessionId, (known) => revertAction(known, undo, action))
        // It may have been done, and only the word of it was lost.
        const queryKey = codeTrpcKeys.sessions.listArtifacts.queryKey({ sessionId })
        void queryClient.invalidateQueries({ queryKey })
      }
    },
    queryClient
  )
}

interface SubscriptionCall extends SubscriptionChange {
  readonly sessionId: string
  readonly externalKey: string
}

/**
 * Changes the list inside the cached entry and keeps `available` as it was. Where nothing is
 * cached, it stays that way.
 */
const changeSubscriptions = (
  sessionId: string,
  change: (subscriptions: readonly Subscription[]) => Subscription[]
): void =>
  setEntry(
    queryClient,
    codeTrpcKeys.sessions.listSubscriptions.queryKey({ sessionId }),
    (known: { available: boolean; subscriptions: Subscription[] } | undefined) =>
      known && { ...known, subscriptions: change(known.subscriptions) }
  )

export function useSetSubscription() {
  const { sessions } = useCodeTRPC()
  return useMutation<{ subscription: Subscription }, unknown, SubscriptionCall, Subscription>(
    {
      ...(sessions.setSubscription.mutationOptions() as object),
      retry: false,
      // Taking out both ids leaves in `change` just the fields asked for: a call with enabled:
      // true says nothing about archiveOnMerge.
      async onMutate({ sessionId, externalKey, ...change }) {
        const queryKey = codeTrpcKeys.sessions.listSubscriptions.queryKey({ sessionId })
        await queryClient.cancelQueries({ queryKey })
        const known = queryClient.getQueryData(queryKey)?.subscriptions ?? []
        // Without a subscription so far a blank one stands in as the state before, and that is
        // also what onError puts back.
        const previous = findSubscription(known, externalKey) ?? newSubscription(externalKey)
        changeSubscriptions(sessionId, (all) => withSubscription(all, withSet(previous, change)))
        return previous
      },
      // The answer replaces the whole guessed subscription, including fields that the service has
      // set by itself.
      onSuccess: ({ subscription }, { sessionId }) =>
        changeSubscriptions(sessionId, (all) => withSubscription(all, subscription)),
      onError(_, { sessionId }, previous) {
        if (previous) changeSubscriptions(sessionId, (all) => withSubscription(all, previous))
        // That may also have taken back another change, which did get through.
        const queryKey = codeTrpcKeys.sessions.listSubscriptions.queryKey({ sessionId })
        void queryClient.invalidateQueries({ queryKey })
      }
    },
    queryClient
  )
}

/**
 * One array for all renders, so that the default does not look like a change to whoever compares
 * by identity.
 */
const noSubscriptions: readonly Subscription[] = []

export function useSessionSubscriptions(
  sessionId: string,
  isEnabled: boolean
): SessionSubscriptions {
  const { status, data } = useCodeQuery(
    ({ sessions }) => sessions.listSubscriptions.queryOptions({ sessionId }),
    { isEnabled }
  )
  // Until there is data this reads as not available with an empty list. The status next to it
  // tells waiting from a real no.
  const { available = false, subscriptions = noSubscriptions } = data ?? {}
  return { status, available, subscriptions }
}

/** What is on its way to the provider, and what it has refused. */
export function usePullRequestCalls() {
  const { runArtifactAction, setSubscription } = codeTrpcKeys.sessions
  // Takes calls of any status, since a refusal is found among those that have failed.
  const actions = useMutationState(
    { filters: { mutationKey: runArtifactAction.mutationKey() }, select: ({ state }) => state },
    queryClient
  )
  // Several changes can be on their way at once, so this is a list rather than one flag.
  const changes = useMutationState(
    {
      filters: { mutationKey: setSubscription.mutationKey(), status: "pending" },
      select: ({ state }) => state.variables
    },
    queryClient
  )
  return {
    isAutoMergePending: ({ id }: SessionArtifact): boolean =>
      actions.some(({ status, variables }) => status === "pending" && isAutoMergeOf(id, variables)),
    getAutoMergeRefusal({ id }: SessionArtifact): RefusedAutoMerge | null {
      // The latest try alone counts. After a failure followed by a new pending try this gives
      // null, so an old refusal does not stand beside the new attempt.
      const last = actions.findLast(({ variables }) => isAutoMergeOf(id, variables))
      if (last?.status !== "error") return null
      const { action } = last.variables as ArtifactCall
      const enabled = action.type === "setAutoMerge" && action.enabled
      return { enabled, message: getBadRequestMessage(last.error) }
    },
    // Goes by the presence of the field, not its value: a call with enabled: false makes "enabled"
    // pending and leaves "archiveOnMerge" alone.
    isChangePending: ({ externalKey }: SessionArtifact, field: keyof SubscriptionChange): boolean =>
      changes.some(
        (variables) =>
          isRecord(variables) && variables["externalKey"] === externalKey && field in variables
      )
  }
}
