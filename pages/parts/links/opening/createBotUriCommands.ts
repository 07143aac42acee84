import type { UriCommands } from "./UriCommands.ts"

/** One open, as usage events tell it. */
export interface UriCommandDone {
  readonly status: "success" | "error"
  readonly source: string
  readonly target: string
  readonly error_type?: string
}

export interface BotUriCommandParts extends Pick<UriCommands, "openLink" | "openWebLink"> {
  readonly trackUriCommandDone: (open: UriCommandDone) => void
}

/**
 * For places whose files are not on this machine: a bot's lie in its sandbox, a chat's with the
 * service.
 */
export function createBotUriCommands({
  openLink,
  openWebLink,
  trackUriCommandDone
}: BotUriCommandParts): UriCommands {
  return {
    workspace: null,
    home: null,
    canOpenFiles: false,
    listCommandsForUri: async () => [],
    listCommandsForAttachment: async () => [],
    executeCommand: async () => {
      throw new Error("The bot's page has no module commands")
    },
    openLink,
    openWebLink,
    // The main process opens them there by itself.
    openWebLinkInApp: null,
    trackOpenedInApp: () => {},
    inspectFileLink: null,
    trackOpened: (source, target) => trackUriCommandDone({ status: "success", source, target }),
    trackOpenFailure: (source, errorType, target) =>
      trackUriCommandDone({ status: "error", source, target, error_type: errorType })
  }
}
