/*
 * Shows an app inside the desktop program, or a card that opens its address externally elsewhere.
 * On the desktop, a hook takes the address and gives back a ref for the place, a status and a way
 * to reload. The status decides whether a loader, a card or nothing fills that place.
 */
import type { AppEntry } from "#shared/service/apps.ts"
import {
  SivoEmptyStateCard,
  SivoEmptyStateCardAction,
  SivoLoaderCentered
} from "../../base/design-system/index.ts"
import { useDesktop } from "../../base/desktop-api/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { openExternalUrl } from "../../service/navigation/index.ts"
import { useAppView } from "./useAppView.ts"

export interface AppPageProps {
  readonly entry: AppEntry
  /** Names the view to those who ask for its tools. Another one for each app that is opened. */
  readonly viewId?: string
}

/** One of the apps. Its view lies over the place that this leaves free. */
export function AppPage(props: AppPageProps) {
  const { isDesktop } = useDesktop()
  // The choice is made between two components, so the hook for the view runs only on the desktop
  // and neither side calls hooks conditionally.
  return isDesktop ? <AppInView {...props} /> : <AppElsewhere entry={props.entry} />
}

function AppInView({ entry: { url, title }, viewId }: AppPageProps) {
  const t = useTranslations("QuorvelApps")
  const { placeRef, status, reload } = useAppView(url, viewId)
  // Both statuses show the same card, but only "failed" offers a retry; a refused app gets no
  // button.
  const hasFailed = status === "failed" || status === "refused"
  // The element with the ref is rendered in every status, so the place stays attached while its
  // content changes.
  return (
    <div
      ref={placeRef}
      className="flex h-full min-h-0 flex-col items-center justify-center-safe overflow-y-auto px-5"
    >
      {status === "loading" && <SivoLoaderCentered />}
      {hasFailed && (
        <SivoEmptyStateCard
          title={t("load_failed.title", { name: title })}
          description={t("load_failed.description")}
          className="max-w-full"
        >
          {status === "failed" && (
            <SivoEmptyStateCardAction onClick={reload}>
              {t("load_failed.retry")}
            </SivoEmptyStateCardAction>
          )}
        </SivoEmptyStateCard>
      )}
      {status === "hanging" && (
        <SivoEmptyStateCard
          title={t("hanging.title", { name: title })}
          description={t("hanging.description")}
          className="max-w-full"
        >
          <SivoEmptyStateCardAction onClick={reload}>
            {t("hanging.restart")}
          </SivoEmptyStateCardAction>
        </SivoEmptyStateCard>
      )}
    </div>
  )
}

/**
 * Needs no view and no status: the app's title and address are enough.
 */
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
