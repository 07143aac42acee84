import { useState, type ComponentProps, type MouseEvent } from "react"
import { isWebUrl } from "#shared/desktop/links/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import {
  readTrustedExternalLinkDomains,
  shouldOpenLinkWithoutConfirmation,
  useModuleLinkCommands,
  useOpenUriWith,
  useScopedWebLinkClick
} from "../../../parts/links/index.ts"
import { ExternalLinkDialog } from "./ExternalLinkDialog.tsx"
import { useTrackExternalLinkClicked } from "./useTrackExternalLinkClicked.ts"
import { useTrackWorkChatLinkOpen } from "./useTrackWorkChatLinkOpen.ts"

/**
 * A link that a model wrote. What it was told could have made it, so nobody leaves the app by it without
 * having seen the address, but for websites that the user trusts.
 */
export function MessageLink({ onClick, onAuxClick, ...linkProps }: ComponentProps<"a">) {
  const { openUri } = useOpenUriWith(useModuleLinkCommands(), "chat_link", "toast")
  const openBeside = useScopedWebLinkClick(useTrackWorkChatLinkOpen())
  const trackClick = useTrackExternalLinkClicked()
  const [asked, setAsked] = useState<URL | null>(null)

  const open = (url: URL): void => {
    if (isWebUrl(url)) trackClick(url.href)
    openUri(url).catch((error: unknown) => logFailure("Failed to open a link", { error }))
  }
  const follow = (event: MouseEvent<HTMLAnchorElement>): void => {
    const url = URL.parse(event.currentTarget.href)
    if (event.defaultPrevented || !url || url.origin === location.origin) return
    const options = { currentOrigin: location.origin }
    // The desktop itself asks before it hands an address of another kind to a program.
    const isKnown =
      !isWebUrl(url) ||
      shouldOpenLinkWithoutConfirmation(url.href, readTrustedExternalLinkDomains(), options)
    if (isKnown && openBeside(event, url.href)) {
      trackClick(url.href)
      return
    }
    event.preventDefault()
    if (isKnown) open(url)
    else setAsked(url)
  }
  return (
    <>
      <a
        {...linkProps}
        onClick={(event) => {
          onClick?.(event)
          follow(event)
        }}
        onAuxClick={(event) => {
          onAuxClick?.(event)
          // The middle button opens links too.
          if (event.button === 1) follow(event)
        }}
      />
      {asked && (
        <ExternalLinkDialog url={asked} onOpen={() => open(asked)} onClose={() => setAsked(null)} />
      )}
    </>
  )
}
