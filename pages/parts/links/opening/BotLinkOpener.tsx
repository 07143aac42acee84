/*
 * Puts its children under link commands built by useBotLinkOpener, and hands that hook the
 * function that sends each finished or failed open as a usage event.
 */
import type { ReactNode } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import type { UriCommandDone } from "./createBotUriCommands.ts"
import { LinkOpenerProvider } from "./UriCommands.ts"
import { useBotLinkOpener } from "./useBotLinkOpener.ts"

/** Lets the desktop open the links of a bot's page. */
export function BotLinkOpener({ children }: { readonly children: ReactNode }) {
  return <LinkOpenerProvider value={useBotLinkOpener(trackOpen)}>{children}</LinkOpenerProvider>
}

/**
 * Stands outside the component so that it stays the same function between renders.
 */
const trackOpen = (open: UriCommandDone): void =>
  track(TrackingEventName.OSKA_URI_COMMAND_DONE, { ...open })
