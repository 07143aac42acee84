import { createContext, useContext } from "react"
import type { LinkOutcome, LinkSource } from "#shared/desktop/navigation/rpc.ts"
import type { IconComponent } from "../../../base/design-system/index.ts"

/** Where a link was clicked. "new_tab" is a click that asks for a tab of its own. */
export type LinkClickSource =
  | "chat_link"
  | "chat_attachment"
  | "artifact_card"
  | "session_repository"
  | "new_tab"

/** Something that a module does with an address. */
export interface UriCommand {
  readonly title: string
  readonly description?: string | undefined
  readonly icon: IconComponent
  /** Commands of one group stand together. */
  readonly group?: string | undefined
  /** What a click alone does. */
  readonly isPrimary?: boolean | undefined
}

/** How the links below a place of the page are opened. */
export interface UriCommands {
  /** The folder of relative links, or null. */
  readonly workspace: string | null
  /** The address of the user's own folder; undefined while it is looked up. */
  readonly home: URL | null | undefined
  readonly canOpenFiles: boolean
  readonly listCommandsForUri: (url: URL, source: LinkClickSource) => Promise<readonly UriCommand[]>
  readonly listCommandsForAttachment: (
    attachment: unknown,
    source: LinkClickSource
  ) => Promise<readonly UriCommand[]>
  readonly executeCommand: (command: UriCommand) => Promise<{ readonly type: string }>
  readonly openLink: LinkOpener<LinkSource, LinkOutcome> | null
  /** Only in the website's own program. Gives false when the link was left alone. */
  readonly openWebLinkInApp: LinkOpener<LinkSource, boolean> | null
  readonly openWebLink: LinkOpener<string, LinkOutcome> | null
  readonly inspectFileLink: ((href: string) => Promise<string>) | null
  readonly trackOpenedInApp: (source: LinkClickSource) => void
  readonly trackOpened: (source: LinkClickSource, target: string) => void
  readonly trackOpenFailure: (source: LinkClickSource, errorType: string, target: string) => void
}

export type LinkOpener<Source, Outcome> = (url: URL, source: Source) => Promise<Outcome>

const LinkOpenerContext = createContext<UriCommands | null>(null)

/** Stands around everything whose links open in one way. */
export const LinkOpenerProvider = LinkOpenerContext.Provider

/** Null where links are the browser's matter. */
export const useModuleLinkCommands = (): UriCommands | null => useContext(LinkOpenerContext)
