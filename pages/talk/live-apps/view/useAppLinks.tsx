/*
 * Holds an app's request to open a link until the user has answered a dialog. `openLink` puts the
 * address and the resolver of its promise into state, and `settle` resolves that promise and
 * removes the dialog. The caller must render `question`, or the request stays without an answer.
 */
import { useCallback, useState, type ReactNode } from "react"
import { isWebUrl } from "#shared/desktop/links/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { useModuleLinkCommands, useOpenUriWith } from "../../../parts/links/index.ts"
import type { McpAppRequests } from "../../../parts/live-app-host/index.ts"
import { ExternalLinkDialog } from "../../message-parts/index.ts"

interface AskedLink {
  readonly url: URL
  readonly answer: (isOpened: boolean) => void
}

/** Opens websites for an app, each after the user has seen its address. */
export function useAppLinks(): {
  readonly openLink: McpAppRequests["openLink"]
  readonly question: ReactNode
} {
  const { openUri } = useOpenUriWith(useModuleLinkCommands(), "chat_link", "toast")
  const [asked, setAsked] = useState<AskedLink | null>(null)
  const openLink = useCallback<McpAppRequests["openLink"]>(async (params) => {
    // `URL.parse` gives null for a malformed address instead of throwing, so that case and a
    // non-web address are both refused without a dialog.
    const url = URL.parse(params.url)
    if (!url || !isWebUrl(url)) return { isError: true }
    const isOpened = await new Promise<boolean>((answer) => setAsked({ url, answer }))
    return isOpened ? {} : { isError: true }
  }, [])
  const settle = (isOpened: boolean): void => {
    asked?.answer(isOpened)
    setAsked(null)
  }
  return {
    openLink,
    question: asked && (
      <ExternalLinkDialog
        url={asked.url}
        isOfProgram
        onOpen={() => {
          // The app has its answer before the opening is done, so a failure there does not reach
          // it.
          settle(true)
          openUri(asked.url).catch((error: unknown) => {
            logFailure("Failed to open a link", { error })
          })
        }}
        onClose={() => settle(false)}
      />
    )
  }
}
