/*
 * Remembers in local storage which session trees are folded. Only folded ids are stored, so a tree
 * nobody has touched is open, and opening one removes its id. Every change goes through one write
 * function, which sends an event after storing; the hook listens for it and reads the storage
 * again. A second hook watches successful mutations and clears the ids of sessions that were
 * deleted or archived.
 */
import type { Mutation, MutationCache } from "@tanstack/react-query"
import { useEffect, useSyncExternalStore } from "react"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { subscribeToStoredItem } from "../../../base/stored/index.ts"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import {
  addToStoredStringSet,
  readStoredStringSet,
  removeFromStoredStringSet
} from "../../projects/index.ts"
import { useHasCodeFeature } from "../useHasCodeFeature.ts"

export const FOLDED_SESSION_TREE_IDS_STORAGE_KEY = "code-folded-session-trees"
/**
 * The browser's own storage event does not reach the window that did the writing, so this one
 * tells the components there.
 */
export const SESSION_TREE_OPEN_STATE_EVENT = "oska:code-session-trees"

type PageStorage = Pick<Storage, "getItem" | "setItem" | "removeItem">

/** A tree is open until somebody folds it. */
const isSessionTreeOpen = (storage: Pick<Storage, "getItem">, sessionId: string): boolean =>
  !readStoredStringSet(storage, FOLDED_SESSION_TREE_IDS_STORAGE_KEY).includes(sessionId)

/** False when it could not be kept. */
export function writeStoredSessionTreeOpenState(
  storage: PageStorage | null | undefined,
  sessionId: string,
  isOpen: boolean
): boolean {
  if (!storage) return false
  // Already as wanted, which counts as kept. No write and no event follow.
  if (isSessionTreeOpen(storage, sessionId) === isOpen) return true
  const write = isOpen ? removeFromStoredStringSet : addToStoredStringSet
  const isKept = write(storage, FOLDED_SESSION_TREE_IDS_STORAGE_KEY, sessionId)
  // Sent after the write, because listeners answer it by reading the storage.
  if (isKept) window.dispatchEvent(new Event(SESSION_TREE_OPEN_STATE_EVENT))
  return isKept
}

const subscribeToStoredSessionTreeOpenState = (onStoreChange: () => void): (() => void) =>
  subscribeToStoredItem(
    { key: FOLDED_SESSION_TREE_IDS_STORAGE_KEY, event: SESSION_TREE_OPEN_STATE_EVENT },
    onStoreChange
  )

/** Whether the sessions show that came of this one, and how to change that. */
export function useSessionTreeFold(sessionId: string) {
  // The snapshot is a boolean, so React can compare it by value and renders again only when this
  // tree changes, not when another one does.
  const isOpen = useSyncExternalStore(subscribeToStoredSessionTreeOpenState, () =>
    isSessionTreeOpen(localStorage, sessionId)
  )
  // If the write fails, no event is sent and isOpen stays as it was.
  const onOpenChange = (isOpen: boolean): void =>
    void writeStoredSessionTreeOpenState(localStorage, sessionId, isOpen)
  return { isOpen, onOpenChange }
}

/** Sessions that nobody has in a list any more, once the mutation has succeeded. */
export function sessionIdsEndedBy(
  { options, state }: Pick<Mutation, "options"> & { readonly state: { variables?: unknown } },
  data: unknown
): readonly string[] {
  const { variables } = state
  if (!isRecord(variables) || typeof variables["id"] !== "string") return []
  const { id } = variables
  // As text, two keys can be compared by content; as arrays they would differ even when equal. A
  // mutation without a key matches neither name.
  const name = String(options.mutationKey)
  if (name === String(codeTrpcKeys.sessions.delete.mutationKey())) return [id]
  const isArchived =
    name === String(codeTrpcKeys.sessions.setArchived.mutationKey()) &&
    variables["archived"] === true
  if (!isArchived) return []
  // The answer is checked step by step, since its type is unknown here. If its shape is another
  // one, the session itself is still named. For id a and archived ["b", 1] the result is ["a",
  // "b"].
  const started = isRecord(data) ? data["startedSessions"] : undefined
  const archived: unknown = isRecord(started) ? started["archived"] : undefined
  const others: readonly unknown[] = Array.isArray(archived) ? archived : []
  return [id, ...others.filter((other) => typeof other === "string")]
}

/** Forgets how trees were folded whose session is gone. Gives the function that ends it. */
function forgetEndedSessionTrees(mutations: MutationCache): () => void {
  return mutations.subscribe((event) => {
    if (event.type !== "updated" || event.action.type !== "success") return
    for (const id of sessionIdsEndedBy(event.mutation, event.action.data)) {
      // Setting a tree open removes its id, so the stored set does not fill up with sessions that
      // are gone. For one that was never folded, nothing is written.
      writeStoredSessionTreeOpenState(localStorage, id, true)
    }
  })
}

/** For the page that shows such trees. */
export function useSessionTreeFoldResets(): void {
  const hasTree = useHasCodeFeature("started-session-tree")
  // The effect hands back the unsubscribe function, so listening stops when the page goes or the
  // feature is turned off.
  useEffect(
    () => (hasTree ? forgetEndedSessionTrees(queryClient.getMutationCache()) : undefined),
    [hasTree]
  )
}
