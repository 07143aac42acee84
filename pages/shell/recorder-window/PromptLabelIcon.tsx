/*
 * Chooses the picture beside a question: the provider's icon, else the icon of the listening app,
 * else the logo.
 */
import type { PromptContext } from "#shared/desktop/recording/states.ts"
import {
  isMeetingProvider,
  type MeetingProvider
} from "#shared/records/meetings/meetingProviders.ts"
import { QuorvelLogo } from "../../base/design-system/index.ts"
import googleMeet from "./providers/google-meet.svg"
import microsoftTeams from "./providers/microsoft-teams.svg"
import webex from "./providers/webex.svg"
import zoom from "./providers/zoom.svg"

/**
 * The `Record` type makes a provider without an icon a type error.
 */
const MEETING_PROVIDER_ICONS: Readonly<Record<MeetingProvider, string>> = {
  "google-meet": googleMeet,
  "microsoft-teams": microsoftTeams,
  webex,
  zoom
}

/** Where the meeting is held, or the program that listens. */
export function PromptLabelIcon({ context }: { readonly context: PromptContext }) {
  const provider = context.meeting?.meetingProvider
  // Only read for "mic" prompts.
  const appIcon = context.trigger === "mic" ? context.appIcon : undefined
  // A provider that the guard does not know falls through to the app's icon.
  const icon = provider && isMeetingProvider(provider) ? MEETING_PROVIDER_ICONS[provider] : appIcon
  if (!icon) return <QuorvelLogo aria-hidden className="size-4" />
  return <img src={icon} alt="" width={16} height={16} draggable={false} />
}
