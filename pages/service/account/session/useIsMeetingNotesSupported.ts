import { useSession } from "./useSession.ts"

/** Whether the organization takes notes of meetings, by a bot that joins them or on this machine. */
export function useIsMeetingNotesSupported(): boolean {
  const { optimus_prime: hasMeetingBots, constant_yapping: hasDesktopNotes } =
    useSession()?.session.organization.featureFlags ?? {}
  return Boolean(hasMeetingBots || hasDesktopNotes)
}
