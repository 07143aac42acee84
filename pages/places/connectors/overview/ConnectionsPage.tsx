/*
 * Frames the list of connectors with a page header that offers two ways to more of them: a link to
 * the connector store, and a menu action that opens a dialog on this page. The list itself comes
 * in as children and takes no part in this. Whether the dialog shows is the single state kept
 * here.
 */
import { useState, type ReactNode } from "react"
import { IconPlug, IconPlus, PageLayout } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ConnectorDialog } from "../../../parts/connectors/index.ts"
import { AppButtonLink } from "../../../service/navigation/index.ts"

/** What stands around the list of connectors: what it is, and how it grows. */
export function ConnectionsPage({ children }: { readonly children: ReactNode }) {
  const t = useTranslations("Connections.overview")
  // The dialog is mounted only while this is true, so state inside it doesn't outlast a closing.
  const [isAdding, setIsAdding] = useState(false)
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconPlug}>
        <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
        <PageLayout.Header.MainActions>
          <AppButtonLink href="/connections/connector-store">{t("browse")}</AppButtonLink>
        </PageLayout.Header.MainActions>
        <PageLayout.Header.MenuActions>
          <PageLayout.Header.MenuAction icon={IconPlus} onClick={() => setIsAdding(true)}>
            {t("add")}
          </PageLayout.Header.MenuAction>
        </PageLayout.Header.MenuActions>
      </PageLayout.Header>
      <PageLayout.Content>{children}</PageLayout.Content>
      {isAdding && <ConnectorDialog connector={null} onClose={() => setIsAdding(false)} />}
    </PageLayout>
  )
}
