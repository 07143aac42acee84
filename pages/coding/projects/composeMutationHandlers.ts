/*
 * Joins two sets of mutation handlers into one, for a hook that has its own and also takes some
 * from its caller. At the start the caller's handler runs before the wrapper's, and what they give
 * is merged into one context that also keeps both originals under a symbol. The later handlers run
 * the wrapper's first and pick each side's original out again. Keys that both sides use are
 * refused with an error, since one would overwrite the other in the merged context.
 */
import type { MutationOptions } from "@tanstack/react-query"
import { isRecord } from "#shared/helpers/values/isRecord.ts"

type Side = "caller" | "wrapper"
type MutationContext = Readonly<Record<PropertyKey, unknown>>

/** Holds what each side's start handler gave. Copies of a composed context don't have it. */
export const COMPOSED_MUTATION_CONTEXT_KEY = Symbol("composed mutation context")

/**
 * The merged keys lie on the object itself, and the untouched originals under the symbol, where a
 * side that gave nothing still has its undefined or null.
 */
type ComposedMutationContext = MutationContext & {
  readonly [COMPOSED_MUTATION_CONTEXT_KEY]: Readonly<Record<Side, unknown>>
}

export type MutationHandlers<Data, Failure, Variables, Context> = Pick<
  MutationOptions<Data, Failure, Variables, Context>,
  "onMutate" | "onSuccess" | "onError" | "onSettled"
>

/**
 * Adds a hook's own handling to that of whoever uses the hook. Each side is given what its own start handler
 * gave. The hook's comes first once there is an answer, so that the caller finds its caches changed.
 */
export function composeMutationHandlers<Data, Failure, Variables, Wrapper, Caller>(
  wrapper: MutationHandlers<Data, Failure, Variables, Wrapper>,
  caller: MutationHandlers<Data, Failure, Variables, Caller>
): MutationHandlers<Data, Failure, Variables, ComposedMutationContext> {
  return {
    async onMutate(variables, context) {
      // Awaited in turn: if the caller's handler throws, the wrapper's doesn't run, and no context
      // is made.
      const callerContext = await caller.onMutate?.(variables, context)
      const wrapperContext = await wrapper.onMutate?.(variables, context)
      return mergeMutationContexts(callerContext, wrapperContext)
    },
    async onSuccess(data, variables, composed, context) {
      // A rejection here keeps the caller's handler from running. The same holds for the other two
      // pairs below.
      await wrapper.onSuccess?.(data, variables, of("wrapper", composed) as Wrapper, context)
      await caller.onSuccess?.(data, variables, of("caller", composed) as Caller, context)
    },
    async onError(error, variables, composed, context) {
      // The cast hides that the context is undefined after a failed start, so an error handler
      // must not count on it. That goes for `onSettled` too.
      await wrapper.onError?.(error, variables, of("wrapper", composed) as Wrapper, context)
      await caller.onError?.(error, variables, of("caller", composed) as Caller, context)
    },
    async onSettled(data, error, variables, composed, context) {
      await wrapper.onSettled?.(data, error, variables, of("wrapper", composed) as Wrapper, context)
      await caller.onSettled?.(data, error, variables, of("caller", composed) as Caller, context)
    }
  }
}

/** Nothing is there when a start handler has failed. */
const of = (side: Side, composed: ComposedMutationContext | undefined): unknown =>
  composed?.[COMPOSED_MUTATION_CONTEXT_KEY][side]

export function mergeMutationContexts(
  callerContext: unknown,
  wrapperContext: unknown
): ComposedMutationContext {
  // Must come before the merge: the later spread would silently replace the caller's value, and
  // the clash could no longer be seen.
  assertNoContextCollision(callerContext, wrapperContext)
  const merged = {
    ...getContextObject(callerContext, "caller"),
    ...getContextObject(wrapperContext, "wrapper")
  }
  // Not enumerable, so that a spread leaves it behind. A composed context can therefore be one
  // side of another composition: its inner symbol neither counts as a clash nor gets into the new
  // merged object.
  return Object.defineProperty(merged, COMPOSED_MUTATION_CONTEXT_KEY, {
    value: { caller: callerContext, wrapper: wrapperContext },
    enumerable: false
  }) as ComposedMutationContext
}

export function assertNoContextCollision(callerContext: unknown, wrapperContext: unknown): void {
  const caller = getContextObject(callerContext, "caller")
  const wrapper = getContextObject(wrapperContext, "wrapper")
  // `Reflect.ownKeys` also finds symbols, which a spread copies as well. If both sides give `{
  // previous }`, the key found is "previous" and the error names it.
  const shared = Reflect.ownKeys(wrapper).find((key) => isIn(wrapper, key) && isIn(caller, key))
  if (shared === undefined) return
  throw new Error(
    `composeMutationHandlers context collision on "${String(shared)}". Rename the caller onMutate context key or the wrapper context key.`
  )
}

/**
 * Own enumerable keys are exactly those that a spread copies, so only these can clash.
 */
const isIn = (context: MutationContext, key: PropertyKey): boolean =>
  Object.prototype.propertyIsEnumerable.call(context, key)

/**
 * A start handler that gives nothing counts as an empty record. Other values that are no records
 * are refused: spreading a string would make keys of its positions, and a number would vanish.
 */
function getContextObject(context: unknown, side: Side): MutationContext {
  if (context === undefined || context === null) return {}
  if (isRecord(context)) return context
  throw new Error(`The ${side}'s onMutate must give a record or nothing`)
}
