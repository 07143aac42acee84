/*
 * Gives the content of a session the contexts through which its links, attachments and web
 * previews open. The hook starts from the general bot link opener and lays the session's own parts
 * over it: folder, home folder, file inspection and module commands. An address is first turned
 * into a list of commands, and the chosen one comes back later to be run. The list therefore has
 * to hold objects that can run themselves.
 */
import { useCallback, useContext, useMemo, type ComponentProps, type ReactNode } from "react"
import { codeSessionScope, type Attachment } from "#shared/desktop/modules/index.ts"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { desktopApi } from "../../../base/desktop-api/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { ModuleRenderersContext, useModuleCommandHost } from "../../../panels/dock/index.ts"
import {
  attachmentCommand,
  filesRenderer,
  RemoteAttachmentsContext
} from "../../../panels/workspace-files/index.ts"
import {
  LinkOpenerProvider,
  useBotLinkOpener,
  useDesktopFileLinkOpener,
  useHomeFolderUrl,
  type UriCommandDone,
  type UriCommands
} from "../../../parts/links/index.ts"
import { PreviewWebLinkContext } from "../../../parts/previews/index.ts"
import { desktopRemoteAttachments } from "../../../talk/attachments/index.ts"
import { MessageLink } from "../../../talk/message-parts/index.ts"
import { listModuleCommands, type RunnableCommand } from "./listModuleCommands.ts"

export interface SessionLinksProps {
  readonly sessionId: string
  /** The session's folder on this machine, if it has one. */
  readonly cwd: string | null
  readonly children: ReactNode
}

/** Opens the links of a session beside it, where one of its modules can. */
export function SessionLinks({ sessionId, cwd, children }: SessionLinksProps) {
  return (
    <LinkOpenerProvider value={useSessionUriCommands(sessionId, cwd)}>
      <RemoteAttachmentsContext value={remoteAttachments}>
        {/* The agent writes into the files that are shown: whoever leaves the app sees the address first. */}
        <PreviewWebLinkContext value={renderMessageLink}>{children}</PreviewWebLinkContext>
      </RemoteAttachmentsContext>
    </LinkOpenerProvider>
  )
}

/**
 * Defined outside the component, so the context value is the same function on each render and does
 * not make its readers render again.
 */
const renderMessageLink = (props: ComponentProps<"a">) => <MessageLink {...props} />

/**
 * Made once for the page. Where there is no desktop API, that missing value itself goes into the
 * context.
 */
const remoteAttachments = desktopApi && desktopRemoteAttachments(desktopApi)

const trackDone = (done: UriCommandDone): void =>
  track(TrackingEventName.OSKA_URI_COMMAND_DONE, { ...done })

/**
 * Returns the plain opener, which may be null, until there is both an opener and a folder; from
 * then on a copy with the session's parts in place of the opener's own.
 */
function useSessionUriCommands(sessionId: string, cwd: string | null): UriCommands | null {
  const opener = useBotLinkOpener(trackDone)
  const files = useDesktopFileLinkOpener()
  const renderers = useContext(ModuleRenderersContext)
  const scope = useMemo(() => codeSessionScope(sessionId), [sessionId])
  const hostOf = useModuleCommandHost(scope)
  // Only null means that there is no folder; an empty path would still count as one.
  const hasFiles = cwd !== null
  const home = useHomeFolderUrl(hasFiles)
  // Kept stable because the opener below depends on it: a new function here would give a new
  // context value to all readers.
  const listCommands = useCallback(
    (url: URL) => listModuleCommands(url, { scope, renderers, hostOf }),
    [scope, renderers, hostOf]
  )
  return useMemo(() => {
    if (!opener || !hasFiles) return opener
    return {
      ...opener,
      workspace: cwd,
      home,
      canOpenFiles: true,
      inspectFileLink: files?.inspect ?? null,
      listCommandsForUri: listCommands,
      // The files module is asked first, and its command is then the only one offered. If it has
      // none for this attachment, the address goes to the modules like that of a link.
      listCommandsForAttachment: async (attachment) => {
        const file = attachment as Attachment
        const opening = attachmentCommand(file, hostOf(filesRenderer))
        return opening ? [opening] : listCommands(file.url)
      },
      // Only those that were listed here come back.
      executeCommand: (command) => (command as RunnableCommand).run()
    }
  }, [opener, hasFiles, cwd, home, files, listCommands, hostOf])
}
