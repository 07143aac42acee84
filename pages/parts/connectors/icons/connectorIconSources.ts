import { connectorLogo, hrefLogo, type ProviderLogo } from "./providerLogos.ts"

/** A picture that may fail to load, and what is shown then. */
export type ConnectorIconSource =
  | { readonly kind: "image"; readonly src: string }
  | { readonly kind: "logo"; readonly logo: ProviderLogo }
  | { readonly kind: "glyph"; readonly glyph: "web" | "connector" }

/** The connector that reads the web. Each of its links has an icon of its own. */
export const WEB_CONNECTOR = "web"

interface IconQuestion {
  readonly iconUrl?: string | null | undefined
  readonly directoryIconUrl?: string | null | undefined
  /** Its name, if anybody knows it. */
  readonly connector: string | null
  /** A link that leads to the service. */
  readonly href?: string | null | undefined
}

/** From the best to the last, which is always there. */
export function connectorIconSources({
  iconUrl,
  directoryIconUrl,
  connector,
  href
}: IconQuestion): readonly ConnectorIconSource[] {
  const isWeb = connector === WEB_CONNECTOR
  const images = new Set([iconUrl, isWeb ? null : directoryIconUrl].filter(isHttpsUrl))
  const logo = (connector !== null && !isWeb && connectorLogo(connector)) || hrefLogo(href)
  return [
    ...Array.from(images, (src) => ({ kind: "image", src }) as const),
    ...(logo ? [{ kind: "logo", logo } as const] : []),
    { kind: "glyph", glyph: isWeb ? "web" : "connector" }
  ]
}

const isHttpsUrl = (url: string | null | undefined): url is string =>
  typeof url === "string" && URL.parse(url)?.protocol === "https:"
