/*
 * Shows a small picture of the app or site that an ask would work through, with its name as
 * tooltip and accessible label. Both label and picture depend on the kind of sends.
 */
import { IconGlobe } from "../../../base/design-system/index.ts"
import {
  connectorLogo,
  GenericConnectorIcon,
  ProviderLogoIcon
} from "../../../parts/connectors/index.ts"
import { plain } from "../words/browserSteps.ts"
import type { SendsVia } from "../words/itemText.ts"
import { appNameOf } from "../words/toolWords.ts"
import { useAskTexts } from "../words/useAskTexts.ts"

/** Through which app or site an ask would work. */
export function SendsIcon({ sends }: { readonly sends: SendsVia }) {
  const t = useAskTexts()
  // URL.parse gives null for an address it can't read, and the label then shows the address as it
  // came.
  const label =
    sends.kind === "site"
      ? t("badge.sends_site", { site: plain(URL.parse(sends.href)?.host ?? sends.href) })
      : t("badge.sends_app", { app: plain(appNameOf(sends.connector)) })
  return (
    <span role="img" aria-label={label} title={label} className="text-muted">
      <Picture sends={sends} />
    </span>
  )
}

function Picture({ sends }: { readonly sends: SendsVia }) {
  if (sends.kind === "site") return <IconGlobe size={16} aria-hidden />
  // Connectors without a logo of their own get the generic icon.
  const logo = connectorLogo(sends.connector)
  return logo ? (
    <ProviderLogoIcon logo={logo} size={16} />
  ) : (
    <GenericConnectorIcon className="size-4" />
  )
}
