/*
 * Wraps the four calls that change a session's goal as mutations of one shape. Each exported hook
 * names its call, and `useGoalMutation` adds the retry rules, the shared query client and an
 * idempotency key.
 */
import { useMutation } from "@tanstack/react-query"
import { useCodeTRPC } from "../../service/code-procedures/index.ts"
import { queryClient, readRetryDelayMs, shouldRetryRead } from "../../service/query/index.ts"
import type { TurnAnswer, TurnInput } from "../session/index.ts"

type GoalCall = "setGoal" | "clearGoal" | "pauseGoal" | "resumeGoal"
/**
 * Callers can't pass a key, as it is made where the call is sent.
 */
type Change<Name extends GoalCall> = Omit<TurnInput<Name>, "idempotencyKey">

interface GoalMutation<Name extends GoalCall> {
  readonly isPending: boolean
  readonly mutateAsync: (change: Change<Name>) => Promise<TurnAnswer<Name>>
}
interface Options {
  readonly onError?: (error: unknown) => void
}

export const useSetSessionGoal = (options?: Options) => useGoalMutation("setGoal", options)
export const useClearSessionGoal = (options?: Options) => useGoalMutation("clearGoal", options)
export const usePauseSessionGoal = (options?: Options) => useGoalMutation("pauseGoal", options)
export const useResumeSessionGoal = (options?: Options) => useGoalMutation("resumeGoal", options)

/** Each call has a key of its own: the service does it once, however often it hears of it. */
function useGoalMutation<Name extends GoalCall>(
  name: Name,
  { onError }: Options = {}
): GoalMutation<Name> {
  const options = useCodeTRPC().sessions[name].mutationOptions() as object
  // The entries after `options` win over its own of the same name.
  const { isPending, mutateAsync } = useMutation<TurnAnswer<Name>, unknown, TurnInput<Name>>(
    {
      ...options,
      retry: shouldRetryRead,
      retryDelay: readRetryDelayMs,
      ...(onError && { onError })
    },
    queryClient
  )
  return {
    isPending,
    // The key is made once per call, outside the retried request: a retry sends the same variables
    // and so the same key, while a second click gets a new one.
    mutateAsync: (change) =>
      mutateAsync({ ...change, idempotencyKey: crypto.randomUUID() } as TurnInput<Name>)
  }
}
