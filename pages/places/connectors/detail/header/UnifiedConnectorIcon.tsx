import type { Connector } from "#shared/records/connectors/Connector.ts"
import { cn, Image } from "../../../../base/design-system/index.ts"
import { GenericConnectorIcon } from "../../../../parts/connectors/index.ts"

const CONNECTOR_ICON_SIZES = {
  sm: { pixels: 16, className: "size-4" },
  md: { pixels: 20, className: "size-5" },
  lg: { pixels: 32, className: "size-8" }
} as const

export interface UnifiedConnectorIconProps {
  readonly connector: Pick<Connector, "icon_url">
  /** The connector's name, for those who don't see the icon. */
  readonly title: string
  readonly size: keyof typeof CONNECTOR_ICON_SIZES
}

export function UnifiedConnectorIcon({ connector, title, size }: UnifiedConnectorIconProps) {
  const { pixels, className } = CONNECTOR_ICON_SIZES[size]
  if (!connector.icon_url) return <GenericConnectorIcon className={cn("text-muted", className)} />
  return (
    <Image
      src={connector.icon_url}
      alt={title}
      width={pixels}
      height={pixels}
      className={cn("object-contain", className)}
    />
  )
}
