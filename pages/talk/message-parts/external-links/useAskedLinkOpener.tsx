import { useState, type ReactNode } from "react"
import { isWebUrl } from "#shared/desktop/links/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import {
  readTrustedExternalLinkDomains,
  shouldOpenLinkWithoutConfirmation,
  useModuleLinkCommands,
  useOpenUriWith,
  useScopedWebAddressOpener
} from "../../../parts/links/index.ts"
import { ExternalLinkDialog, type ExternalLinkDialogProps } from "./ExternalLinkDialog.tsx"

export interface AskedLinkOpener {
  readonly openLink: (url: URL) => void
  /** To be drawn somewhere beside the links. */
  readonly question: ReactNode
}

/**
 * For links that a model wrote and that are no elements of the page: the same question as `MessageLink` asks.
 * Of links that a program names each one is asked about, wherever it leads.
 */
export function useAskedLinkOpener({
  isOfProgram = false
}: Pick<ExternalLinkDialogProps, "isOfProgram"> = {}): AskedLinkOpener {
  const openAddress = useScopedWebAddressOpener()
  const { openUri } = useOpenUriWith(useModuleLinkCommands(), "chat_link", "toast")
  const [asked, setAsked] = useState<URL | null>(null)
  const open = (url: URL): void => {
    const opening: Promise<unknown> = isWebUrl(url) ? openAddress(url) : openUri(url)
    opening.catch((error: unknown) => logFailure("Failed to open a link", { error }))
  }
  return {
    openLink(url) {
      const isKnown =
        !isOfProgram &&
        (!isWebUrl(url) ||
          shouldOpenLinkWithoutConfirmation(url.href, readTrustedExternalLinkDomains()))
      if (isKnown) open(url)
      else setAsked(url)
    },
    question: asked && (
      <ExternalLinkDialog
        url={asked}
        isOfProgram={isOfProgram}
        onOpen={() => open(asked)}
        onClose={() => setAsked(null)}
      />
    )
  }
}
