import { createContext, useContext, useMemo, type ReactNode } from "react"
import { MEETING_CHAT_STATES, type MeetingChatState } from "./meetingChatState.ts"

/** What the questions of a chat are about. */
interface MeetingChatScope {
  readonly state: MeetingChatState
  readonly hasCalendarEvent: boolean
  /** Null where nobody knows when the recording began. */
  readonly startedAt: Date | null
}

const ScopeContext = createContext<MeetingChatScope>({
  state: MEETING_CHAT_STATES.UNAVAILABLE,
  hasCalendarEvent: false,
  startedAt: null
})
const noFeatures: readonly string[] = []
const FeaturesContext = createContext(noFeatures)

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
  return <ScopeContext value={scope}>{children}</ScopeContext>
}

interface MeetingChatEnvironmentProviderProps {
  /** What answers may use, as far as the user has it. */
  readonly features: readonly string[]
  readonly children: ReactNode
}

export const MeetingChatEnvironmentProvider = ({
  features,
  children
}: MeetingChatEnvironmentProviderProps) => (
  <FeaturesContext value={features}>{children}</FeaturesContext>
)

export const useMeetingChatScope = (): MeetingChatScope => useContext(ScopeContext)
export const useMeetingChatFeatures = (): readonly string[] => useContext(FeaturesContext)
