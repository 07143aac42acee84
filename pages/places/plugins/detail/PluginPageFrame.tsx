import type { ReactNode } from "react"
import {
  IconArrowLeft,
  PageLayout,
  SivoEmptyStateCard,
  SivoEmptyStateCardAction,
  SivoTypographyP
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { AppButtonLink } from "../../../service/navigation/index.ts"

export interface PluginPageFrameProps {
  /** Where the page was opened from. */
  readonly back: { readonly href: string; readonly label: string }
  readonly children: ReactNode
}

export const PluginPageFrame = ({ back, children }: PluginPageFrameProps) => (
  <PageLayout className="h-full">
    <PageLayout.TopBar>
      <AppButtonLink
        href={back.href}
        size="sm"
        variant="ghost"
        icon={IconArrowLeft}
        className="max-w-1/2"
      >
        <span className="truncate">{back.label}</span>
      </AppButtonLink>
    </PageLayout.TopBar>
    {children}
  </PageLayout>
)

/** Below the title, as long as its author has written it. */
export const PluginPageDescription = ({ children }: { readonly children: string }) => (
  <SivoTypographyP size="sm" variant="muted" className="mt-1.5 max-w-measure wrap-anywhere">
    {children}
  </SivoTypographyP>
)

/** Stands for the header while it isn't known what the page is about. */
export const PluginPageHeaderSkeleton = () => (
  <PageLayout.Header icon={null}>
    <PageLayout.Header.Title skeleton />
    <PageLayout.Header.Description skeleton />
  </PageLayout.Header>
)

export interface PluginPageLoadErrorProps {
  readonly title: string
  readonly onRetry: () => void
}

export function PluginPageLoadError({ title, onRetry }: PluginPageLoadErrorProps) {
  const t = useTranslations("Plugins.detail")
  return (
    <PageLayout.Content className="pt-8">
      <SivoEmptyStateCard title={title}>
        <SivoEmptyStateCardAction onClick={onRetry}>{t("try_again")}</SivoEmptyStateCardAction>
      </SivoEmptyStateCard>
    </PageLayout.Content>
  )
}
