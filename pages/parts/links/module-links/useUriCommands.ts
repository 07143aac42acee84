/*
 * Holds the commands for one address and the ways to act on them. Nothing is read until the caller
 * runs `load`; `execute` then takes one of the commands listed, while `openAsWebLink` works
 * without a list.
 */
import { useEffect, useRef, useState } from "react"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { openExternalUrl } from "../../../service/navigation/index.ts"
import {
  useModuleLinkCommands,
  type LinkClickSource,
  type UriCommand
} from "../opening/UriCommands.ts"

/** What the modules offer for an address, read when somebody wants to see it. */
export function useUriCommands(url: URL, source: LinkClickSource) {
  const record = useModuleLinkCommands()
  const t = useTranslations("Code.session.thread.uri_link")
  const [commands, setCommands] = useState<readonly UriCommand[]>([])
  // The number of the latest load; an answer counts only while its own number is still this one.
  const loads = useRef(0)
  useEffect(
    () => () => {
      // Unmounting moves the number on, so an answer still under way is dropped.
      loads.current += 1
    },
    []
  )

  const load = async (): Promise<void> => {
    if (!record) return
    loads.current += 1
    const own = loads.current
    // Empties the list at once, so that old commands do not stand there during a new load.
    setCommands([])
    // An answer that comes late must not replace a newer one.
    const show = (next: readonly UriCommand[]) => own === loads.current && setCommands(next)
    try {
      show(await record.listCommandsForUri(url, source))
    } catch (error) {
      // Goes through `show` too, so a failure of an older load cannot empty a newer list.
      show([])
      logFailure("Failed to list URI commands", { error })
    }
  }

  const execute = async (command: UriCommand): Promise<void> => {
    try {
      const result = await record?.executeCommand(command)
      if (result?.type === "busy") toast.info(t("busy"))
    } catch (error) {
      logFailure("Failed to execute a URI command", { error })
    }
  }

  const openAsWebLink = async (): Promise<void> => {
    // Without an opener among the commands, the address goes straight to the external one.
    if (!record?.openWebLink) openExternalUrl(url.href)
    else if ((await record.openWebLink(url, source)) === "failed") toast.error(t("open_error"))
  }
  return { commands, load, execute, openAsWebLink }
}
