import { hashKey, type MutationState, type QueryKey } from "@tanstack/react-query"
import { queryClient } from "../queryClient.ts"

export interface ChangedValue<Value, Change> {
  /** Of the mutations that change the value, and of no others. */
  readonly mutationKey: QueryKey
  /** Under which the value is read. */
  readonly queryKey: QueryKey
  /** The value as it is once the service has made the change. */
  readonly apply: (value: Value, change: Change) => Value
  /** Tells the user, say. */
  readonly onRefused?: (refused: Change) => void
  /** Nothing is on its way any more: reads again what else depends on the value. */
  readonly onSettled?: () => unknown
}

/** The value, for as long as any change of it is on its way. */
interface Changing<Value> {
  /** As the service has it, as far as the page knows. */
  taken: Value | undefined
}

/**
 * What a mutation needs so that each change shows at once. Changes go out one after the other, and only
 * the one that the service refuses is taken back.
 */
export function showChangesAtOnce<Value, Change>({
  mutationKey,
  queryKey,
  apply,
  onRefused,
  onSettled
}: ChangedValue<Value, Change>) {
  const findPending = () =>
    queryClient
      .getMutationCache()
      .findAll({ mutationKey, status: "pending" })
      .map(({ state }) => state as MutationState<unknown, Error, Change, Changing<Value>>)
  const show = (value: Value | undefined, changes: readonly Change[]): void =>
    void queryClient.setQueryData<Value>(
      queryKey,
      changes.reduce((shown, change) => shown && apply(shown, change), value)
    )
  return {
    mutationKey,
    scope: { id: hashKey(mutationKey) },
    onMutate(change: Change): Changing<Value> {
      // An answer that is on its way tells how things were before.
      void queryClient.cancelQueries({ queryKey })
      const shown = queryClient.getQueryData<Value>(queryKey)
      show(shown, [change])
      const [changing = { taken: shown }] = findPending().flatMap(({ context }) => context ?? [])
      return changing
    },
    onSuccess(_answer: unknown, change: Change, changing: Changing<Value>) {
      changing.taken = changing.taken && apply(changing.taken, change)
    },
    onError(_error: unknown, refused: Change, changing: Changing<Value> | undefined) {
      // The oldest is the refused one.
      const others = findPending().slice(1)
      show(
        changing?.taken,
        others.map(({ variables }) => variables as Change)
      )
      onRefused?.(refused)
    },
    onSettled() {
      // What the service says meanwhile would take back the changes that are still on their way.
      if (queryClient.isMutating({ mutationKey }) > 1) return
      // Nobody waits for it: where a change has failed, reading may take long to fail as well.
      void queryClient.invalidateQueries({ queryKey })
      void onSettled?.()
    }
  }
}
