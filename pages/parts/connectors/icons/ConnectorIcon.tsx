/*
 * Draws the pictures of connectors: a provider's logo from its vector paths in one of four sizes,
 * or a connector's own image with a generic icon in its place. All of them are hidden from screen
 * readers or have an empty alternative text, so a name has to stand beside them.
 */
import type { CSSProperties } from "react"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { IconCircles } from "../../../base/design-system/index.ts"
import type { ProviderLogo } from "./providerLogos.ts"

/**
 * The keys are also the sizes that `ProviderLogoIcon` accepts. A class counts in steps of 4 pixels
 * at the usual root font size: 14 / 4 = 3.5.
 */
const PICTURE_CLASS_NAMES = { 14: "size-3.5", 16: "size-4", 20: "size-5", 24: "size-6" } as const

export interface ProviderLogoIconProps {
  readonly logo: ProviderLogo
  /** In pixels. */
  readonly size: keyof typeof PICTURE_CLASS_NAMES
}

export function ProviderLogoIcon({ logo, size }: ProviderLogoIconProps) {
  return (
    <svg
      aria-hidden
      viewBox={logo.viewBox}
      width={size}
      height={size}
      fill="currentColor"
      className={`shrink-0 ${PICTURE_CLASS_NAMES[size]}`}
    >
      {logo.paths.map((path) => (
        <path key={path} d={path} />
      ))}
    </svg>
  )
}

export interface ConnectorIconProps {
  readonly connector: Pick<Connector, "icon_url">
}

/** In a box of 20 pixels. */
export function ConnectorIcon({ connector }: ConnectorIconProps) {
  // An empty address gets the generic icon too, not just an absent one.
  return connector.icon_url ? (
    <img src={connector.icon_url} alt="" className="size-5 shrink-0 object-contain" />
  ) : (
    <GenericConnectorIcon className="size-5 shrink-0 text-muted" />
  )
}

export interface GenericConnectorIconProps {
  readonly className?: string
  readonly style?: CSSProperties
}

/** For a connector without an icon. */
export const GenericConnectorIcon = (props: GenericConnectorIconProps) => (
  <IconCircles aria-hidden {...props} />
)
