import { findMeetingProvider } from "./meetingProviders.ts"

const EMAIL_PATTERN = /^[^\s@]+@[^\s@]+\.[^\s@]+$/

/** People are signed in there with several accounts, and only one of them was invited. */
export function withGoogleMeetAccount(meetingUrl: string, accountEmail: string | null): string {
  const isMeet = findMeetingProvider(meetingUrl) === "google-meet"
  if (!isMeet || !accountEmail || !EMAIL_PATTERN.test(accountEmail)) return meetingUrl
  const url = new URL(meetingUrl)
  url.searchParams.set("authuser", accountEmail)
  return url.href
}
