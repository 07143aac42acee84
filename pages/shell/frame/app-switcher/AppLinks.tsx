/*
 * Turns the user's access into the rows of the switcher. Each app is an entry with a label, a path
 * and the look of its tile; entries that are not open to the user are dropped, and the rest become
 * links to the service's website. The entry for the web is open to everybody, so the list is never
 * empty. Following a link also closes the popover around it.
 */
import type { ReactNode } from "react"
import {
  IconExternalLink,
  IconGear3,
  IconSparkle,
  SivoPopoverClose
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { AppCustomLogo } from "../../../parts/landing/index.ts"
import { useAppSetting, useClientEnv } from "../../../service/account/index.ts"
import { AppIconTile, type AppTileConfig } from "./AppIconTile.tsx"
import { Section } from "./Section.tsx"
import type { AppAccess } from "./useAppAccess.ts"

interface AppEntry extends AppTileConfig {
  readonly label: string
  /** On the service's website. */
  readonly path: string
  readonly isOpen: boolean
}

/** What the switcher offers. */
export function AppLinks({ access }: { readonly access: AppAccess }) {
  const t = useTranslations("Navigation.apps")
  const website = useClientEnv("WENDLE_URL")
  // Null without a logo of the organization's own. The first tile then keeps its background
  // colour, and its null icon makes AppIconTile fall back to the app's sign.
  const logo = useAppSetting("customLogo").value
  const entries: readonly AppEntry[] = [
    {
      label: t("web"),
      path: "/",
      isOpen: true,
      color: logo ? "transparent" : "var(--bg-primary)",
      icon: logo && <AppCustomLogo logo={logo} />
    },
    {
      label: t("kelmor"),
      path: "/kelmor",
      isOpen: access.kelmor,
      color: "var(--bg-basic-indigo-strong)",
      icon: <IconSparkle size={14} />
    },
    {
      label: t("admin"),
      path: "/admin",
      isOpen: access.admin,
      color: "var(--bg-basic-gray-strong)",
      icon: <IconGear3 size={14} />
    }
  ]
  return entries
    .filter(({ isOpen }) => isOpen)
    .map(({ label, path, ...config }) => (
      <AppLink key={path} href={new URL(path, website).href}>
        <AppIconTile config={config} />
        {label}
      </AppLink>
    ))
}

function AppLink({ href, children }: { readonly href: string; readonly children: ReactNode }) {
  return (
    <SivoPopoverClose asChild>
      <a
        href={href}
        target="_blank"
        rel="noopener noreferrer"
        className="block rounded-control text-default no-underline hover:bg-state-hover"
      >
        <Section>
          {children}
          <IconExternalLink size={14} aria-hidden className="ms-auto text-subtle" />
        </Section>
      </a>
    </SivoPopoverClose>
  )
}
