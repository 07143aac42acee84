/*
 * Shows an app inside the desktop program, or elsewhere a card that opens its address externally.
 * On the desktop, `useAppView` takes the address and gives back a ref for the place, a status and
 * a reload; the component itself draws only the loader and the failure card.
 */
import type { AppEntry } from "#shared/service/apps.ts"
import {
  SivoEmptyStateCard,
  SivoEmptyStateCardAction,
  SivoLoaderCentered
} from "../design-system/index.ts"
import { useDesktop } from "../desktop-api/index.ts"
import { useTranslations } from "../i18n/index.ts"
import { openExternalUrl } from "../navigation/index.ts"
import { useAppView } from "./useAppView.ts"

/** One of the apps. Its view lies over the place that this leaves free. */
export function AppPage({ entry }: { readonly entry: AppEntry }) {
  const { isDesktop } = useDesktop()
  // The choice is between two components, so `useAppView` runs only on the desktop.
  return isDesktop ? <AppInView entry={entry} /> : <AppElsewhere entry={entry} />
}

function AppInView({ entry: { url, title } }: { readonly entry: AppEntry }) {
  const t = useTranslations("QuorvelApps.load_failed")
  const { placeRef, status, reload } = useAppView(url)
  // Both outcomes show the same card, but only "failed" offers a retry; "refused" leaves the user
  // without one.
  const hasFailed = status === "failed" || status === "refused"
  // This element is rendered in every status, so the ref stays attached while the loader and the
  // card come and go. In other statuses it is empty.
  return (
    <div ref={placeRef} className="flex h-full min-h-0 flex-col items-center justify-center">
      {status === "loading" && <SivoLoaderCentered />}
      {hasFailed && (
        <SivoEmptyStateCard
          title={t("title", { name: title })}
          description={t("description")}
          className="max-w-full"
        >
          {status === "failed" && (
            <SivoEmptyStateCardAction onClick={reload}>{t("retry")}</SivoEmptyStateCardAction>
          )}
        </SivoEmptyStateCard>
      )}
    </div>
  )
}

function AppElsewhere({ entry: { url, title } }: { readonly entry: AppEntry }) {
  const t = useTranslations("QuorvelApps.desktop_only")
  return (
    <div className="flex h-full items-center justify-center">
      <SivoEmptyStateCard title={t("title", { name: title })}>
        <SivoEmptyStateCardAction onClick={() => openExternalUrl(url)}>
          {t("open")}
        </SivoEmptyStateCardAction>
      </SivoEmptyStateCard>
    </div>
  )
}
