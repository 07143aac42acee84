/*
 * Shows a connector by its own image, or by a drawn icon when it has none. The document library
 * gets an icon of its own there, recognized by its name.
 */
import { DOCUMENT_LIBRARY_SOURCE_NAME } from "#shared/records/chat/index.ts"
import { IconCircles, useIconImageUrl } from "../../../base/design-system/index.ts"
import { LibrariesLexiconIcon } from "../../../parts/plugins/index.ts"

interface ConnectorIconProps {
  readonly connectorIconUrl?: string | undefined
  readonly connectorName: string
}

export function ConnectorIcon({ connectorIconUrl, connectorName }: ConnectorIconProps) {
  // Stands before the early return because React needs the same hooks on each render.
  const resolve = useIconImageUrl()
  // An empty address counts as missing, too.
  if (!connectorIconUrl) return <ConnectorFallbackIcon connectorName={connectorName} />
  return <img src={resolve(connectorIconUrl)} alt="" loading="lazy" className="size-4" />
}

interface ConnectorFallbackIconProps {
  readonly className?: string | undefined
  readonly connectorName: string
}

export function ConnectorFallbackIcon({ className, connectorName }: ConnectorFallbackIconProps) {
  return connectorName === DOCUMENT_LIBRARY_SOURCE_NAME ? (
    <LibrariesLexiconIcon className={className} />
  ) : (
    <IconCircles size={16} aria-hidden className={className} />
  )
}
