import { createContext, useContext, useSyncExternalStore } from "react"
import { hearNothing } from "#shared/helpers/values/hearNothing.ts"
import type { CodeSessionActions } from "./CodeSessionActions.ts"
import {
  createSessionDebugLatest,
  type SessionDebugLatest,
  type SessionDebugRecord,
  type SessionDebugStore
} from "./SessionDebugStore.ts"
import type { RenderedSessionState } from "./SessionSubscriptionController.ts"
import type { EarlierMessages } from "./useSessionSubscription.ts"
import type { useTurnQueue } from "./useTurnQueue.ts"

/** One open session, for all that stands in its provider. */
export interface CodeSessionContextValue {
  readonly sessionId: string
  /** With what was done on this page. Null until the service has told it. */
  readonly state: RenderedSessionState | null
  /** What is stored of the conversation, with what was sent since, to be read until there is a state. */
  readonly knownMessages: RenderedSessionState["messages"] | null
  readonly isLoadingInitialState: boolean
  /** Also for a moment that nobody would notice: tell it once it has lasted. */
  readonly isReconnecting: boolean
  /** Why the session is not followed any more. */
  readonly subscriptionError: Error | null
  /** Follows it anew after an error. */
  readonly refresh: () => void
  readonly earlierMessages: EarlierMessages
  readonly turnQueue: ReturnType<typeof useTurnQueue>
  readonly actions: CodeSessionActions
  readonly sessionDebugStore: SessionDebugStore | undefined
}

export const CodeSessionContext = createContext<CodeSessionContextValue | null>(null)
/** Stays the same while the agent works. */
export const CodeSessionActionsContext = createContext<CodeSessionActions | null>(null)

/** Draws its component with each word of an answer. */
export function useCodeSession(): CodeSessionContextValue {
  const session = useContext(CodeSessionContext)
  if (!session) throw new Error("There is no CodeSessionProvider around this component")
  return session
}

/** For what acts in a session and shows nothing of it. */
export function useCodeSessionActions(): CodeSessionActions {
  const actions = useContext(CodeSessionActionsContext)
  if (!actions) throw new Error("There is no CodeSessionProvider around this component")
  return actions
}

const EMPTY_SESSION_DEBUG_LATEST: Readonly<SessionDebugLatest> = createSessionDebugLatest()
const noRecords: readonly SessionDebugRecord[] = []

export function useCodeSessionDebug(): {
  readonly records: readonly SessionDebugRecord[]
  /** Changes in place: each new record draws its reader again. */
  readonly latest: Readonly<SessionDebugLatest>
} {
  const store = useCodeSession().sessionDebugStore
  const records = useSyncExternalStore(
    store?.subscribe ?? hearNothing,
    store?.getSnapshot ?? (() => noRecords)
  )
  return { records, latest: store?.getLatest() ?? EMPTY_SESSION_DEBUG_LATEST }
}
