import { isWebUrl } from "#shared/desktop/links/index.ts"
import type { LinkSource } from "#shared/desktop/navigation/rpc.ts"
import { translate, type MessageKey } from "../../../base/texts/index.ts"
import { isDesktopPage } from "./ownAddresses.ts"

/** Where a link came from: a place of the app, or a page by its address. */
export type LaunchSource = LinkSource | { readonly url: string | null }

const placeLabels: Readonly<Record<LinkSource, MessageKey>> = {
  chat: "ExternalProtocol.chat_source",
  terminal: "ExternalProtocol.terminal_source",
  meeting: "ExternalProtocol.meeting_source"
}

/** What the user is told of a link's origin. Null when nobody can vouch for it. */
export function sourceLabel(
  source: LaunchSource,
  appName: string
): { readonly label: string } | null {
  if (typeof source === "string") return { label: translate(placeLabels[source]) }
  if (source.url === null) return { label: translate("ExternalProtocol.unknown_source") }
  if (isDesktopPage(source.url)) return { label: appName }
  const url = URL.parse(source.url)
  return url && isWebUrl(url) ? { label: url.origin } : null
}
