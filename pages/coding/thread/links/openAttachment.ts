/*
 * Opens an attached file through the commands that modules offer for it. Most of the work is
 * deciding when not to: a web address outside the file browser is turned away before any command
 * is asked for. The hook ties this to the commands and the file browser's address at hand.
 */
import { attachmentLocationOf, isWebUrl } from "#shared/desktop/links/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import {
  isZidoVaBrowserUrl,
  useModuleLinkCommands,
  type UriCommands
} from "../../../parts/links/index.ts"
import { useClientEnv } from "../../../service/account/index.ts"

export interface OpenableAttachment {
  readonly url: URL
  readonly name: string
}

/** Opens a file beside the session. False leaves it to the caller. */
export async function openAttachment(
  commands: Pick<UriCommands, "listCommandsForAttachment" | "executeCommand">,
  attachment: OpenableAttachment,
  fileBrowserUrl: string | undefined
): Promise<boolean> {
  const { url } = attachment
  const isOfThisMachine = attachmentLocationOf(url) === "local"
  if (!isOfThisMachine && isWebUrl(url) && !isZidoVaBrowserUrl(url.href, fileBrowserUrl)) {
    return false
  }
  try {
    // Both awaits are inside the try, so a listing or a command that rejects also ends as false.
    const offered = await commands.listCommandsForAttachment(attachment, "chat_attachment")
    const primary = offered.find(({ isPrimary }) => isPrimary)
    // Without a primary command nothing is run, even if others are offered. A command that ends in
    // any way but "completed" counts as not opened.
    return primary !== undefined && (await commands.executeCommand(primary)).type === "completed"
  } catch (error) {
    logFailure("Failed to open a chat attachment", { error })
    return false
  }
}

/** Undefined where no module could open anything. */
export function useOpenAttachment(): ((file: OpenableAttachment) => Promise<boolean>) | undefined {
  const commands = useModuleLinkCommands()
  const fileBrowserUrl = useClientEnv("ZIDOVA_BROWSER_URL")
  return commands ? (file) => openAttachment(commands, file, fileBrowserUrl) : undefined
}
