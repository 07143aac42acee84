import { createContext, useContext, useMemo, type ReactNode } from "react"
import { MEETING_CHAT_STATES, type MeetingChatState } from "./meetingChatState.ts"

/** What the questions of a chat are about. */
interface MeetingChatScope {
  readonly state: MeetingChatState
  readonly hasCalendarEvent: boolean
  /** Null where nobody knows when the recording began. */
  readonly startedAt: Date | null
}

const MeetingChatScopeContext = createContext<MeetingChatScope>({
  state: MEETING_CHAT_STATES.UNAVAILABLE,
  hasCalendarEvent: false,
  startedAt: null
})

interface MeetingChatEnvironment {
  /** What answers may use, as far as the user has it. */
  readonly features: readonly string[]
}

const MeetingChatEnvironmentContext = createContext<MeetingChatEnvironment>({ features: [] })

export function MeetingChatScopeProvider({
  state,
  hasCalendarEvent,
  startedAt,
  children
}: MeetingChatScope & { readonly children: ReactNode }) {
  // Each answer of the service has a date of its own, for the same time.
  const startedAtMs = startedAt?.getTime() ?? null
  const scope = useMemo(
    () => ({
      state,
      hasCalendarEvent,
      startedAt: startedAtMs === null ? null : new Date(startedAtMs)
    }),
    [state, hasCalendarEvent, startedAtMs]
  )
  return <MeetingChatScopeContext value={scope}>{children}</MeetingChatScopeContext>
}

export function MeetingChatEnvironmentProvider({
  features,
  children
}: MeetingChatEnvironment & { readonly children: ReactNode }) {
  const environment = useMemo(() => ({ features }), [features])
  return (
    <MeetingChatEnvironmentContext value={environment}>{children}</MeetingChatEnvironmentContext>
  )
}

export const useMeetingChatScope = (): MeetingChatScope => useContext(MeetingChatScopeContext)
export const useMeetingChatEnvironment = (): MeetingChatEnvironment =>
  useContext(MeetingChatEnvironmentContext)
